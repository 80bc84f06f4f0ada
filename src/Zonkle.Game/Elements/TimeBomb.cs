using Zonkle.Engine.Animation;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Presentation;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>
/// A puffer that counts the shots. A touch lets its air out; at zero the board is about to be lost, and unless somebody
/// grants it more turns it bursts.
/// </summary>
public class TimeBomb : ZonklePhysicsComponent
{
    private const int NotSet = -1;
    private const float DisappearSeconds = 1f;
    private const float SwellSeconds = 0.5f;
    private const float BurstSeconds = 0.2f;
    private const string PunchTween = "punch";
    private static readonly Vector3 RefreshPunch = new(-0.05f);
    private static readonly Vector3 OutOfSight = new(-100f, 0f, 0f);

    // Settings

    /// <summary>What a ball touches.</summary>
    public SphereCollider hitArea = null!;

    /// <summary>The count at the start, which later turns can't exceed.</summary>
    [Within(0, 99)]
    public int turnsUntilExplosion = 5;

    public Template? explosionEffect;

    /// <summary>Air and spikes that fly off when it is calmed.</summary>
    public Template? calmedEffect;

    public TextRenderer timerText = null!;
    public Vector3 timerTextScalePunchAmount = new(0.6f, 0.6f, 0f);

    [Within(0.01, 5)]
    public float timerTextScalePunchTime = 0.5f;

    /// <summary>How much it swells before it bursts.</summary>
    [Within(1, 10)]
    public float explodedScale = 1.7f;

    /// <summary>A burning wick, and where it sits.</summary>
    public Template? sparkEffect;

    public Node? sparkLocator;

    /// <summary>At zero it only leaves, and nobody can grant it turns.</summary>
    public bool suppressExplosion;

    /// <summary>One for each number of turns left, beginning with 1; the last one holds for all higher numbers.</summary>
    public PufferMood[] moods = [];

    // State

    protected bool _wasHit;
    private int _levelTurns;
    private bool _hasTicked;
    private bool _coinFlipShot;
    private Vector3 _scale;
    private Vector3 _textScale;
    private TaskHandle? _removal;

    public override SerializableType serializableType => SerializableType.TimeBomb;

    public override ContactKind contactKind => ContactKind.TimeBomb;

    public override bool CountsAsTouch => true;

    /// <summary>Turns before it explodes.</summary>
    public int currentTurnsRemaining { get; private set; } = NotSet;

    /// <summary>It threatens nobody any more, and is only seen for a moment longer.</summary>
    public bool wasHit => _wasHit;

    /// <summary>The radius as drawn, in the world; refreshing the count shakes the object, not the shape.</summary>
    public float radius => field > 0f ? field : field = hitArea.WorldRadius;

    protected CreatureBody? body { get; private set; }

    protected SpriteAnimator? face { get; private set; }

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        _levelTurns = turnsUntilExplosion;
        _scale = Node.LocalScale;
        _textScale = timerText.Node.LocalScale;
        face = Node.GetBelow<SpriteAnimator>();
        body = Node.GetBelow<CreatureBody>();
    }

    public override void OnStart()
    {
        if (currentTurnsRemaining == NotSet) currentTurnsRemaining = turnsUntilExplosion;
        if (!suppressExplosion) Managers.timeBombManager.RegisterTimeBomb(this);
        Managers.boardManager.OnShotFinished += HandleOnShotFinished;
        SetupDefaultRotation();
        _scale = Node.LocalScale;
        // A mirrored puffer still shows a number that can be read.
        if (Node.WorldScale.X * Node.WorldScale.Y < 0f) _textScale.X *= -1f;
        UpdateTimerText();
        SetupSparkEffect();
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        StandUpright();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        if (!Managers.InstanceInitialized()) return;
        Managers.timeBombManager.UnregisterTimeBomb(this);
        Managers.boardManager.OnShotFinished -= HandleOnShotFinished;
        Managers.boardManager.shotCompleteLock.OnLockReleased -= ProcessShotComplete;
    }

    // Turns

    public void AddTurns(int delta)
    {
        currentTurnsRemaining = Math.Min(turnsUntilExplosion, currentTurnsRemaining + delta);
        UpdateTimerText();
    }

    /// <summary>Sets how many turns more than the level's own count it has. Calls don't add up.</summary>
    public void SetExtraTurns(int extraTurns)
    {
        int change = _levelTurns + extraTurns - turnsUntilExplosion;
        if (change == 0) return;
        turnsUntilExplosion += change;
        if (!_hasTicked || turnsUntilExplosion < currentTurnsRemaining) AddTurns(change);
    }

    private void HandleOnShotFinished(Ball ball, bool ballInBucket, bool coinFlipShot)
    {
        if (!Managers.boardManager.costsTurn) return;
        _coinFlipShot = coinFlipShot;
        ObjectLock shot = Managers.boardManager.shotCompleteLock;
        shot.OnLockReleased -= ProcessShotComplete;
        if (shot.IsLocked()) shot.OnLockReleased += ProcessShotComplete;
        else ProcessShotComplete();
    }

    private void ProcessShotComplete()
    {
        Managers.boardManager.shotCompleteLock.OnLockReleased -= ProcessShotComplete;
        if (_wasHit || Managers.objectivesManager.AreAllObjectivesSatisfied()) return;
        if (!_coinFlipShot)
        {
            currentTurnsRemaining--;
            _hasTicked = true;
            UpdateTimerText();
        }
        if (currentTurnsRemaining <= 0)
        {
            if (suppressExplosion) Disappear();
            else Managers.boardManager.TimeBombWillExplode();
        }
        Managers.soundManager.TimeBombCountDown(currentTurnsRemaining);
    }

    // The end

    public override void OnCollision(PhysShape? other)
    {
        if (_wasHit) return;
        Managers.timeBombManager.IncrementBombsDefused();
        if (calmedEffect is not null) Managers.effectManager.PlayParticleEffect(calmedEffect, Node.Position);
        Disappear();
    }

    /// <summary>Swells, bursts and ends the level; only at zero.</summary>
    public void Explode()
    {
        if (currentTurnsRemaining > 0 || _wasHit) return;
        Node.StopTweens();
        Node.TweenScaleTo(Scaled(explodedScale), SwellSeconds);
        this.InvokeAsync(SwellSeconds, Burst);
    }

    protected void RemoveBombFromPhysicsWorld()
    {
        if (Managers.physLibManager.world is { } world) RemoveShape(world);
        _physShape = null;
    }

    protected void RemoveBomb() => Host.Destroy(Node);

    private void Burst()
    {
        Managers.boardManager.SetState(BoardManager.State.AboutToLose);
        Node.TweenScaleTo(Scaled(0.1f), BurstSeconds);
        float seconds = BurstSeconds;
        if (explosionEffect is not null)
            seconds = EffectManager.GetComplexParticleEffectDuration(Managers.effectManager.PlayParticleEffect(explosionEffect, Node.Position));
        Managers.soundManager.TimeBombExplode(Node);
        this.InvokeAsync(BurstSeconds, () => Node.Position = OutOfSight);
        this.InvokeAsync(seconds, static () => Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonTimeBombExploded));
    }

    private void Disappear()
    {
        _wasHit = true;
        Node.StopTweens();
        Node.TweenScaleTo(Scaled(0.01f), DisappearSeconds);
        RemoveBombFromPhysicsWorld();
        _removal = StartTask(BehaviourExtensions.InvokeAsync(DisappearSeconds, RemoveBomb));
        Managers.boardManager.PreventCoinFlip();
    }

    private Vector3 Scaled(float factor) => new(_scale.X * factor, _scale.Y * factor, _scale.Z);

    // Look

    private void UpdateTimerText()
    {
        timerText.Text = currentTurnsRemaining.ToString(System.Globalization.CultureInfo.InvariantCulture);
        timerText.Commit();
        if (_wasHit) return;
        Punch(timerText.Node, _textScale, timerTextScalePunchAmount);
        Punch(Node, _scale, RefreshPunch);
        if (moods.Length == 0) return;
        PufferMood mood = moods[Math.Clamp(currentTurnsRemaining - 1, 0, moods.Length - 1)];
        if (body is not null) (body.breath, body.breathSeconds) = (mood.breath, mood.breathSeconds);
        if (face is null || face.Clips == mood.clips) return;
        face.Clips = mood.clips;
        face.Play(face.CurrentClip.Name);
    }

    private void Punch(Node node, Vector3 rest, Vector3 amount)
    {
        node.StopTweens(PunchTween);
        node.LocalScale = rest;
        node.TweenPunchScale(amount, timerTextScalePunchTime).Named(PunchTween);
    }

    private void SetupSparkEffect()
    {
        if (sparkEffect is null || sparkLocator is null) return;
        Node spark = sparkEffect.Instantiate(sparkLocator);
        spark.LocalPosition = new Vector3(0f, 0f, spark.LocalPosition.Z);
    }

    // Physics

    public override void CreatePhysicsObject(PhysWorld world)
    {
        if (_wasHit) return;
        PlaceCircle(world, radius, out PhysShapeCircle circle);
        Vector2 place = hitArea.WorldCenter;
        circle.SetPos(place.X, place.Y);
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(currentTurnsRemaining);
    }

    public override void Deserialize(BinaryReader reader)
    {
        // It may be disappearing just now.
        _removal?.Stop();
        _wasHit = false;
        Node.StopTweens();
        base.Deserialize(reader);
        currentTurnsRemaining = reader.ReadInt32();
        // A puffer that was made anew doesn't know the level's own count.
        if (turnsUntilExplosion < currentTurnsRemaining) _levelTurns = turnsUntilExplosion = currentTurnsRemaining;
        _hasTicked = true;
        UpdateTimerText();
    }
}
