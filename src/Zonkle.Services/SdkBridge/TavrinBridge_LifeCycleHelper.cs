namespace Zonkle.Services.SdkBridge;

/// <summary>
/// Writes into the library's log when the game goes out of sight, comes back and ends. The platform itself tells the
/// library of it.
/// </summary>
public sealed class TavrinBridge_LifeCycleHelper : Component
{
    private const string Title = "[Motra] TavrinBridge_LifeCycleHelper";

    private bool _paused;

    public override void OnFocus(bool focused)
    {
        Write($"OnApplicationFocus(): {focused}");
        SetPaused(!focused);
    }

    public override void OnPause(bool paused)
    {
        Write($"OnApplicationPause(): {paused}");
        SetPaused(paused);
    }

    public override void OnQuit()
    {
        Write("OnApplicationQuit()");
        TavrinBridge_ApplicationLifeCycle.GetComponent().NotifyApplicationQuit();
    }

    /// <summary>Who minimises the window also takes the focus from it: the second news is none.</summary>
    private void SetPaused(bool paused)
    {
        if (paused == _paused) return;
        _paused = paused;
        if (!paused)
        {
            Write("OnPause(): Resuming...");
            TavrinBridge_ApplicationLifeCycle.GetComponent().NotifyApplicationResume();
            return;
        }
        Write("OnPause(): Suspend scheduled on thread");
        new Thread(static () =>
        {
            Write("OnPause(): Suspending...");
            TavrinBridge_ApplicationLifeCycle.GetComponent().NotifyApplicationSuspend();
        }) { IsBackground = true }.Start();
    }

    private static void Write(string line) => TavrinBridge_Log.LOGVS(Title, line);
}
