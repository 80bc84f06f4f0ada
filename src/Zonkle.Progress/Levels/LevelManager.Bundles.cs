using Zonkle.Progress.Levels.Bundles;

namespace Zonkle.Progress.Levels;

/// <summary>Levels that come after the installation: they join the list, and one that is still missing opens once it is there.</summary>
public sealed partial class LevelManager
{
    /// <summary>Seconds from the arrival of a bundle to the level that waits for it.</summary>
    private const float PostBundleDownloadDelay = 0.1f;

    private string? _waitingToLoadScene;
    private string? _waitingToLoadBundleKey;

    /// <summary>Whether a level can be opened now.</summary>
    public bool IsLevelAvailable(string name) =>
        BundleManager.GetInstance().GetBundleKeyForLevel(name) is not { } key || BundleManager.GetInstance().AreLevelsAvailable(key);

    /// <summary>Opens a level as soon as its bundle has arrived.</summary>
    public void SetPendingBundleLevelLoad(string sceneName) =>
        (_waitingToLoadScene, _waitingToLoadBundleKey) = (sceneName, BundleManager.GetInstance().GetBundleKeyForLevel(sceneName));

    /// <summary>The player no longer waits for a level.</summary>
    public void ForgetPendingBundleLevelLoad() => _waitingToLoadScene = _waitingToLoadBundleKey = null;

    private void ListenToBundles()
    {
        BundleManager bundles = BundleManager.GetInstance();
        bundles.OnManifestDownloaded += OnManifestDownloaded;
        bundles.OnLevelsDownloaded += OnLevelsDownloaded;
        bundles.VisitAllManifests(OnManifestDownloaded);
    }

    /// <summary>Inserts the levels of a bundle where they belong. A later version of it brings some that are listed already; new ones follow them.</summary>
    private void OnManifestDownloaded(string key, BundleManifest manifest)
    {
        int before = GetLevelIndex(manifest.insertLevelsAfter);
        int place = before < 0 ? Levels.Count : before + 1;
        foreach (LevelInfo level in manifest.levelNames)
        {
            int listed = GetLevelIndex(level.sceneName);
            if (listed >= 0) place = listed;
            else Levels.Insert(place, level);
            place++;
        }
        _cachedMaxStars = -1;
        UpdateCurrentLevel(LoadedScene);
    }

    private void OnLevelsDownloaded(string key)
    {
        if (key != _waitingToLoadBundleKey) return;
        string scene = _waitingToLoadScene!;
        ForgetPendingBundleLevelLoad();
        this.InvokeAsync(PostBundleDownloadDelay, () => LoadLevel(scene, true));
    }
}
