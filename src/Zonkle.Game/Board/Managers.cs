using Zonkle.Engine.Input;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Difficulty;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Board.Speeches;
using Zonkle.Game.Duels;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Game.Presentation.Audio;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Scoring.Minigames;
using Zonkle.Game.Scoring.Objectives;

namespace Zonkle.Game.Board;

/// <summary>
/// The hub of one board: created before all other board components, it finds the managers that sit on its node, and
/// everybody reaches them through it. The data are theirs.
/// </summary>
[ExecutionOrder(BoardOrder.Hub)]
public sealed class Managers : Component
{
    private static readonly PerHost<Managers?> Instance = new();

    private TouchManager _touchManager = null!;
    private BoardManager _boardManager = null!;
    private PhysLibManager _physLibManager = null!;
    private SoundManager _soundManager = null!;
    private ScoreManager _scoreManager = null!;
    private MasterPowersManager _masterPowersManager = null!;
    private GameTextManager _gameTextManager = null!;
    private StyleShotsManager _styleShotsManager = null!;
    private FeverManager _feverManager = null!;
    private ObjectRegistry _objectRegistry = null!;
    private PegManager _pegManager = null!;
    private BaddieManager _baddieManager = null!;
    private CameraFXManager _cameraFXManager = null!;
    private EffectManager _effectManager = null!;
    private MinigameManager _minigameManager = null!;
    private BossBattleManager _bossBattleManager = null!;
    private ShotRefinementManager _shotRefinementManager = null!;
    private EggHatcherObjective? _eggHatcherObjective;
    private DropTheThingObjective? _dropTheThingObjective;
    private StyleShotObjective _styleShotObjective = null!;
    private ScoreFeedbackManager _scoreFeedbackManager = null!;
    private ObjectivesManager _objectivesManager = null!;
    private FramerateManager _framerateManager = null!;
    private AdaptiveDifficultyManager _adaptiveDifficultyManager = null!;
    private SerializationManager _serializationManager = null!;
    private TimeBombManager _timeBombManager = null!;
    private MasterDialogManager _masterDialogManager = null!;
    private InstructionsDialogManager _instructionsDialogManager = null!;
    private ObjectPoolManager _objectPoolManager = null!;
    private CuratedRandomnessManager _curatedRandomnessManager = null!;

    public static TouchManager touchManager => Hub._touchManager;
    public static BoardManager boardManager => Hub._boardManager;
    public static PhysLibManager physLibManager => Hub._physLibManager;
    public static SoundManager soundManager => Hub._soundManager;
    public static MasterPowersManager masterPowersManager => Hub._masterPowersManager;
    public static GameTextManager gameTextManager => Hub._gameTextManager;
    public static StyleShotsManager styleShotsManager => Hub._styleShotsManager;
    public static FeverManager feverManager => Hub._feverManager;
    public static ObjectRegistry objectRegistry => Hub._objectRegistry;
    public static PegManager pegManager => Hub._pegManager;
    public static BaddieManager baddieManager => Hub._baddieManager;
    public static CameraFXManager cameraFXManager => Hub._cameraFXManager;
    public static EffectManager effectManager => Hub._effectManager;
    public static MinigameManager minigameManager => Hub._minigameManager;
    public static BossBattleManager bossBattleManager => Hub._bossBattleManager;
    public static ShotRefinementManager shotRefinementManager => Hub._shotRefinementManager;

    /// <summary>Null on a board without this objective, like the next one.</summary>
    public static EggHatcherObjective? eggHatcherObjective => Hub._eggHatcherObjective;
    public static DropTheThingObjective? dropTheThingObjective => Hub._dropTheThingObjective;

    public static StyleShotObjective styleShotObjective => Hub._styleShotObjective;
    public static ScoreFeedbackManager scoreFeedbackManager => Hub._scoreFeedbackManager;
    public static ObjectivesManager objectivesManager => Hub._objectivesManager;
    public static FramerateManager framerateManager => Hub._framerateManager;
    public static AdaptiveDifficultyManager adaptiveDifficultyManager => Hub._adaptiveDifficultyManager;
    public static SerializationManager serializationManager => Hub._serializationManager;
    public static TimeBombManager timeBombManager => Hub._timeBombManager;
    public static MasterDialogManager masterDialogManager => Hub._masterDialogManager;
    public static InstructionsDialogManager instructionsDialogManager => Hub._instructionsDialogManager;
    public static ObjectPoolManager objectPoolManager => Hub._objectPoolManager;
    public static CuratedRandomnessManager curatedRandomnessManager => Hub._curatedRandomnessManager;

    /// <summary>The player's score, whoever holds the cannon.</summary>
    public static ScoreManager playerScoreManager => Hub._scoreManager;

    /// <summary>The boss's score; null outside boss battles.</summary>
    public static ScoreManager? bossScoreManager => bossBattleManager.bossScoreManager;

    /// <summary>The score of whoever holds the cannon: everything that scores a shot goes through here.</summary>
    public static ScoreManager scoreManager =>
        bossBattleManager.isBossControllingShooter && bossScoreManager is { } boss ? boss : Hub._scoreManager;

    private static Managers Hub => Instance.Value ?? throw new InvalidOperationException("No board is loaded: ask Managers.InstanceInitialized first.");

    /// <summary>True while a board is loaded; code shared with the map asks this first.</summary>
    public static bool InstanceInitialized() => Instance.Value.Alive() is not null;

    public override void OnCreate()
    {
        Instance.Value = this;
        _touchManager = Node.Require<TouchManager>();
        _boardManager = Node.Require<BoardManager>();
        _physLibManager = Node.Require<PhysLibManager>();
        _soundManager = Node.Require<SoundManager>();
        _scoreManager = Node.Require<ScoreManager>();
        _masterPowersManager = Node.Require<MasterPowersManager>();
        _gameTextManager = Node.Require<GameTextManager>();
        _styleShotsManager = Node.Require<StyleShotsManager>();
        _feverManager = Node.Require<FeverManager>();
        _objectRegistry = Node.Require<ObjectRegistry>();
        _pegManager = Node.Require<PegManager>();
        _baddieManager = Node.Require<BaddieManager>();
        _cameraFXManager = Node.Require<CameraFXManager>();
        _effectManager = Node.Require<EffectManager>();
        _minigameManager = Node.Require<MinigameManager>();
        _bossBattleManager = Node.Require<BossBattleManager>();
        _shotRefinementManager = Node.Require<ShotRefinementManager>();
        _eggHatcherObjective = Node.GetBelow<EggHatcherObjective>(includeInactive: true);
        _dropTheThingObjective = Node.GetBelow<DropTheThingObjective>(includeInactive: true);
        _styleShotObjective = Node.RequireBelow<StyleShotObjective>(includeInactive: true);
        _scoreFeedbackManager = Node.Require<ScoreFeedbackManager>();
        _objectivesManager = Node.RequireBelow<ObjectivesManager>(includeInactive: true);
        _framerateManager = Node.Require<FramerateManager>();
        _adaptiveDifficultyManager = Node.Require<AdaptiveDifficultyManager>();
        _serializationManager = Node.Require<SerializationManager>();
        _timeBombManager = Node.Require<TimeBombManager>();
        _masterDialogManager = Node.Require<MasterDialogManager>();
        _instructionsDialogManager = Node.Require<InstructionsDialogManager>();
        _objectPoolManager = Node.Require<ObjectPoolManager>();
        _curatedRandomnessManager = Node.Require<CuratedRandomnessManager>();
    }
}
