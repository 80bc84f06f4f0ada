using Zonkle.Engine.Json;
using Zonkle.Progress.Tunables;

namespace Zonkle.Progress.Levels.Bundles;

/// <summary>
/// Levels and pieces of the map that come after the installation. The tunables list them as bundles of three parts:
/// a manifest, a part for the map and the levels themselves. Without the setting "bundleDownloads" nothing is fetched,
/// and every level is one that came with the game.
/// </summary>
public sealed partial class BundleManager : Component
{
    private const string KeyBundles = "bundles";

    private readonly OrderedDictionary<string, BundleInfo> _bundlesInfo = [];
    private readonly Dictionary<string, string> _levelToBundleKeyMap = [];

    public event Action<string, BundleManifest>? OnManifestDownloaded;

    public event Action<string>? OnLevelsDownloaded;

    public event Action<string>? OnMetamapDownloaded;

    /// <summary>A piece of the map has been added: the bundle's key, and the scene that holds the piece.</summary>
    public event Action<string, string>? OnMetamapLoaded;

    public event Action<string>? OnBundleDownloadFailure;

    public static bool BundleDownloadEnabled => ServiceSettings.IsOn("bundleDownloads");

    public static BundleManager GetInstance() => AppWide<BundleManager>.GetOrCreate("_ZonkleBundleManager");

    public override void OnCreate() => SharedManagers.serverTunablesManager.OnTunablesLoaded += LoadBundlesInfoFromServerTunables;

    public override void OnStart() => LoadBundlesInfoFromServerTunables(ServerTunablesManager.TunablesSource.Default);

    // What there is

    /// <summary>The bundle that brought a level; null for one that came with the game.</summary>
    public string? GetBundleKeyForLevel(string sceneName) => _levelToBundleKeyMap.GetValueOrDefault(sceneName);

    public bool AreLevelsAvailable(string key) => _bundlesInfo.GetValueOrDefault(key) is { levelsAvailable: true };

    public bool IsMetamapAvailable(string key) => _bundlesInfo.GetValueOrDefault(key) is { metamapAvailable: true };

    /// <summary>Whether the manifest of every bundle that has one has arrived, so that no more levels can join the list.</summary>
    public bool KnowsAllLevels => !BundleDownloadEnabled || _bundlesInfo.Values.All(static bundle => bundle.manifest is not null || bundle.manifestFile.Length == 0);

    /// <summary>Calls back for every bundle whose manifest has arrived.</summary>
    public void VisitAllManifests(Action<string, BundleManifest> callback)
    {
        foreach (BundleInfo bundle in _bundlesInfo.Values)
            if (bundle.manifest is { } manifest) callback(bundle.key, manifest);
    }

    // The list of bundles

    public void LoadBundlesInfoFromServerTunables(ServerTunablesManager.TunablesSource source)
    {
        if (ServerTunablesManager.QueryObject(KeyBundles) is not { } bundles) return;
        int priority = 0;
        foreach ((string key, object? value) in bundles)
        {
            BundleInfo bundle = _bundlesInfo.GetValueOrDefault(key) ?? new BundleInfo(key);
            try
            {
                bool isNew = bundle.Update(value as JsonMap ?? throw new FormatException("It is no object."));
                _bundlesInfo[key] = bundle;
                if (!isNew) continue;
                // Otherwise a part of the old version, still on its way, would pass for one of the new.
                if (_currentHead?.bundleInfo == bundle) SuspendDownload();
                QueueBundleDownload(bundle, priority++, ensureDownload: false);
            }
            catch (Exception exception) when (exception is FormatException or OverflowException)
            {
                ZDebug.LogError($"Unable to parse bundle info from tunables data: {key}");
                ZDebug.LogException(exception, this);
            }
        }
        StartDownloads();
    }

    // Pieces of the map

    public void LoadMetamapData(string key) => StartTask(AddToMap(key));

    public void LoadAllMetamapData()
    {
        foreach (BundleInfo bundle in _bundlesInfo.Values)
            if (bundle.metamapAvailable) LoadMetamapData(bundle.key);
    }

    private IEnumerator<Wait> AddToMap(string key)
    {
        yield return Wait.Frame;
        if (_bundlesInfo.GetValueOrDefault(key) is not { metamapAvailable: true, manifest.metamapScene: { Length: > 0 } scene } || !LevelManager.IsMetamapActiveScene()) yield break;
        Host.Scenes.Add(scene);
        OnMetamapLoaded.Raise(key, scene);
    }
}
