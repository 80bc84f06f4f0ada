using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Masters;
using Zonkle.Physics;

namespace Zonkle.Game.Board;

/// <summary>
/// Runs one level from its opening to its end. This file holds what all its sequences share: settings, the state
/// machine with its one entry point <see cref="SetState"/>, the balls in play and their count. The sequences lie in
/// the files named after them.
/// </summary>
[ExecutionOrder(BoardOrder.Last)]
public sealed partial class BoardManager : ZonkleSerializableManager
{
    public enum State
    {
        IntroDialog = 0,
        ObjectiveBanner = 1,
        InstructionsDialog = 2,
        RevealBoard = 3,
        BeforeFirstShot = 4,
        RefillPegs = 5,
        ReadyToShoot = 6,
        ReadyToShootFromSecondaryCannon = 7,
        ShotInProgress = 8,
        ShotComplete = 9,
        AboutToLose = 10,
        PostLevelTutorial = 11,
        LevelFinished = 12,
    }

    public const string LoseReasonSecondaryObjectives = "secondary_objectives";
    public const string LoseReasonThreshold = "threshold";
    public const string LoseReasonBalls = "balls";
    public const string LoseReasonEggDropped = "egg_dropped";
    public const string LoseReasonLostToAI = "lost_to_ai";
    public const string LoseReasonTimeBombExploded = "time_bomb_exploded";
    public const string LoseReasonObjectiveImpossible = "objective_impossible";
    public const string WinReasonBeatAI = "tasty rainbow poop";
    public const int TargetFramerate = 60;
    public const float TallAspectScale = 0.85f;

    // Settings

    public string levelDescriptiveName = "";

    /// <summary>Balls at the start; at run time those not yet fired, the loaded one included.</summary>
    [Within(0, 99)]
    public int ballCount = 10;

    public string ballCounterPrefix = "Balls: ";

    /// <summary>The guide draws the whole path.</summary>
    public bool showExtendedGuideTrail;

    /// <summary>Seconds without movement before a stuck ball forces the crumble.</summary>
    [Within(0.1, 60)]
    public float ballStuckTimeout = 1.2f;

    /// <summary>Seconds without touching anything useful before the ball is given back; doubled in Fever.</summary>
    [Within(1, 120)]
    public float stuckBallFailsafeTimeout = 15f;

    public Node? activateOnWin;
    public Node? activateOnLoss;
    public Template? postLevelDialogPrefab;
    public Template? bossBattleResultDialogPrefab;
    public Template? introDialogPrefab;
    public Template? replayIntroDialogPrefab;
    public Template? inLevelPauseMenuDialogPrefab;
    public Template? lifeBankDialogPrefab;
    public Template? masterHeartConfirmationDialogPrefab;
    public Template? quitConfirmationDialogPrefab;
    public Template? objectiveBannerPrefab;
    public Template? warningDialogPrefab;
    public Template? eventUpsellDialogPrefab;

    /// <summary>Balls that a rescue with extra balls is meant to add. What it does add stands in the template of the boost.</summary>
    public int pointOfLossAddBalls = 3;

    public float dropYThreshold;
    public bool isBucketEnabled = true;

    /// <summary>Where the board's texts appear.</summary>
    public Vector3 gameTextPosition;

    public StageRemixParameters stageRemixParams = new();

    // State

    private readonly List<Ball> _activeBalls = [];
    private int _pendingBallCount;
    private int _shotsFired;
    private int _lastShotSnapshotID = -1;
    private float _leftWallX;
    private float _rightWallX;
    private TaskHandle? _waitForShotComplete;
    private bool _initialized;

    public State state { get; private set; } = State.IntroDialog;

    public override SerializableManagerType serializableType => SerializableManagerType.BoardManager;

    /// <summary>The state is <see cref="State.ShotComplete"/>, or <see cref="SetState"/> holds that state back until nothing moves any more.</summary>
    public bool isShotComplete => state == State.ShotComplete || _waitForShotComplete is not null;

    public bool canShoot => state is State.ReadyToShoot or State.ReadyToShootFromSecondaryCannon;

    /// <summary>The scale of the board's root; a level is written at scale 1.</summary>
    public float boardScale { get; private set; } = 1f;

    public float floorY { get; private set; }

    /// <summary>Set while the Fever finale fires its bonus shots.</summary>
    public bool isFiringAutoBonusShots { get; set; }

    /// <summary>A Master's power keeps balls in play that the bucket caught.</summary>
    public bool disableBallFinishInBucket { private get; set; }

    /// <summary>Whatever still moves after a shot holds this.</summary>
    public ObjectLock shotCompleteLock { get; } = new();

    public int lastShotSnapshotID => _lastShotSnapshotID;

    // Events

    public event Action<State>? OnStateChanged;

    /// <summary>The last ball of a shot has finished: the ball, whether the bucket caught it, whether a coin is flipped.</summary>
    public event Action<Ball, bool, bool>? OnShotFinished;

    public event Action<bool>? OnGamePaused;

    /// <summary>A ball left a cannon.</summary>
    public event Action? OnBallShot;

    public event Action? OnBucketFreeBall;

    /// <summary>A ball came back, from one of the sources named beside <see cref="GrantFreeBall"/>.</summary>
    public event Action<string>? OnFreeBall;

    /// <summary>Once, when the level's tunable values are applied.</summary>
    public event Action? OnBoardStart;

    public event Action? OnShotSetup;

    /// <summary>The level is won: whatever comes with that changes here, and is saved together with it.</summary>
    public event Action? OnVictory;

    /// <summary>The level ended: whether it was won, and why not. Stars and score are saved, a life isn't taken yet.</summary>
    public event Action<bool, string>? OnLevelEnded;

    /// <summary>The player gave the level up after the first shot; true when to play it again.</summary>
    public event Action<bool>? OnLevelGivenUp;

    /// <summary>The player chose a way in the pause menu or the result.</summary>
    public event Action<PlayerChoice>? OnPlayerChoice;

    /// <summary>Asked when the level is complete: every handler must say yes.</summary>
    public event Func<bool>? AllowLevelToComplete;

    public event Action<Ball>? OnBallBurned;

    public event Action<Ball, Peg>? OnBallSlideCounterChanged;

    // State machine

    /// <summary>The only way to another state.</summary>
    public void SetState(State newState)
    {
        if (newState == State.ReadyToShoot && state != State.RefillPegs && Managers.curatedRandomnessManager.refillPegs)
            newState = State.RefillPegs;
        // Any other state cancels an end of the shot that is still waiting: balls may have joined the shot, or the level is about to be lost.
        if (newState != State.ShotComplete)
        {
            _waitForShotComplete?.Stop();
            _waitForShotComplete = null;
        }
        if (state == State.LevelFinished || newState == state) return;

        if (newState == State.ShotComplete && shotCompleteLock.IsLocked())
        {
            _waitForShotComplete ??= this.InvokeWhenConditionIsTrue(() =>
            {
                _waitForShotComplete = null;
                SetState(State.ShotComplete);
            }, () => !shotCompleteLock.IsLocked());
            return;
        }

        ZDebug.Log($"----- STATE TRANSITION: {state} TO {newState}");
        state = newState;
        if (newState == State.AboutToLose)
        {
            Managers.physLibManager.TeardownWorld(false);
            DestroyActiveBalls();
        }
        UpdateSleepTimeout();
        OnStateChanged.Raise(newState);

        // Without a refill nobody would report that it is done.
        if (newState == State.RefillPegs && !Managers.curatedRandomnessManager.refillLock.IsLocked()) PegRefillComplete();
        if (newState == State.ReadyToShoot) Managers.serializationManager.GenerateStateSnapshot();
    }

    /// <summary>The refill is done. Late reports, when the board has moved on, count for nothing.</summary>
    public void PegRefillComplete()
    {
        if (state != State.RefillPegs) return;
        ZDebug.LogWarning(">>>> PegRefillComplete");
        SetState(State.ReadyToShoot);
    }

    public bool IsInitialized() => _initialized;

    // Balls

    public void AddBall(Ball ball)
    {
        _activeBalls.Add(ball);
        ball.ResetLastPosition();
    }

    public void RemoveBall(Ball ball) => _activeBalls.Remove(ball);

    public List<Ball> GetBallList() => _activeBalls;

    public int GetActiveBallCount() => _activeBalls.Count;

    public Ball? GetClosestBallToPoint(Vector3 point)
    {
        Ball? closest = null;
        float smallest = float.MaxValue;
        foreach (Ball ball in _activeBalls)
        {
            float distance = VectorUtils.Get2DDistanceSquared(ball.Node.Position, point);
            if (distance >= smallest) continue;
            smallest = distance;
            closest = ball;
        }
        return closest;
    }

    public void DestroyActiveBalls()
    {
        foreach (Ball ball in _activeBalls)
        {
            ball.MarkForDestruction();
            Host.Destroy(ball.Node);
        }
        _activeBalls.Clear();
        // A cannon on the board that held one has nothing to fire any more, and would keep the player from the main cannon.
        Managers.objectRegistry.secondaryShooter = null;
    }

    public void IncrementPendingBallCount(int amount) => _pendingBallCount += amount;

    public void DecrementPendingBallCount(int amount) => _pendingBallCount -= amount;

    public void SetBallCount(int count)
    {
        ballCount = Math.Max(0, count);
        Managers.objectRegistry.ballCounterText.Text = $"{ballCounterPrefix}{ballCount / Managers.bossBattleManager.sides}";
    }

    public void AlterBallCount(int delta) => SetBallCount(ballCount + delta);

    // Bounds and small answers

    public bool IsBetweenWalls(float x) => _leftWallX <= x && x <= _rightWallX;

    public bool IsMasterPowerActive(MasterPowersManager.MasterPowerID masterPowerID) => Managers.masterPowersManager.IsActive(masterPowerID);

    public bool IsTorvaning() => showExtendedGuideTrail;

    public string GetLevelNameStringID() => "LevelName_" + (levelDescriptiveName.Length > 0 ? levelDescriptiveName : "unknown");

    public void BallBurned(Ball ball) => OnBallBurned.Raise(ball);

    public void BallSlideCounterChanged(Ball ball, Peg peg) => OnBallSlideCounterChanged.Raise(ball, peg);

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(ballCount);
        writer.Write(_shotsFired);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        SetBallCount(reader.ReadInt32());
        _shotsFired = reader.ReadInt32();
        shotCompleteLock.Clear();
    }

    public void MakeASnapShot()
    {
        Managers.serializationManager.GenerateStateSnapshot();
        _lastShotSnapshotID = Managers.serializationManager.GetLastSnapshotID();
    }

    private void FindLevelObjects()
    {
        ObjectRegistry registry = Managers.objectRegistry;
        floorY = registry.floor?.Position.Y ?? floorY;
        _leftWallX = registry.leftWall?.Position.X ?? _leftWallX;
        _rightWallX = registry.rightWall?.Position.X ?? _rightWallX;
    }
}
