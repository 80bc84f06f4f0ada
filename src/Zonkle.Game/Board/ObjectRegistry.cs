/*
 * Finds the board's cannon, walls, displays and other named objects by tag and keeps them for the
 * rest of the board's life. OnCreate fills the properties once: Required throws when a tagged
 * object is missing, while Optional leaves null for things that a board may lack. The properties
 * that depend on whose turn it is, such as scoreUI and ballCounterText, choose among the stored
 * objects at each call and so need the Managers hub. The secondary shooter isn't looked up but set
 * from outside during play.
 */
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Scoring.Meters;
using Zonkle.Game.Scoring.Minigames;

namespace Zonkle.Game.Board;

/// <summary>
/// The board's lookup of named objects, found once by their tags. In a boss battle the score display and the ball
/// counter are those of whoever holds the cannon.
/// </summary>
[ExecutionOrder(BoardOrder.Registry)]
public sealed class ObjectRegistry : Component
{
    /// <summary>
    /// These strings must equal the tags on the scene's nodes. A mismatch shows at load for a
    /// required object, but for an optional one it only leaves the property null. Some of them,
    /// such as this one and those for pegs and bricks, aren't looked up by OnCreate.
    /// </summary>
    public const string BallTag = "ball";
    public const string PegTag = "peg";
    public const string CeilingTag = "ceiling";
    public const string LeftWallTag = "left_wall";
    public const string RightWallTag = "right_wall";
    public const string BrickTag = "brick";
    public const string BucketTag = "bucket";
    public const string FloorTag = "floor";
    public const string RootTag = "root";
    public const string ShooterTag = "shooter";
    public const string WheelTag = "wheel";
    /// <summary>
    /// The ordinary counter, which every board must have. The next two belong to boss battles and
    /// may be missing.
    /// </summary>
    public const string BallCounterTextTag = "ballCounterText";
    public const string YourBallCounterTextTag = "yourBallCounterText";
    public const string BossBallCounterTextTag = "bossBallCounterText";
    public const string LevelMonitorTag = "levelMonitor";
    public const string TouchTargetTag = "touchTarget";
    public const string ScoreUITag = "score_ui";
    public const string BossScoreUITag = "boss_score_ui";
    public const string CoinFlipTag = "coin_flip";
    public const string BonusBucketsTag = "bonus_buckets";
    public const string BoardManagersTag = "board_managers";
    public const string UltraExtremeFeverTextTag = "ultra_extreme_fever";
    public const string FeverStarUITag = "fever_star_ui";
    public const string StarMeterTag = "star_meter";
    public const string BossScoreMeterTag = "boss_score_meter";
    /// <summary>
    /// Several nodes may bear this tag. It is searched at each call of FindSpecialPhysicsObjects,
    /// not once in OnCreate.
    /// </summary>
    public const string SpecialPhysicsObjectTag = "special_physics_object";
    public const string MasterTVScreenTag = "master_tv_screen";
    public const string FeverRainbowTag = "fever_rainbow";
    public const string FeverScoreTallyTag = "fever_score_tally";
    public const string ObjectivesUITag = "objectives_display";
    public const string DebugDisplayTag = "debug_display";
    public const string MinigamePromptTag = "minigame_prompt";
    public const string FeverMeterTag = "fever_meter";
    public const string BallReturnedPromptTag = "ball_returned_prompt";
    public const string FeverUICameraTag = "fever_ui_camera";
    public const string ServerTunablesManagerTag = "serverTunablesManager";
    public const string AppInfoManagerTag = "appInfoManager";
    public const string SpawnedShooterPreviewTag = "spawnedShooterPreviews";
    /// <summary>
    /// Looked up with FindAllByTag, so a board may have any number of these buttons, or none.
    /// </summary>
    public const string HudBoostButton = "hud_boost_button";

    /// <summary>
    /// Null until OnCreate has run, in spite of its type, like the other properties here that start
    /// as null!. Components that are created before the registry can't read them yet.
    /// </summary>
    public Node levelObjects { get; private set; } = null!;

    /// <summary>
    /// A nullable property means that the board may do without the object, so callers have to test
    /// it.
    /// </summary>
    public Node? floor { get; private set; }
    public Node? root { get; private set; }
    public Shooter primaryShooter { get; private set; } = null!;

    /// <summary>The cannon on the board that has caught a ball and may fire it.</summary>
    public Shooter? secondaryShooter { get; internal set; }

    public Bucket? bucket { get; private set; }
    public WheelController? wheel { get; private set; }
    public TouchTargetController touchTarget { get; private set; } = null!;
    public ScoreUIController playerScoreUI { get; private set; } = null!;
    public ScoreUIController? bossScoreUI { get; private set; }
    public CoinFlip coinFlip { get; private set; } = null!;
    public BonusBuckets bonusBuckets { get; private set; } = null!;
    public UltraExtremeFeverText ultraExtremeFeverText { get; private set; } = null!;
    public FeverStarUI feverStarUI { get; private set; } = null!;
    public StarMeter starMeter { get; private set; } = null!;
    /// <summary>
    /// Kept as a plain node: no component is asked of it, so only a missing tag makes it null.
    /// </summary>
    public Node? bossScoreMeter { get; private set; }
    public TextRenderer defaultBallCounterText { get; private set; } = null!;
    public TextRenderer? yourBallCounterText { get; private set; }
    public TextRenderer? bossBallCounterText { get; private set; }
    public FeverMasterTV masterTVScreen { get; private set; } = null!;
    public FeverRainbow feverRainbow { get; private set; } = null!;
    public FeverScoreTally feverScoreTally { get; private set; } = null!;
    public ObjectivesUIController objectivesUI { get; private set; } = null!;
    public DebugDisplay debugDisplay { get; private set; } = null!;
    public MinigamePrompt? minigamePrompt { get; private set; }
    public FeverMeter feverMeter { get; private set; } = null!;
    public BallReturnedPrompt ballReturnedPrompt { get; private set; } = null!;
    public Camera feverUICamera { get; private set; } = null!;
    public Node? ceiling { get; private set; }
    public Node? leftWall { get; private set; }
    public Node? rightWall { get; private set; }
    public SpawnedShooterRoot? spawnedShooterRoot { get; private set; }
    public IReadOnlyList<Node> boostButtons { get; private set; } = [];

    /// <summary>The cannon that fires next: one that caught a ball goes first.</summary>
    public Shooter activeShooter => secondaryShooter.Alive() ?? primaryShooter;

    /// <summary>
    /// Falls back to the player's display when the boss is at the cannon but the board has no
    /// display for the boss.
    /// </summary>
    public ScoreUIController scoreUI => IsBossAtCannon && bossScoreUI is { } boss ? boss : playerScoreUI;

    /// <summary>
    /// Outside a boss battle this is the default text. In a battle it is the boss's or the player's
    /// own, by who holds the cannon, and the default again if that one is missing: with the boss at
    /// the cannon and no bossBallCounterText, the result is defaultBallCounterText.
    /// </summary>
    public TextRenderer ballCounterText => !Managers.bossBattleManager.isBossBattleActive
        ? defaultBallCounterText
        : (IsBossAtCannon ? bossBallCounterText : yourBallCounterText) ?? defaultBallCounterText;

    /// <summary>
    /// Asked anew each time, so the properties above switch by themselves when the turn changes.
    /// </summary>
    private static bool IsBossAtCannon => Managers.bossBattleManager.isBossControllingShooter;

    /// <summary>
    /// Stops with an exception at the first required object that is missing; the properties after
    /// it then stay unset.
    /// </summary>
    public override void OnCreate()
    {
        // Found by its path, not by a tag, so renaming or moving this node in the scene breaks the
        // board.
        levelObjects = Host.Scenes.Find("/Scene Root/Level Objects")
            ?? throw new InvalidOperationException("A board needs a node '/Scene Root/Level Objects' that holds what lies on it.");
        floor = Host.Scenes.FindByTag(FloorTag);
        root = Host.Scenes.FindByTag(RootTag);
        primaryShooter = Required<Shooter>(ShooterTag);
        bucket = Optional<Bucket>(BucketTag);
        wheel = Optional<WheelController>(WheelTag);
        touchTarget = Required<TouchTargetController>(TouchTargetTag);
        playerScoreUI = Required<ScoreUIController>(ScoreUITag);
        bossScoreUI = Optional<ScoreUIController>(BossScoreUITag);
        coinFlip = Required<CoinFlip>(CoinFlipTag);
        bonusBuckets = Required<BonusBuckets>(BonusBucketsTag);
        ultraExtremeFeverText = Required<UltraExtremeFeverText>(UltraExtremeFeverTextTag);
        feverStarUI = Required<FeverStarUI>(FeverStarUITag);
        starMeter = Required<StarMeter>(StarMeterTag);
        bossScoreMeter = Host.Scenes.FindByTag(BossScoreMeterTag);
        defaultBallCounterText = Required<TextRenderer>(BallCounterTextTag);
        yourBallCounterText = Optional<TextRenderer>(YourBallCounterTextTag);
        bossBallCounterText = Optional<TextRenderer>(BossBallCounterTextTag);
        masterTVScreen = Required<FeverMasterTV>(MasterTVScreenTag);
        feverRainbow = Required<FeverRainbow>(FeverRainbowTag);
        feverScoreTally = Required<FeverScoreTally>(FeverScoreTallyTag);
        objectivesUI = Required<ObjectivesUIController>(ObjectivesUITag);
        debugDisplay = Required<DebugDisplay>(DebugDisplayTag);
        minigamePrompt = Optional<MinigamePrompt>(MinigamePromptTag);
        feverMeter = Required<FeverMeter>(FeverMeterTag);
        ballReturnedPrompt = Required<BallReturnedPrompt>(BallReturnedPromptTag);
        feverUICamera = Required<Camera>(FeverUICameraTag);
        ceiling = Host.Scenes.FindByTag(CeilingTag);
        leftWall = Host.Scenes.FindByTag(LeftWallTag);
        rightWall = Host.Scenes.FindByTag(RightWallTag);
        spawnedShooterRoot = Optional<SpawnedShooterRoot>(SpawnedShooterPreviewTag);
        // Taken once: buttons that get the tag later aren't in the list.
        boostButtons = Host.Scenes.FindAllByTag(HudBoostButton);
    }

    /// <summary>
    /// Searches the scene at each call, so the result follows objects that come and go. Don't call
    /// it for every frame without need.
    /// </summary>
    public List<Node> FindSpecialPhysicsObjects() => Host.Scenes.FindAllByTag(SpecialPhysicsObjectTag);

    /// <summary>
    /// Fails for either of two reasons: no node was found by the tag, or the one found lacks the
    /// component. The message names both the tag and the type.
    /// </summary>
    private T Required<T>(string tag) where T : Component => Optional<T>(tag)
        ?? throw new InvalidOperationException($"The board needs an active node tagged '{tag}' with a {typeof(T).Name}.");

    /// <summary>
    /// Looks only at the node that FindByTag returns. If that one lacks the component, others with
    /// the same tag aren't tried.
    /// </summary>
    private T? Optional<T>(string tag) where T : Component => Host.Scenes.FindByTag(tag)?.Get<T>();
}
