namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>The platform's own record of what happens in the game, as far as the player allows one.</summary>
public sealed class TavrinBridge_Tracking
{
    private const string Prefix = "TavrinBridge_Tracking_";

    public static TavrinBridge_Tracking GetComponent() => new();

    public bool IsEnabled() => SdkLibrary.Entry<Func<bool>>(Prefix + "isEnabled")();

    public void SetEnabled(bool enable) => SdkLibrary.Entry<Action<bool>>(Prefix + "setEnabled")(enable);
}
