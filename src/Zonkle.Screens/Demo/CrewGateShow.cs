using Zonkle.Game.Save;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Demo;

/// <summary>For looking at a gate: shuts one again once the map is there, with the player before it.</summary>
public sealed class CrewGateShow : Component
{
    /// <summary>The level behind the gate.</summary>
    public string unlockedLevelName = "";

    [Within(0, 1000)] public int hours = 6;

    public override void OnStart()
    {
        LevelManager levels = SharedManagers.levelManager;
        foreach (LevelInfo level in levels.levelNames.Take(levels.GetLevelIndex(unlockedLevelName)).Prepend(new LevelInfo { sceneName = LevelManager.FirstLevelTutorial }))
            PersistedDataManager.instance.RecordLevelData(level.sceneName, 20000, 2);
        PersistedDataManager.instance.UnlockLevel(unlockedLevelName);
        Host.Scenes.KeepAlive(Node);
        MetaMapManager.LoadMetaMap(null, null, false);
    }

    public override void OnSceneLoaded(string sceneName)
    {
        if (sceneName == LevelManager.MetamapSceneName) this.InvokeAsync(1f, Shut);
    }

    private void Shut()
    {
        PersistedDataManager.instance.ActivateCrewGate(unlockedLevelName, hours);
        CrewGateManager.instance!.UpdateCrewGateState();
        MetaMapManager.instance!.DoPlayerIndicatorUpdate(autoClickIfAllowed: false);
        Host.Destroy(Node);
    }
}
