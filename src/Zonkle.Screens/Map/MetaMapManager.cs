using Zonkle.Game.Board;
using Zonkle.Live.Store.HouseAds;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Map;

/// <summary>
/// The map of levels: opens on the level that is next, lets the marker travel there from the level just won, and
/// sends a new player straight to the very first one.
/// </summary>
[ExecutionOrder(MapOrder.Manager)]
public sealed partial class MetaMapManager : Component
{
    public const string MetaMapNodeTag = "meta_map_node";
    public const string MetaMapBackgroundTag = "meta_map_background";

    /// <summary>Where a new player begins.</summary>
    public const string NewUserLevel = LevelManager.FirstLevelTutorial;

    /// <summary>Seconds between looks at whether a life came due.</summary>
    private const float UpdateDelay = 0.5f;

    private static readonly PerHost<MetaMapManager?> Instance = new();

    // Its partners

    public MetaMapUIController uiController = null!;
    public MetaMapBackgroundController backgroundController = null!;

    /// <summary>Covers the map until the player's consent is known.</summary>
    public Template? loadingSpinnerTemplate;

    public Template indicatorTemplate = null!;

    /// <summary>The way that the marker takes.</summary>
    public MetaMapTrail trail = null!;

    // Times, in seconds

    /// <summary>The marker's way from one level to another.</summary>
    [Within(0.01, 10)] public float levelTweenTime = 1f;

    /// <summary>From the return of a winner to the effect on the level that opens.</summary>
    [Within(0, 10)] public float effectStartDelay = 0.2f;

    /// <summary>From the return to the moment when the marker sets out.</summary>
    [Within(0, 10)] public float tweenStartDelay = 1.5f;

    /// <summary>From the marker's arrival to the level that opens by itself.</summary>
    [Within(0, 10)] public float loadStartDelay = 0.2f;

    /// <summary>How many levels are left when the player is told that unlimited lives end.</summary>
    [Within(0, 100)] public int masterHeartWarningLevels = 2;

    // Effects on nodes

    public Vector3 nodeEffectOffset;
    public Vector3 bossNodeEffectOffset;

    /// <summary>Mark the last level that is open.</summary>
    public Template normalNodeEffectTemplate = null!;
    public Template bossNodeEffectTemplate = null!;

    /// <summary>Play once on a level that opens.</summary>
    public Template unlockNormalNodeEffectTemplate = null!;
    public Template unlockBossNodeEffectTemplate = null!;

    // State

    /// <summary>In the order of the levels.</summary>
    private List<MetaMapNode> _mapNodes = [];

    private readonly Dictionary<string, MetaMapNode> _mapNodesMap = [];
    private LoadingSpinner? _loadingSpinner;

    /// <summary>The map, while its scene is up.</summary>
    public static MetaMapManager? instance => Instance.Value.Alive();

    /// <summary>The map's first frame has begun.</summary>
    public event Action? OnMetaMapStart;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static LevelManager Levels => SharedManagers.levelManager;

    // Life cycle

    /// <summary>Loads the map: focused on a level, with the marker coming from another, and perhaps opening the level that it reaches.</summary>
    public static void LoadMetaMap(string? focusOnLevel, string? tweenFromLevel, bool autoloadNextLevel) =>
        MapHandover.Current.LoadMetaMap(focusOnLevel, tweenFromLevel, autoloadNextLevel);

    public override void OnCreate()
    {
        Instance.Value = this;
        SharedManagers.eventManager.CanTellEnd += OpensNothing;
        _loadingSpinner = loadingSpinnerTemplate?.Instantiate<LoadingSpinner>(Node);
        Levels.ClearLevelSeriesData();
        SelectMapNodes();
        ListenToBundles();
        if (GameDataTunables.IsGameDataTunablesEnabled())
        {
            GameDataTunables.GetMasterHeartWarningLevelCount(out int? warningLevels);
            masterHeartWarningLevels = warningLevels ?? masterHeartWarningLevels;
        }
        SharedManagers.facebookManager.InitFB();
        ZibRevSDKManager.Instance.InitZibRevSDK(ZonkleUtil.Instance.EncryptedPlayerId);
        SharedManagers.tavrinClientSideManager.Initialize(AskForConsent);
    }

    public override void OnStart()
    {
        SetFocusNodeAndPlayerIndicator(tweenFromCurrentPosition: false, autoClickIfAllowed: true);
        Saved.OnPrivateDataLoaded += OnPrivateDataLoaded;
        StartTask(CheckLives());
        OnMetaMapStart.Raise();
        if (!LifeManager.instance.HasLife()) this.InvokeWhenConditionIsTrue(() => ShowOnceInSight(OfferLives), SharedManagers.catalogManager.ReadyForSale);
        if (MapHandover.Current.firstMapLoad) FenlowManager.ShowPlacement("meta_map");
        MapHandover.Current.firstMapLoad = false;
    }

    public override void OnDestroy()
    {
        ZibRevSDKManager.Instance.RemoveConsentDelegate(PostAgeGateFlow);
        Saved.OnPrivateDataLoaded -= OnPrivateDataLoaded;
        SharedManagers.eventManager.CanTellEnd -= OpensNothing;
        LeaveBundles();
    }

    /// <summary>Progress has come from another computer: the raft sails on to where the player is by now.</summary>
    private void OnPrivateDataLoaded()
    {
        CrewGateManager.instance!.CompleteLastGate();
        UpdateAllCrewGates();
        foreach (MetaMapNode node in _mapNodes) node.UpdateState();
        DoPlayerIndicatorUpdate(autoClickIfAllowed: false);
    }

    public MetaMapNode? GetNodeForLevel(string levelSceneName) => _mapNodesMap.GetValueOrDefault(levelSceneName);

    /// <summary>The node before the first locked one; null when that is the first of all.</summary>
    public MetaMapNode? GetLastUnlockedNode() => _mapNodes.TakeWhile(IsOpen).LastOrDefault();

    private void SelectMapNodes()
    {
        _mapNodes = [.. Host.Scenes.FindAllByTag(MetaMapNodeTag).Select(static place => place.Require<MetaMapNode>()).OrderBy(static node => node.GetLevelSceneIndex())];
        foreach (MetaMapNode node in _mapNodes) _mapNodesMap.Add(node.levelSceneName, node);
        SelectStages();
    }

    private static IEnumerator<Wait> CheckLives()
    {
        while (true)
        {
            LifeManager.instance.CheckForNextLife();
            yield return Wait.Seconds(UpdateDelay);
        }
    }

    /// <summary>Offers lives, unless one has come back before the store could sell any.</summary>
    private void OfferLives()
    {
        if (!LifeManager.instance.HasLife()) uiController.ShowLifeBankDialog(Place.AutoStartup);
    }

    // The way in

    private void AskForConsent()
    {
        // The player may have left the map before his country was known.
        if (this.Alive() is not null) ZibRevSDKManager.Instance.ShowAgeGatePopup(PostAgeGateFlow);
    }

    private void PostAgeGateFlow()
    {
        ZibRevSDKManager.Instance.RemoveConsentDelegate(PostAgeGateFlow);
        // Behind the loading screen between two scenes nobody sees this one.
        if (Levels.isLoadingScreenUp) _loadingSpinner?.Node.SetActive(false);
        else _loadingSpinner?.DoTransitionOut();
        if (ZibRevSDKManager.Instance.IsAgeCompliant()) SharedManagers.RegisterTavrinPushQuib(ZibRevSDKManager.Instance.GetUserAge());
        LoadLevelForNewUsers();
    }

    /// <summary>Sends a player who never won a level to the very first one, once in a run of the program.</summary>
    private static void LoadLevelForNewUsers()
    {
        MapHandover handover = MapHandover.Current;
        if (handover.firstLevelLoaded || !Saved.IsLevelLocked(Levels.GetLevelSceneName(0))) return;
        handover.firstLevelLoaded = true;
        Levels.DoSceneLoad(NewUserLevel, true);
    }
}
