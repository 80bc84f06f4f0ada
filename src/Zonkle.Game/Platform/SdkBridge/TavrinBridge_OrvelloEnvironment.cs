namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>What the platform's library knows from its servers.</summary>
public sealed class TavrinBridge_OrvelloEnvironment
{
    public static TavrinBridge_OrvelloEnvironment GetComponent() => new();

    /// <summary>Whether its start-up data has come; nothing can be bought before.</summary>
    public bool IsDataAvailable() => SdkLibrary.Entry<Func<bool>>("TavrinBridge_OrvelloEnvironment_isDataAvailable")();
}
