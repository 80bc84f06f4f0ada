namespace Zonkle.Progress.Levels;

/// <summary>A gate on the map that opens with the help of friends, with time, or for coins.</summary>
public sealed record CrewGateDefinition
{
    /// <summary>The level before the gate, for people who edit the list; the game goes by the one behind it.</summary>
    public string RequiredLevelName { get; init; } = "";

    /// <summary>The level behind it.</summary>
    public string UnlockedLevelName { get; init; } = "";

    public bool IsCrewGateFree { get; init; }

    /// <summary>Text key of the Master who stands at the gate.</summary>
    public string MasterNameID { get; init; } = "";

    public Template? MasterTemplate { get; init; }

    public bool IsRemixStage { get; init; }
}
