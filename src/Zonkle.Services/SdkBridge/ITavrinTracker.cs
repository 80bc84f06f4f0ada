using Zonkle.Engine.Json;

namespace Zonkle.Services.SdkBridge;

/// <summary>Hears on the main thread what the platform's library records. Register one with <see cref="TavrinBridge_TrackingService"/>.</summary>
public interface ITavrinTracker
{
    void onSetDefaultEnableState(bool enable, bool postEnable);

    void onSetEnable(bool enable);

    void onSetPostEnable(bool enable);

    void onSetContextAttribute(string? key, object? value);

    /// <summary>An event was recorded. Nobody reads what is returned.</summary>
    string onLogEvent(JsonMap eventData);
}
