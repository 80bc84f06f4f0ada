namespace Zonkle.Game.Scoring;

/// <summary>The objective in the HUD.</summary>
public sealed class ObjectivesUIController : Component
{
    public void AddObjective(LevelObjective objective) { }
}
