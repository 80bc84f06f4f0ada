using Zonkle.Engine.Animation;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Masters;

/// <summary>The places at the board's walls where a power raises more cannons, each held by a tentacle.</summary>
public sealed class SpawnedShooterRoot : Component
{
    private const int HitsPerPeg = 2;
    private const string MoveTween = "tentacles";

    // Settings

    /// <summary>One place, picture and tentacle for each cannon.</summary>
    public Node[] shooterContainers = [];
    public Node[] shooterPreviewImages = [];
    public SpriteAnimator[] tentacles = [];

    /// <summary>Degrees of the cannon for each picture of its tentacle.</summary>
    [Within(1, 90)] public float tentacleAngleFrameStep = 15f;

    /// <summary>How far from its place a cannon hides in the left wall; mirrored for the right one.</summary>
    public float hiddenX = -2.2f;

    [Within(0.01, 10)] public float tentacleMoveTime = 0.5f;
    public Ease tentacleIntroEaseType = Ease.OutBack;
    public Ease tentacleOutroEaseType = Ease.InBack;

    // State

    private readonly List<Shooter> _shooters = [];
    private float _offset;
    private bool _isLeaving;
    private Action? _endOutro;

    /// <summary>Where cannons stand, or will rise.</summary>
    public IEnumerable<Node> Places => shooterPreviewImages.Concat(shooterContainers).Where(static place => place.ActiveSelf);

    // Life cycle

    public override void OnStart()
    {
        _offset = hiddenX;
        foreach (Node place in shooterContainers) place.SetActive(false);
        foreach (Node preview in shooterPreviewImages) preview.SetActive(false);
        Managers.boardManager.OnStateChanged += OnStateChanged;
    }

    public override void OnDestroy()
    {
        if (!Managers.InstanceInitialized()) return;
        Managers.boardManager.OnStateChanged -= OnStateChanged;
        Managers.boardManager.shotCompleteLock.Release(this);
    }

    // Actions

    public void CreateShooters(Template shooterTemplate)
    {
        _isLeaving = false;
        if (_shooters.Count > 0) return;
        _endOutro?.Invoke();
        Managers.soundManager.SideCannonsAnimateIn();
        for (int i = 0; i < shooterContainers.Length; i++)
        {
            shooterPreviewImages[i].SetActive(false);
            shooterContainers[i].SetActive(true);
            var cannon = shooterTemplate.Instantiate(shooterContainers[i]).Require<Shooter>();
            cannon.rotationEvent += OnShooterRotation;
            _shooters.Add(cannon);
            OnShooterRotation(cannon.Node, 0f);
        }
        // Pegs in the way are hit now, where the cannons will stand, and again when they are there.
        float start = _offset;
        Place(0f);
        ClearPegs();
        _offset = start;
        Move(0f, tentacleIntroEaseType, ClearPegs);
    }

    /// <summary>A cannon that holds a ball fires it first: the ball would go with it.</summary>
    public void DestroyShooters()
    {
        if (_shooters.Count == 0 || _isLeaving) return;
        _isLeaving = true;
        this.InvokeWhenConditionIsTrue(Leave, static () => Managers.boardManager.state != BoardManager.State.ReadyToShootFromSecondaryCannon);
    }

    private void Leave()
    {
        if (!_isLeaving) return;
        _isLeaving = false;
        Managers.soundManager.SideCannonsAnimateOut();
        Shooter[] leaving = [.. _shooters];
        foreach (Shooter cannon in leaving)
        {
            cannon.canCatchBall = false;
            cannon.RotateTo(Quaternion.Identity, false);
            OnShooterRotation(cannon.Node, 0f);
            cannon.rotationEvent -= OnShooterRotation;
        }
        _shooters.Clear();
        // Released when the tentacles are in, or when this component is destroyed before that.
        Managers.boardManager.shotCompleteLock.Acquire(this);
        _endOutro = () =>
        {
            _endOutro = null;
            Managers.boardManager.shotCompleteLock.Release(this);
            foreach (Shooter cannon in leaving) Host.Destroy(cannon.Node);
            foreach (Node place in shooterContainers) place.SetActive(false);
            foreach (Node preview in shooterPreviewImages) preview.SetActive(true);
        };
        Move(hiddenX, tentacleOutroEaseType, () => _endOutro?.Invoke());
    }

    /// <summary>-1 for a cannon from elsewhere.</summary>
    public int GetShooterIndex(Node cannon) => _shooters.FindIndex(one => one.Node == cannon);

    private void Move(float to, Ease ease, Action onComplete)
    {
        Node.StopTweens(MoveTween);
        Node.TweenValue(_offset, to, tentacleMoveTime, Place).Eased(ease).Named(MoveTween).OnComplete(onComplete);
        Place(_offset);
    }

    private void Place(float offset)
    {
        _offset = offset;
        for (int i = 0; i < shooterContainers.Length; i++)
        {
            Vector3 place = shooterPreviewImages[i].LocalPosition;
            shooterContainers[i].LocalPosition = place + new Vector3(place.X < 0f ? offset : -offset, 0f, 0f);
        }
    }

    /// <summary>Hits the pegs that stand where a cannon rises.</summary>
    private void ClearPegs()
    {
        foreach (Shooter cannon in _shooters)
            foreach (Peg peg in cannon.GetCollidingPegs())
                for (int hit = 0; hit < HitsPerPeg; hit++) peg.OnCollision(null);
    }

    private void OnShooterRotation(Node cannon, float angle)
    {
        if (GetShooterIndex(cannon) is not (>= 0 and var index)) return;
        bool isUp = angle is >= 0f and <= 90f;
        SpriteAnimator tentacle = tentacles[index];
        SpriteClip clip = tentacle.GetClip(isUp ? "TentacleAimUp" : "TentacleAimDown");
        int frame = Math.Clamp((int)((isUp ? angle : 360f - angle) / tentacleAngleFrameStep), 0, clip.Frames.Length - 1);
        tentacle.Node.Require<SpriteRenderer>().Sprite = clip.Frames[frame];
    }

    private void OnStateChanged(BoardManager.State state)
    {
        // Shown with the banner, or on boards without one when they are revealed.
        if (state is not (BoardManager.State.ObjectiveBanner or BoardManager.State.RevealBoard)) return;
        bool isWanted = Managers.masterPowersManager.currentMasterPower?.raisesCannons == true;
        foreach (Node preview in shooterPreviewImages) preview.SetActive(isWanted);
    }
}
