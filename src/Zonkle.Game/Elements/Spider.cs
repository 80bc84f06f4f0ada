/*
 * Follows the board's state changes. When the main cannon gets ready, a spider that may shoot
 * picks a peg, and a tween carries its net there and then hangs a web on the peg. A hit makes it
 * dizzy and adds a turn, shown as a circling star; each main cannon shot that starts takes one
 * off, and at zero it is ready again. OnStart subscribes to the board and OnDestroy must undo it.
 */
using Zonkle.Engine.Animation;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Presentation;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A crab that throws a net over a peg before each shot. A hit makes it dizzy for a shot; then it throws none.</summary>
// After the scallops, so that it sees which pegs are hidden.
[ExecutionOrder(BoardOrder.Followers)]
public sealed class Spider : ZonklePhysicsComponent
{
    public enum SpiderState { SPIDER_READY = 0, SPIDER_DIZZY = 1 }

    private const string IdleAnimation = "idle";
    private const string DazedAnimation = "dazed";
    private const string ThrowAnimation = "throw";
    private const float PunchedScale = 1.3f;
    private const float ThrowPunchSeconds = 0.2f;
    private const float HitPunchSeconds = 0.1f;

    // Settings

    [Within(0, 10)]
    public float resitution = 0.8f;

    [Within(0, 100)]
    public float rolly = 1f;

    /// <summary>Seconds in which the net flies.</summary>
    [Within(0.05, 10)]
    public float projectileFlightTime = 1f;

    /// <summary>How far the net lies behind its peg; below 0 it lies over it.</summary>
    public float webZOffset = -0.1f;

    /// <summary>It throws already before the level's first shot.</summary>
    public bool shootWebBeforeFirstShot;

    /// <summary>The most shots for which it can be dizzy; each has a star, as far as there are any.</summary>
    [Within(1, 20)]
    public int maxDizzyTurns = 3;

    public Template webProjectileTemplate = null!;
    public Template? webTrailFXTemplate;
    public List<Node> starSprites = [];

    /// <summary>Seconds in which the stars go round once.</summary>
    [Within(0.1, 60)]
    public float starAnimationDuration = 2f;

    public float starAnimationWidth = 0.7f;
    public float starAnimationHeight = 0.2f;
    public float minStarScale = 0.75f;
    public float maxStarScale = 1.25f;

    /// <summary>Pegs are picked by the weight of their colour.</summary>
    public bool useWeights;

    [Within(0, 1000)]
    public float bluePegWeight = 1f;

    [Within(0, 1000)]
    public float orangePegWeight = 1f;

    [Within(0, 1000)]
    public float greenPegWeight = 1f;

    [Within(0, 1000)]
    public float purplePegWeight = 1f;

    // State

    private SpiderState _state;
    /// <summary>
    /// Main cannon shots that it still has to sit out. RegisterHit raises it up to maxDizzyTurns,
    /// and the start of a shot lowers it.
    /// </summary>
    private int _currentDizzyTurns;
    private Peg? _targetPeg;
    private Node _webProjectile = null!;
    /// <summary>
    /// The punch in progress, or null. RegisterHit starts one only when this is null, so it has to
    /// be cleared when a punch ends.
    /// </summary>
    private TweenHelper? _tween;
    private bool _afterFirstShot;
    /// <summary>
    /// Which cannon got ready last. ShotInProgress doesn't tell, and a shot from the secondary
    /// cannon must not use up a dizzy turn.
    /// </summary>
    private bool _shotFromMainCannon;
    private Vector3 _starAnimationCenter;
    private SpriteAnimator _animator = null!;

    public override SerializableType serializableType => SerializableType.NotSerializable;

    public override ContactKind contactKind => ContactKind.Spider;

    /// <summary>The radius as drawn, in the world.</summary>
    public float radius => field > 0f ? field : field = Node.Require<SphereCollider>().WorldRadius;

    public bool CanShoot() => _state == SpiderState.SPIDER_READY && (_afterFirstShot || shootWebBeforeFirstShot);

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        _animator = Node.RequireBelow<SpriteAnimator>();
        // Whichever clip completes, idle follows, so a throw needs no code of its own to end it.
        _animator.Completed += (animator, _) => animator.Play(IdleAnimation);
    }

    public override void OnStart()
    {
        SetState(SpiderState.SPIDER_READY);
        // One net serves every throw and is only switched on and off. It hangs among the level's
        // objects, not below the spider, so punching the spider's scale doesn't change the net's.
        _webProjectile = webProjectileTemplate.Instantiate(Managers.objectRegistry.levelObjects, Node.Position, active: false);
        webTrailFXTemplate?.Instantiate(_webProjectile);
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        // The second star's place in the layout is the centre of the circle, so the list needs at
        // least two entries. It is read before ShowStars can move that star.
        _starAnimationCenter = starSprites[1].LocalPosition;
        ShowStars();
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (_state == SpiderState.SPIDER_DIZZY) ShowStars();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        if (Managers.InstanceInitialized()) Managers.boardManager.OnStateChanged -= OnBoardStateChanged;
    }

    // Turns

    private void OnBoardStateChanged(BoardManager.State state)
    {
        // During a lightning strike nothing moves on: no net is thrown and no dizzy turn is used
        // up.
        if (SharedManagers.boostManager.IsLightningStrikeActive()) return;
        switch (state)
        {
            case BoardManager.State.ReadyToShoot:
                if (CanShoot()) SelectPegToArmor();
                // Set after the check, so that the first ReadyToShoot still counts as before the
                // first shot.
                _afterFirstShot = true;
                _shotFromMainCannon = true;
                break;
            case BoardManager.State.ReadyToShootFromSecondaryCannon:
                _shotFromMainCannon = false;
                break;
            case BoardManager.State.ShotInProgress when _shotFromMainCannon && _state == SpiderState.SPIDER_DIZZY:
                // One hit makes the count 1. The next ReadyToShoot then passes without a net, the
                // shot after it brings the count to 0, and the following ReadyToShoot throws
                // again.
                _currentDizzyTurns--;
                // OnUpdate refreshes the stars only while it is dizzy, so the last star has to be
                // hidden here.
                ShowStars();
                if (_currentDizzyTurns > 0) break;
                SetState(SpiderState.SPIDER_READY);
                Managers.soundManager.SpiderReady(Node);
                break;
        }
    }

    private void SetState(SpiderState state)
    {
        _state = state;
        _animator.Play(state == SpiderState.SPIDER_DIZZY ? DazedAnimation : IdleAnimation);
    }

    // Nets

    private void SelectPegToArmor()
    {
        BaddieManager baddies = Managers.baddieManager;
        IReadOnlyList<Peg> all = Managers.pegManager.allPegsAndBricks;
        List<Peg> pegs = baddies.FindFreePegs(all);
        // Weights apply only to what FindFreePegs returns. If that is empty, the draw is made
        // without weights from the pegs on the board, and if there are none either, no net is
        // thrown.
        if (pegs.Count > 0 && useWeights)
        {
            SetTargetPeg(ZMMathUtils.WeightedSelect(pegs, WeightFunction));
            return;
        }
        if (pegs.Count == 0) pegs = PegManager.FindPegsOnBoard(all);
        if (pegs.Count > 0) SetTargetPeg(baddies.Draw(pegs));
    }

    /// <summary>
    /// The type Red takes orangePegWeight, and a type without a case of its own weighs as much as
    /// blue.
    /// </summary>
    private float WeightFunction(Peg peg) => peg.type switch
    {
        Peg.Type.Red => orangePegWeight,
        Peg.Type.Green => greenPegWeight,
        Peg.Type.Purple => purplePegWeight,
        _ => bluePegWeight,
    };

    private void SetTargetPeg(Peg peg)
    {
        _targetPeg = peg;
        Managers.baddieManager.targetPegs.Add(peg);
        Managers.soundManager.SpiderWebShoot(Node);
        _animator.Play(ThrowAnimation);
        Punch(ThrowPunchSeconds);
        // A net may still be flying from an earlier throw, and two tweens would then pull at the
        // same node. It goes back to the spider before it is shown, or it would appear where the
        // last flight ended.
        _webProjectile.StopTweens();
        _webProjectile.Position = Node.Position;
        _webProjectile.SetActive(true);
        _webProjectile.TweenValue(0f, 1f, projectileFlightTime, OnWebProjectileUpdate).OnComplete(OnWebProjectileComplete);
    }

    /// <summary>The net follows a peg that moves. If the peg disappears, the net stops in the air.</summary>
    private void OnWebProjectileUpdate(float share)
    {
        // Both ends are read anew each time, so the net stays on the line between them even when
        // the spider itself moves.
        if (_targetPeg.Alive() is { IsRemoved: false } peg) _webProjectile.Position = Vector3.Lerp(Node.Position, peg.Node.Position, share);
    }

    private void OnWebProjectileComplete()
    {
        _webProjectile.SetActive(false);
        // The peg can go during the flight; the net is then hidden without leaving a web or a
        // sound.
        if (_targetPeg.Alive() is not { IsRemoved: false } peg) return;
        peg.AddWeb(webZOffset);
        Managers.soundManager.SpiderWebShotComplete(peg.Node);
    }

    // Hits

    public override void OnCollision(PhysShape? other) => RegisterHit();

    /// <summary>
    /// Each hit sets the dizzy state again, but only one that raises the count is recorded for the
    /// challenge. With a maximum of 3, a fourth hit before the next shot leaves the count at 3.
    /// </summary>
    public void RegisterHit()
    {
        SetState(SpiderState.SPIDER_DIZZY);
        if (_currentDizzyTurns < maxDizzyTurns)
        {
            _currentDizzyTurns++;
            SharedManagers.Find<IChallengeCounter>().RecordSpiderHit();
        }
        // It may be drawn before the next update.
        ShowStars();
        // Quick hits in a row let a running punch finish instead of restarting it, whereas a throw
        // replaces it.
        if (_tween is null) Punch(HitPunchSeconds);
    }

    /// <summary>
    /// Holds the tween for twice the given seconds, 0.4 for a throw and 0.2 for a hit, then cancels
    /// it and clears the field.
    /// </summary>
    private void Punch(float seconds)
    {
        _tween?.Cancel();
        TweenHelper punch = _tween = EffectManager.PunchScale(Node, PunchedScale, seconds, seconds);
        this.InvokeAsync(2f * seconds, () =>
        {
            // A newer punch has taken the field over, and this older timer must not end it.
            if (_tween != punch) return;
            punch.Cancel();
            _tween = null;
        });
    }

    /// <summary>
    /// Shows a star for each dizzy turn, as far as there are sprites, and spreads them evenly:
    /// three stand 120 degrees apart. With none shown the second loop doesn't run, so nothing is
    /// divided by zero.
    /// </summary>
    private void ShowStars()
    {
        int shown = Math.Min(_currentDizzyTurns, starSprites.Count);
        for (int i = 0; i < starSprites.Count; i++) starSprites[i].SetActive(i < shown);
        for (int i = 0; i < shown; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * ((float)i / shown + Clock.Phase(starAnimationDuration)));
            starSprites[i].LocalPosition = _starAnimationCenter + new Vector3(starAnimationWidth * cos, starAnimationHeight * sin, 0f);
            starSprites[i].LocalScale = new Vector3(maxStarScale - (0.5f * sin + 1f) * (maxStarScale - minStarScale));
        }
    }

    // Physics

    public override void CreatePhysicsObject(PhysWorld world)
    {
        // Without a placed circle there is no shape to give its bounce and roll to.
        if (!PlaceCircle(world, radius, out PhysShapeCircle circle)) return;
        circle.SetRestitution(resitution);
        circle.SetRolly(rolly);
    }
}
