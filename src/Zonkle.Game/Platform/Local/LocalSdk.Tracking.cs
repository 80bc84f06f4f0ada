namespace Zonkle.Game.Platform.Local;

/// <summary>What the platform's library records. Nothing leaves this computer.</summary>
public static partial class LocalSdk
{
    private static readonly PerHost<bool> IsTracking = new(_ => true);

    private static bool TavrinBridge_Tracking_isEnabled() => IsTracking.Value;

    private static void TavrinBridge_Tracking_setEnabled(bool enable) => IsTracking.Value = enable;
}
