using Zonkle.Progress.Save;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Demo;

/// <summary>For looking at a gate: opens the map with the player before one that is shut.</summary>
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
        if (sceneName == LevelManager.MetamapSceneName) Node.Add<ShutCrewGate>(gate => (gate.unlockedLevelName, gate.hours) = (unlockedLevelName, hours));
    }
}

/// <summary>Shuts a gate after the map has opened all of them, and before it looks where the player stands.</summary>
[ExecutionOrder(MapOrder.Gates + 1)]
public sealed class ShutCrewGate : Component
{
    public string unlockedLevelName = "";
    public int hours;

    public override void OnStart()
    {
        PersistedDataManager.instance.ActivateCrewGate(unlockedLevelName, hours);
        CrewGateManager.instance!.UpdateCrewGateState();
        Host.Destroy(Node);
    }
}
