using Zonkle.Services.ZibSdk.Json;

namespace Zonkle.Services.ZibSdk.Analytics;

public sealed record GeoLocation(string? IPAddress, string? CountryCode)
{
    public override string ToString() =>
        "#Zib.Plugins.ZibAnalytics.GeoLocation" + new JsonStringer().Object().KeyValue("ipAddress", IPAddress).KeyValue("countryCode", CountryCode).EndObject();
}

/// <summary>How the game ran during a sample; -1 stands for no data.</summary>
public readonly record struct PerfMeasure(
    double lastFPS, double averageFPS, double minFPS, double maxFPS, double time, double startMem, double maxMem, double currentMem)
{
    public static readonly PerfMeasure None = new(-1, -1, -1, -1, -1, -1, -1, -1);
}
