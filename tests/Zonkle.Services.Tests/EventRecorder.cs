using Zonkle.Engine.Json;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Services.Tests;

/// <summary>Hears what the game records from now on, one frame later.</summary>
public sealed class EventRecorder : ITavrinTracker
{
    public EventRecorder() => TavrinBridge_TrackingService.GetService().registerTracker(this);

    /// <summary>The values of each event.</summary>
    public List<JsonMap> Events { get; } = [];

    /// <summary>What was switched or set.</summary>
    public List<string> Notices { get; } = [];

    /// <summary>An event's id and all its values.</summary>
    public static string ValuesOf(JsonMap data) => string.Join('|', data.Where(pair => !pair.Key.StartsWith("keyType")).Select(pair => pair.Value));

    public void onSetDefaultEnableState(bool enable, bool postEnable) => Notices.Add($"default {enable} {postEnable}");

    public void onSetEnable(bool enable) => Notices.Add($"enable {enable}");

    public void onSetPostEnable(bool enable) => Notices.Add($"post {enable}");

    public void onSetContextAttribute(string? key, object? value) => Notices.Add($"{key}={value}");

    public string onLogEvent(JsonMap eventData)
    {
        Events.Add(eventData.GetMap("data")!);
        return "";
    }
}
