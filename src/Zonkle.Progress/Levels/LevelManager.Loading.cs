using Zonkle.Progress.Levels.Bundles;

namespace Zonkle.Progress.Levels;

/// <summary>The way from scene to scene: one load at a time, behind the loading screen.</summary>
public sealed partial class LevelManager
{
    public Template loadingSpinnerTemplate = null!;

    private LoadingSpinner _loadingSpinner = null!;
    private bool _loadInProgress;

    /// <summary>A level or the map is about to open.</summary>
    public event Action? OnLevelChosen;

    /// <summary>Whether the loading screen covers the scene, or part of it.</summary>
    public bool isLoadingScreenUp => _loadingSpinner.IsRunning;

    /// <summary>
    /// Changes to a level or the map. A level inside a series opens its first one, unless it may load mid-series; one
    /// that is still to be downloaded opens when it has arrived.
    /// </summary>
    public void LoadLevel(string name, bool allowLoadMidSeries = false)
    {
        OnLevelChosen.Raise();
        if (!allowLoadMidSeries) name = GetFirstLevelInSeries(name) ?? name;
        if (IsLevelAvailable(name))
        {
            DoSceneLoad(name, true);
            return;
        }
        SetPendingBundleLevelLoad(name);
        BundleManager.GetInstance().PrioritizeBundleDownload(_waitingToLoadBundleKey!);
    }

    public void LoadNextLevel()
    {
        if (GetNextLevelSceneName() is { } next) LoadLevel(next, true);
    }

    public void ReloadCurrentLevel() => LoadLevel(LoadedScene, true);

    public void LoadFirstLevelInSeries() => DoSceneLoad(GetFirstLevelInSeries(LoadedScene) ?? LoadedScene, true);

    /// <summary>Changes to any scene, with or without the loading screen; refused while another load is under way.</summary>
    public void DoSceneLoad(string sceneName, bool showLoadingScreen)
    {
        if (_loadInProgress)
        {
            ZDebug.LogError("Tried to load a scene during another load.");
            return;
        }
        _loadInProgress = true;
        if (showLoadingScreen) _loadingSpinner.DoTransitionIn(() => StartTask(Load(sceneName)));
        else StartTask(Load(sceneName));
    }

    private IEnumerator<Wait> Load(string sceneName)
    {
        SceneLoad load = Host.Scenes.LoadAsync(sceneName);
        yield return Wait.Until(() => load.IsDone);
        if (load.Failure is null) yield break;
        // The reason was logged; the player goes on from the map, or from where he is when the map itself is broken.
        if (sceneName != MetamapSceneName)
        {
            load = Host.Scenes.LoadAsync(MetamapSceneName);
            yield return Wait.Until(() => load.IsDone);
            if (load.Failure is null) yield break;
        }
        _loadInProgress = false;
        if (_loadingSpinner.IsRunning) _loadingSpinner.DoTransitionOut();
    }
}
