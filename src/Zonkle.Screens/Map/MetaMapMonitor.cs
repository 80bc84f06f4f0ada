namespace Zonkle.Screens.Map;

/// <summary>What <see cref="LevelMonitor"/> is for levels, for the scene of the map.</summary>
[ExecutionOrder(-2000)]
public sealed class MetaMapMonitor : Component
{
    public override void OnCreate() => LevelMonitor.CreateGlobalObjects();
}
