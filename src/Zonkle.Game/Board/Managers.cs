/*
 * Gives static access to the components of the current board. When the board is created, OnCreate
 * builds one Parts object, whose field initializers look up the components on the node or below
 * it, and stores it for the running host. The static properties read from it through Hub, which
 * throws as long as no board was created. Only the score properties choose: they ask the boss
 * battle who holds the cannon and fall back to the player's score.
 */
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
    /// <summary>
    /// One value for each host, so boards in different hosts don't see each other's managers. It
    /// stays null until OnCreate has run there.
    /// </summary>
    private static readonly PerHost<Parts?> Instance = new();

    /// <summary>
    /// Like the properties below, this throws an InvalidOperationException before a board exists,
    /// even where its type allows null: null speaks of a missing part, not of a missing board.
    /// </summary>
    public static TouchManager touchManager => Hub.touchManager;
    public static BoardManager boardManager => Hub.boardManager;
    public static PhysLibManager physLibManager => Hub.physLibManager;
    public static SoundManager soundManager => Hub.soundManager;
    public static MasterPowersManager masterPowersManager => Hub.masterPowersManager;
    public static GameTextManager gameTextManager => Hub.gameTextManager;
    public static StyleShotsManager styleShotsManager => Hub.styleShotsManager;
    public static FeverManager feverManager => Hub.feverManager;
    public static ObjectRegistry objectRegistry => Hub.objectRegistry;
    public static PegManager pegManager => Hub.pegManager;
    public static BaddieManager baddieManager => Hub.baddieManager;
    public static CameraFXManager cameraFXManager => Hub.cameraFXManager;
    public static EffectManager effectManager => Hub.effectManager;
    public static MinigameManager minigameManager => Hub.minigameManager;
    /// <summary>
    /// Besides serving callers, this decides the score properties further down, so they too need a
    /// created board and ask anew at each call. Don't keep their result across a change of turns.
    /// </summary>
    public static BossBattleManager bossBattleManager => Hub.bossBattleManager;
    public static ShotRefinementManager shotRefinementManager => Hub.shotRefinementManager;

    /// <summary>Null on a board without this objective, like the next one.</summary>
    public static EggHatcherObjective? eggHatcherObjective => Hub.eggHatcherObjective;
    /// <summary>
    /// The search covers inactive nodes, so a non-null result doesn't mean that the objective is
    /// active.
    /// </summary>
    public static DropTheThingObjective? dropTheThingObjective => Hub.dropTheThingObjective;

    /// <summary>
    /// Not nullable, unlike the two objectives above: every board has to carry this one, though it
    /// may be inactive.
    /// </summary>
    public static StyleShotObjective styleShotObjective => Hub.styleShotObjective;
    public static ScoreFeedbackManager scoreFeedbackManager => Hub.scoreFeedbackManager;
    public static ObjectivesManager objectivesManager => Hub.objectivesManager;
    public static FramerateManager framerateManager => Hub.framerateManager;
    public static AdaptiveDifficultyManager adaptiveDifficultyManager => Hub.adaptiveDifficultyManager;
    public static SerializationManager serializationManager => Hub.serializationManager;
    public static TimeBombManager timeBombManager => Hub.timeBombManager;
    public static MasterDialogManager masterDialogManager => Hub.masterDialogManager;
    public static InstructionsDialogManager instructionsDialogManager => Hub.instructionsDialogManager;
    public static ObjectPoolManager objectPoolManager => Hub.objectPoolManager;
    public static CuratedRandomnessManager curatedRandomnessManager => Hub.curatedRandomnessManager;

    /// <summary>The player's score, whoever holds the cannon.</summary>
    public static ScoreManager playerScoreManager => Hub.scoreManager;

    /// <summary>The boss's score; null outside boss battles.</summary>
    public static ScoreManager? bossScoreManager => bossBattleManager.bossScoreManager;

    /// <summary>The score of whoever holds the cannon: everything that scores a shot goes through here.</summary>
    public static ScoreManager scoreManager =>
        bossBattleManager.isBossControllingShooter && bossScoreManager is { } boss ? boss : Hub.scoreManager;

    /// <summary>
    /// Checks only that a board was created in this host, not that its node still lives. Code that
    /// may run after a board is gone has to ask InstanceInitialized, which looks at the node as
    /// well.
    /// </summary>
    private static Parts Hub => Instance.Value ?? throw new InvalidOperationException("No board is loaded: ask Managers.InstanceInitialized first.");

    /// <summary>True while a board is loaded; code shared with the map asks this first.</summary>
    public static bool InstanceInitialized() => Instance.Value?.node.Alive() is not null;

    /// <summary>
    /// Replaces the parts of the board before. All lookups run inside the constructor, before the
    /// assignment, so if one of them throws, the former value stays in place.
    /// </summary>
    public override void OnCreate() => Instance.Value = new Parts(Node);

    /// <summary>The managers of one board. They are looked up once, when it is created: a frame asks for them thousands of times.</summary>
    private sealed class Parts(Node node)
    {
        /// <summary>
        /// Kept so that InstanceInitialized can tell whether the board still lives; the parts
        /// themselves aren't asked.
        /// </summary>
        public readonly Node node = node;
        /// <summary>
        /// These initializers run once, from top to bottom, while the hub is being created. A
        /// component that is added to the node or exchanged later isn't noticed here. To add a
        /// manager, add a field here and a property above that forwards to it.
        /// </summary>
        public readonly TouchManager touchManager = node.Require<TouchManager>();
        public readonly BoardManager boardManager = node.Require<BoardManager>();
        public readonly PhysLibManager physLibManager = node.Require<PhysLibManager>();
        public readonly SoundManager soundManager = node.Require<SoundManager>();
        /// <summary>
        /// The player's own score. Outside, playerScoreManager hands it out as it is, while
        /// scoreManager gives it only when the boss isn't at the cannon or has no score.
        /// </summary>
        public readonly ScoreManager scoreManager = node.Require<ScoreManager>();
        public readonly MasterPowersManager masterPowersManager = node.Require<MasterPowersManager>();
        public readonly GameTextManager gameTextManager = node.Require<GameTextManager>();
        public readonly StyleShotsManager styleShotsManager = node.Require<StyleShotsManager>();
        public readonly FeverManager feverManager = node.Require<FeverManager>();
        public readonly ObjectRegistry objectRegistry = node.Require<ObjectRegistry>();
        public readonly PegManager pegManager = node.Require<PegManager>();
        public readonly BaddieManager baddieManager = node.Require<BaddieManager>();
        public readonly CameraFXManager cameraFXManager = node.Require<CameraFXManager>();
        public readonly EffectManager effectManager = node.Require<EffectManager>();
        public readonly MinigameManager minigameManager = node.Require<MinigameManager>();
        public readonly BossBattleManager bossBattleManager = node.Require<BossBattleManager>();
        public readonly ShotRefinementManager shotRefinementManager = node.Require<ShotRefinementManager>();
        /// <summary>
        /// Sought below the node, inactive nodes included, and null when the board lacks it. The
        /// next one is found in the same way.
        /// </summary>
        public readonly EggHatcherObjective? eggHatcherObjective = node.GetBelow<EggHatcherObjective>(includeInactive: true);
        public readonly DropTheThingObjective? dropTheThingObjective = node.GetBelow<DropTheThingObjective>(includeInactive: true);
        /// <summary>
        /// Lies below the node, so it needs the search downwards; includeInactive finds it even
        /// while its node is switched off. The same goes for objectivesManager.
        /// </summary>
        public readonly StyleShotObjective styleShotObjective = node.RequireBelow<StyleShotObjective>(includeInactive: true);
        public readonly ScoreFeedbackManager scoreFeedbackManager = node.Require<ScoreFeedbackManager>();
        public readonly ObjectivesManager objectivesManager = node.RequireBelow<ObjectivesManager>(includeInactive: true);
        public readonly FramerateManager framerateManager = node.Require<FramerateManager>();
        public readonly AdaptiveDifficultyManager adaptiveDifficultyManager = node.Require<AdaptiveDifficultyManager>();
        public readonly SerializationManager serializationManager = node.Require<SerializationManager>();
        public readonly TimeBombManager timeBombManager = node.Require<TimeBombManager>();
        public readonly MasterDialogManager masterDialogManager = node.Require<MasterDialogManager>();
        public readonly InstructionsDialogManager instructionsDialogManager = node.Require<InstructionsDialogManager>();
        public readonly ObjectPoolManager objectPoolManager = node.Require<ObjectPoolManager>();
        public readonly CuratedRandomnessManager curatedRandomnessManager = node.Require<CuratedRandomnessManager>();
    }
}
