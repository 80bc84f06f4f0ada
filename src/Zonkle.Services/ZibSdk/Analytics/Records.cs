/*
 * Small values that the analytics hand out or keep: a place, performance figures and privacy
 * flags. The two structs can be changed in place, and their Reset gives something other than
 * default, which is all zeros.
 */
using Zonkle.Services.ZibSdk.Json;

namespace Zonkle.Services.ZibSdk.Analytics;

public sealed record GeoLocation(string? IPAddress, string? CountryCode)
{
    /// <summary>
    /// Replaces the text a record makes by itself with a fixed prefix and a JSON object.
    /// </summary>
    public override string ToString() =>
        "#Zib.Plugins.ZibAnalytics.GeoLocation" + new JsonStringer().Object().KeyValue("ipAddress", IPAddress).KeyValue("countryCode", CountryCode).EndObject();
}

/// <summary>How the game ran during a sample; -1 stands for no data.</summary>
public record struct PerfMeasure(
    double lastFPS, double averageFPS, double minFPS, double maxFPS, double time, double startMem, double maxMem, double currentMem)
{
    public static readonly PerfMeasure None = new(-1, -1, -1, -1, -1, -1, -1, -1);

    /// <summary>
    /// Assigns the whole struct, so calling it on a copy leaves the source as it was.
    /// </summary>
    public void Reset() => this = None;

    public void Init(double lastFPS, double averageFPS, double minFPS, double maxFPS, double time, double startMem, double maxMem, double currentMem) =>
        this = new(lastFPS, averageFPS, minFPS, maxFPS, time, startMem, maxMem, currentMem);
}

/// <summary>What the player allows, 1 for yes.</summary>
public record struct CustomProperties(int usageSharing, int internalTargetedAds)
{
    /// <summary>
    /// Allows both, whereas default(CustomProperties) holds 0 and 0.
    /// </summary>
    public void Reset() => Init(1, 1);

    public void Init(int iUsageSharing, int iInternalTargetedAds) => this = new(iUsageSharing, iInternalTargetedAds);
}
