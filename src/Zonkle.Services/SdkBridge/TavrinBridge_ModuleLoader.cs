namespace Zonkle.Services.SdkBridge;

/// <summary>Would load the optional parts of the platform's library. Here they are always there.</summary>
public static class TavrinBridge_ModuleLoader
{
    public static void LoadBase() { }

    public static void LoadTracking2() { }

    public static void LoadSocialConnector() { }

    public static void LoadHalvix2() { }

    public static void LoadMessaging() { }

    public static void LoadFriends2() { }

    public static void LoadQuorma() { }

    public static nint LoadPlatformLibrary(string libraryName, out string error)
    {
        error = "Unknown platform";
        return 0;
    }
}
