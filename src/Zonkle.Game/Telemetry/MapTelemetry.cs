namespace Zonkle.Game.Telemetry;

/// <summary>Reports what the player agreed to, once he has had the time to answer.</summary>
public sealed class MapTelemetry : Component
{
    private const string FirstTimeKey = "firstTime";

    /// <summary>Seconds on the map before the report; at the very first start there is more to read.</summary>
    private const float Delay = 10f, FirstDelay = 30f;

    public override void OnStart() => this.InvokeAsync(CheckFirstLaunch() ? FirstDelay : Delay, MetricsManager.SendTelemetryForPPAndATT);

    private static bool CheckFirstLaunch()
    {
        if (Device.ReadDataFromRegistry(FirstTimeKey, "").Length > 0) return false;
        Device.WriteDataToRegistry(FirstTimeKey, "0");
        return true;
    }
}
