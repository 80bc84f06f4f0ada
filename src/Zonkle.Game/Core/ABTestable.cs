namespace Zonkle.Game.Core;

/// <summary>A component whose settings tests may change.</summary>
public interface ABTestable
{
    /// <summary>Whose variables the component takes; null for those of the current level.</summary>
    string? GetABTestResourceID();

    /// <summary>Takes the variables it knows. The map is the manager's own.</summary>
    void ApplyABTestVariables(Dictionary<string, string> variables);
}
