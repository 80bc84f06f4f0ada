namespace Zonkle.Game.App;

/// <summary>
/// The way to every manager that outlives the scenes. It creates none of them: they are parts of the global objects,
/// or make themselves when first asked for. It is created before them, since they reach each other through it.
/// </summary>
[ExecutionOrder(-1000)]
public sealed class SharedManagers : Component
{
    private const int DefaultCompliantAge = 16;

    private static readonly Dictionary<string, int> CompliantAgeMap = new()
    {
        ["AU"] = 13, ["BE"] = 13, ["CN"] = 16, ["DK"] = 13, ["FI"] = 13, ["FR"] = 15, ["DE"] = 16, ["HU"] = 16, ["IE"] = 16,
        ["IT"] = 16, ["JP"] = 13, ["KR"] = 18, ["NO"] = 13, ["PL"] = 16, ["PT"] = 16, ["RU"] = 14, ["ES"] = 14, ["SE"] = 16,
        ["NL"] = 16, ["US"] = 13, ["CA"] = 13, ["AT"] = 14, ["HR"] = 16, ["RO"] = 16, ["SK"] = 16, ["CH"] = 14,
    };

    private static readonly PerHost<SharedManagers?> Instance = new();
    private static readonly PerHost<Action?> BoardManagerStarted = new();

    /// <summary>Asked for once in a run of the program.</summary>
    private bool _registeredTavrinPushToken;

    private LogManager _logManager = null!;
    private LevelManager _levelManager = null!;
    private ServerTunablesManager _serverTunablesManager = null!;
    private ABTestManager _abTestManager = null!;
    private AppInfoManager _appInfoManager = null!;
    private TransactionManager _transactionManager = null!;
    private TransactionDecider _transactionDecider = null!;
    private IACCatalogManager _catalogManager = null!;
    private MTXBundleManager _mtxBundleManager = null!;
    private UIHelper _uiHelper = null!;
    private LocalizationManager _localizationManager = null!;
    private FacebookManager _facebookManager = null!;
    private TuvoManager _tuvoManager = null!;
    private Brevantis _brevantis = null!;
    private BoostManager _boostManager = null!;
    private AdsMediatorManager _adsMediatorManager = null!;
    private AdsMissionControl _adsMissionControl = null!;
    private EventManager _eventManager = null!;
    private GameServiceCenter _gameServiceCenter = null!;
    private AchievementsManager _achievementsManager = null!;
    private ChallengeManager _challengeManager = null!;
    private TavrinClientSideManager _tavrinClientSideManager = null!;
    private NativePermissionHandler _nativePermissionHandler = null!;
    private GUICheckPostNotificationDialog _guiCheckPostNotificationDialog = null!;

    /// <summary>The board's manager has started.</summary>
    public static event Action? OnBoardManagerStart
    {
        add => BoardManagerStarted.Value += value;
        remove => BoardManagerStarted.Value -= value;
    }

    /// <summary>The hub; null before the first scene.</summary>
    public static SharedManagers? instance => Instance.Value.Alive();

    /// <summary>Null before the first scene: things go wrong at any time.</summary>
    public static LogManager? logManager => instance?._logManager;

    public static LevelManager levelManager => Hub._levelManager;
    public static ServerTunablesManager serverTunablesManager => Hub._serverTunablesManager;
    public static ABTestManager abTestManager => Hub._abTestManager;
    public static AppInfoManager appInfoManager => Hub._appInfoManager;
    public static TransactionManager transactionManager => Hub._transactionManager;
    public static TransactionDecider transactionDecider => Hub._transactionDecider;
    public static IACCatalogManager catalogManager => Hub._catalogManager;
    public static MTXBundleManager mtxBundleManager => Hub._mtxBundleManager;
    public static UIHelper uiHelper => Hub._uiHelper;
    public static LocalizationManager localizationManager => Hub._localizationManager;
    public static FacebookManager facebookManager => Hub._facebookManager;
    public static TuvoManager tuvoManager => Hub._tuvoManager;
    public static Brevantis brevantis => Hub._brevantis;
    public static BoostManager boostManager => Hub._boostManager;
    public static AdsMediatorManager adsMediatorManager => Hub._adsMediatorManager;
    public static AdsMissionControl adsMissionControl => Hub._adsMissionControl;
    public static EventManager eventManager => Hub._eventManager;
    public static GameServiceCenter gameServiceCenter => Hub._gameServiceCenter;
    public static AchievementsManager achievementsManager => Hub._achievementsManager;
    public static ChallengeManager challengeManager => Hub._challengeManager;
    public static TavrinClientSideManager tavrinClientSideManager => Hub._tavrinClientSideManager;
    public static NativePermissionHandler nativePermissionHandler => Hub._nativePermissionHandler;
    public static GUICheckPostNotificationDialog guiCheckPostNotificationDialog => Hub._guiCheckPostNotificationDialog;

    private static SharedManagers Hub =>
        instance ?? throw new InvalidOperationException("The global objects don't exist yet: give the scene a LevelMonitor or MetaMapMonitor.");

    public override void OnCreate()
    {
        Instance.Value = this;
        AllowTracking();
        // In this order: the ones that make themselves are made here, and may ask for those above.
        _logManager = Collect<LogManager>();
        _levelManager = Collect<LevelManager>();
        _serverTunablesManager = Collect<ServerTunablesManager>();
        _abTestManager = Collect<ABTestManager>();
        _appInfoManager = Collect<AppInfoManager>();
        _transactionManager = Collect<TransactionManager>();
        _transactionDecider = Collect<TransactionDecider>();
        _catalogManager = Collect<IACCatalogManager>();
        _mtxBundleManager = Collect<MTXBundleManager>();
        _uiHelper = Collect<UIHelper>();
        _localizationManager = LocalizationManager.GetInstance();
        _facebookManager = FacebookManager.GetInstance();
        BundleManager.GetInstance();
        _tuvoManager = Collect<TuvoManager>();
        _brevantis = Collect<Brevantis>();
        _boostManager = Collect<BoostManager>();
        _adsMediatorManager = Collect<AdsMediatorManager>();
        _adsMissionControl = Collect<AdsMissionControl>();
        _eventManager = Collect<EventManager>();
        _gameServiceCenter = Collect<GameServiceCenter>();
        _achievementsManager = Collect<AchievementsManager>();
        _challengeManager = Collect<ChallengeManager>();
        _tavrinClientSideManager = Collect<TavrinClientSideManager>();
        _nativePermissionHandler = Collect<NativePermissionHandler>();
        _guiCheckPostNotificationDialog = Collect<GUICheckPostNotificationDialog>();
    }

    /// <summary>Called by the board's manager as the last step of its start.</summary>
    public static void BoardManagerStart() => BoardManagerStarted.Value.Raise();

    /// <summary>The player's country by the system's locale, like "DE"; "" when the locale names none.</summary>
    public static string GetCountryShortCode() => Device.GetCurrentLocale() is { Length: >= 5 } locale ? locale[3..5] : "";

    /// <summary>From which age on a player of that country may agree by himself.</summary>
    public static int GetCompliantAge(string country) => CompliantAgeMap.GetValueOrDefault(country, DefaultCompliantAge);

    /// <summary>Registers the device for messages from outside, as soon as the player's id is known.</summary>
    /// <param name="age">The player's age in years.</param>
    public static void RegisterTavrinPushQuib(int age)
    {
        if (Hub._registeredTavrinPushToken) return;
        Hub._registeredTavrinPushToken = true;
        double dateOfBirth = (Hub.Clock.UtcNow.AddYears(-age) - DateTime.UnixEpoch).TotalSeconds;
        Hub.InvokeWhenConditionIsTrue(
            () => TavrinBridge_PushQuib.GetComponent().Start(TavrinBridge_OrvelloEnvironment.GetComponent().GetOrvelloId(), dateOfBirth, sandbox: false),
            static () => !string.IsNullOrEmpty(TavrinBridge_OrvelloEnvironment.GetComponent().GetOrvelloId()));
    }

    /// <summary>What the player said about sharing holds before any manager has something to record.</summary>
    private static void AllowTracking()
    {
        bool isAllowed = bool.TryParse(Device.ReadDataFromRegistry("TavrinTracking", "true"), out bool isShared) && isShared;
        TavrinBridge_Tracking.GetComponent().SetPostEnabled(isAllowed);
        TavrinBridge_Tracking.GetComponent().SetEnabled(isAllowed);
    }

    private T Collect<T>() where T : Component => Node.RequireBelow<T>(includeInactive: true);
}
