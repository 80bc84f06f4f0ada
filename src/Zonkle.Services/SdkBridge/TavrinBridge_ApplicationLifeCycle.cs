namespace Zonkle.Services.SdkBridge;

/// <summary>Would tell the library how the program fares. Here the platform does that by itself: nothing is passed on.</summary>
public sealed class TavrinBridge_ApplicationLifeCycle
{
    public static TavrinBridge_ApplicationLifeCycle GetComponent() => new();

    public void NotifyApplicationLaunch(IReadOnlyDictionary<string, string?>? launchOptions) { }

    public void NotifyApplicationSuspend() { }

    public void NotifyApplicationResume() { }

    public void NotifyApplicationQuit() { }
}
