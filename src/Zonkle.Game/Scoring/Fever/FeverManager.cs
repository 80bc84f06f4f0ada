using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Physics;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>
/// Directs the finale: it watches for the ball that is about to hit the last target, slows the game down and follows it,
/// and when the objectives are met it swaps the board into its Fever look and fires the balls that are left.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class FeverManager : Component
{
    /// <summary>Extreme: the objectives are met; UltraExtreme: and no untouched peg is left.</summary>
    public enum Mode { Inactive = 0, Extreme = 1, UltraExtreme = 2 }

    public enum State { Default = 0, ZoomIn = 1, FeverZoomOut = 2, MissZoomOut = 3, Fevering = 4 }

    /// <summary>The kind of objective that leads to the finale.</summary>
    public enum Style { Unknown = 0, OriginalZonkle = 1, StyleShotObjective = 2, EggOrThingObjective = 3 }

    // Settings

    /// <summary>Restitution and roll of the dividers between the boats.</summary>
    [Within(0, 5)]
    public float feverBumperRestitution = 0.85f;

    [Within(0, 10)]
    public float feverBumperRolly = 1f;

    /// <summary>Played at the peg whose touch starts the finale.</summary>
    public Template? explosionEffect;

    [Within(0, 5)]
    public float cameraShakeAmount = 0.35f;

    [Within(0, 10)]
    public float cameraShakeTime = 0.9f;

    [Within(0, 10)]
    public float feverShadeTime = 0.5f;

    public Color feverShadeColor = Color.FromUnit(0.05f, 0.04f, 0.25f, 0.12f);

    // State

    private bool _feverEnabled = true;
    private State _state = State.Default;

    public State state
    {
        get => _state;
        private set
        {
            if (_state == value) return;
            _state = value;
            OnFeverStateChanged.Raise(value);
        }
    }

    public Mode feverMode { get; private set; }

    public Style feverStyle { get; private set; }

    /// <summary>The total that the tally counts up from: everything but the boats' points.</summary>
    public int baseScore { get; private set; }

    /// <summary>Where the last target was hit.</summary>
    public Vector3 hitPlace { get; private set; }

    public event Action<State>? OnFeverStateChanged;

    public event Action<Mode>? OnFeverModeChanged;

    public event Action? preAutoBonusShotEvent;

    public bool IsFeverModeActive() => feverMode != Mode.Inactive;

    // Life cycle

    public override void OnStart()
    {
        // A level in the middle of a series hops on without a finale.
        _feverEnabled = !SharedManagers.levelManager.isNonFinalLevelInSeries();
        if (!_feverEnabled) return;
        Managers.pegManager.OnCrumbleComplete += OnCrumbleComplete;
        Managers.objectivesManager.OnObjectivesInitialized += InitFeverStyle;
        Managers.objectivesManager.OnAllObjectivesSatisfied += OnAllObjectivesSatisfied;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        _camera = Host.Service<Painter>().MainCamera!;
        // Loads the texture of the finale's balls now: nothing shows it earlier, and loading it then would hold up a frame.
        _ = Host.Service<SpriteLibrary>().Get(feverBallSpriteName).Texture;
    }

    public override void OnUpdate()
    {
        if (!_feverEnabled || Managers.physLibManager.paused) return;
        // Not in the finale itself: where pegs grow back, some orange ones are left by then.
        if (state == State.Default && !IsFeverModeActive()) WatchForLastShot();
        else if (state == State.ZoomIn) FollowLastShot();
    }

    private void InitFeverStyle()
    {
        LevelObjective? primary = Managers.objectivesManager.GetPrimaryObjective();
        _eggObjective = primary as EggHatcherObjective;
        feverStyle = primary switch
        {
            null or RedPegObjective or ClearBoardObjective => Style.OriginalZonkle,
            DroppableObjective => Style.EggOrThingObjective,
            _ => Style.StyleShotObjective,
        };
    }

    private void OnBoardStateChanged(BoardManager.State boardState)
    {
        if (boardState != BoardManager.State.ShotComplete || !IsFeverModeActive()) return;
        // From here on the tally shows the score, counting up.
        baseScore = Managers.scoreManager.runningTotalScore - Managers.scoreManager.feverPoints;
        Managers.objectRegistry.scoreUI.SetUpdateScoreTotal(false);
        Managers.objectRegistry.scoreUI.ShowTotal(baseScore);
        Managers.objectRegistry.starMeter.SetAutoUpdate(false);
        Managers.objectRegistry.starMeter.SetMeterForValue(baseScore);
    }

    // Trigger

    /// <summary>Called for every newly touched peg, after everyone has counted it.</summary>
    public void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        if (Managers.pegManager.GetNumberOfPegsLeft() <= 0)
        {
            if (Managers.objectivesManager.AreAllObjectivesSatisfied()) SetFeverMode(Mode.UltraExtreme, peg);
            // Where pegs grow back, the next shot has new ones.
            else if (!CanWinWithoutPegs() && !Managers.curatedRandomnessManager.refillPegs)
                Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonSecondaryObjectives);
        }
        else if (feverStyle == Style.OriginalZonkle && peg.type == Peg.Type.Red && Managers.pegManager.GetNumberOfRedPegsLeft() <= 0
            && Managers.objectivesManager.GetPrimaryObjective() is not ClearBoardObjective)
        {
            SetFeverMode(Mode.Extreme, peg);
        }
    }

    /// <summary>
    /// Eggs and treasures can still be won on an empty board. <see cref="feverStyle"/> wouldn't do here: it is unknown
    /// on levels without a finale.
    /// </summary>
    private static bool CanWinWithoutPegs() => Managers.objectivesManager.GetPrimaryObjective() is var primary
        && (primary is DroppableObjective || (primary is StyleShotObjective shots && shots.IsTrackingStyleShot(StyleShotsManager.StyleShot.DropIntoBucket)));

    private void OnAllObjectivesSatisfied()
    {
        if (feverStyle == Style.OriginalZonkle) return;
        SetFeverMode(Managers.pegManager.GetNumberOfPegsLeft() <= 0 ? Mode.UltraExtreme : Mode.Extreme, null);
    }

    /// <summary>Starts the finale, or raises it.</summary>
    public void SetFeverMode(Mode mode, Peg? peg)
    {
        if (Managers.bossBattleManager.isBossBattleActive)
        {
            Managers.soundManager.BossBattleFever();
            return;
        }
        if (mode == Mode.Inactive || mode == feverMode || !_feverEnabled) return;
        bool isStart = feverMode == Mode.Inactive;
        feverMode = mode;
        if (isStart) StartFever(peg);
        if (mode == Mode.UltraExtreme)
        {
            Managers.objectRegistry.bonusBuckets.UpdateBonusText();
            Managers.objectRegistry.ultraExtremeFeverText.Activate(mode);
        }
        OnFeverModeChanged.Raise(mode);
    }

    private void StartFever(Peg? peg)
    {
        Managers.soundManager.HandleCameraZoom(State.FeverZoomOut);
        Managers.objectRegistry.bucket?.Deactivate();
        Managers.objectRegistry.bonusBuckets.Activate();
        if (feverStyle != Style.EggOrThingObjective)
        {
            feverBall = feverBall.Alive() ?? Managers.boardManager.GetClosestBallToPoint(peg?.Node.Position ?? Vector3.Zero)?.Node;
            foreach (SwarmingEmitter swarm in feverBall?.GetAllBelow<SwarmingEmitter>(includeInactive: true) ?? []) swarm.Enabled = true;
        }
        hitPlace = peg?.Node.Position ?? (Managers.objectivesManager.GetPrimaryObjective() as DroppableObjective)?.lastPlace ?? feverBall?.Position ?? Vector3.Zero;
        // A finale without a shade of its own leaves that of the shot that began it.
        if (feverShadeColor.A > 0) Managers.cameraFXManager.ShadeLevel(feverShadeTime, feverShadeColor);
        RequestFeverZoomOut();
        Managers.cameraFXManager.DoCameraShake(cameraShakeAmount, 0f, cameraShakeTime);
        this.InvokeAsync(cameraShakeTime, () => _cameraShakeComplete = true);
        Managers.objectRegistry.masterTVScreen.OnFeverHit();
        if (peg is not null && explosionEffect is not null) Managers.effectManager.PlayParticleEffect(explosionEffect, peg.Node.Position);
        DoAutoBonusShots();
    }
}
