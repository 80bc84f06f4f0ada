namespace Zonkle.Screens.Map;

/// <summary>Does for the scene of the map what <see cref="LevelMonitor"/> does for levels.</summary>
[ExecutionOrder(-2000)]
public sealed class MetaMapMonitor : Component
{
    public override void OnCreate() => LevelMonitor.CreateGlobalObjects();
}
