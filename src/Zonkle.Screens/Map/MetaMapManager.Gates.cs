namespace Zonkle.Screens.Map;

/// <summary>The gates of the map and the stages behind them.</summary>
public sealed partial class MetaMapManager
{
    public const string MetaMapCrewGateTag = "meta_map_crew_gate";

    /// <summary>In the order of the levels behind them.</summary>
    private MetaMapCrewGate[] _crewGatesOrdered = [];

    private readonly Dictionary<string, MetaMapStageBackground> _stageBackgroundsMap = [];

    public MetaMapCrewGate? GetCrewGateForLevel(string levelName) => Array.Find(_crewGatesOrdered, gate => gate.unlockedLevelName == levelName);

    /// <summary>Called when somebody has joined the crew.</summary>
    public void UpdateCurrentCrewGate() => GetCrewGateForLevel(Saved.GetCrewGateName())?.UpdateCrewGate();

    public void UpdateAllCrewGates()
    {
        // No gate stands before the first stage.
        UpdateStageBackground(NewUserLevel, true);
        foreach (MetaMapCrewGate gate in _crewGatesOrdered) gate.UpdateCrewGate();
    }

    /// <summary>Shows whether a stage is open, by its first level.</summary>
    public void UpdateStageBackground(string firstLevelName, bool isUnlocked)
    {
        if (_stageBackgroundsMap.TryGetValue(firstLevelName, out MetaMapStageBackground? stage)) stage.SetIsUnlocked(isUnlocked);
    }

    /// <summary>Tints the locked levels between a gate and the next one, like the landscape behind them.</summary>
    public void UpdateNodeColors(Color color, string firstLevelName)
    {
        foreach (MetaMapNode node in _mapNodes[GetStageNodeIndices(firstLevelName)]) node.SetLockedButtonTint(color);
    }

    /// <summary>The places of a stage's levels among all nodes; none for the stage before the first gate.</summary>
    private Range GetStageNodeIndices(string firstLevelName)
    {
        int gate = Array.FindIndex(_crewGatesOrdered, gate => gate.unlockedLevelName == firstLevelName);
        if (gate < 0) return ..0;
        return IndexOfNode(firstLevelName)..(gate + 1 < _crewGatesOrdered.Length ? IndexOfNode(_crewGatesOrdered[gate + 1].unlockedLevelName) : _mapNodes.Count);
    }

    private int IndexOfNode(string levelName) => _mapNodes.FindIndex(node => node.levelSceneName == levelName);

    private void SelectStages()
    {
        List<MetaMapCrewGate> gates = [.. Host.Scenes.FindAllByTag(MetaMapCrewGateTag).Select(static place => place.Require<MetaMapCrewGate>())];
        // A gate stands once there is a level behind it.
        foreach (MetaMapCrewGate gate in gates) gate.Node.SetActive(GetNodeForLevel(gate.unlockedLevelName) is not null);
        _crewGatesOrdered = [.. gates.Where(static gate => gate.Node.ActiveSelf).OrderBy(static gate => Levels.GetLevelIndex(gate.unlockedLevelName))];
        foreach (Node place in Host.Scenes.FindAllByTag(MetaMapBackgroundTag))
        {
            var stage = place.Require<MetaMapStageBackground>();
            _stageBackgroundsMap.Add(stage.firstLevelSceneName, stage);
        }
    }
}
