using Zonkle.Engine.Json;

namespace Zonkle.Screens.Telemetry;

/// <summary>Sends one record at once, to see whether the <see cref="Brevantis"/> beside it reaches its server.</summary>
public sealed class BrevantisTester : Component
{
    public override void OnCreate() => Get<Brevantis>()!.SendMetric("GameplayButterflies", new JsonMap { ["LongString"] = "abcd12345" });
}
