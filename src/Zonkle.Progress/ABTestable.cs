namespace Zonkle.Progress;

/// <summary>A component whose settings A/B tests may change.</summary>
public interface ABTestable
{
    /// <summary>Whose variables the component takes; null for those of the current level.</summary>
    string? GetABTestResourceID();

    /// <summary>Takes the variables it knows. The dictionary belongs to the manager and must not be changed.</summary>
    void ApplyABTestVariables(Dictionary<string, string> variables);
}
