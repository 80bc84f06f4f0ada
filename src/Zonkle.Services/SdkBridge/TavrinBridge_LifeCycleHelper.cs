/*
 * Hands the library its configuration at the start and passes the game's changes of state on to
 * TavrinBridge_ApplicationLifeCycle. OnCreate builds the configuration from the public fields,
 * loads it and then announces the launch, so the fields must be set before that. Later, OnFocus
 * and OnPause both end in SetPaused, which uses one shared flag to turn their overlapping notices
 * into single suspends and resumes. OnQuit goes straight to the library.
 */
using Zonkle.Engine.Json;
using static Zonkle.Services.SdkBridge.TavrinBridge_ApplicationConfiguration;

namespace Zonkle.Services.SdkBridge;

/// <summary>
/// Would start the library, and writes into its log when the game goes out of sight, comes back and ends. The platform
/// itself tells the library of all that.
/// </summary>
public sealed class TavrinBridge_LifeCycleHelper : Component
{
    private const string Title = "[Motra] TavrinBridge_LifeCycleHelper";

    // What the library would be started with; most may stay empty

    public string bundleId = "";
    public string appName = "";
    public string appVersion = "";
    public string serverEnvironment = "";
    public string defaultTrackingEnableFlag = "";
    public string defaultTrackingPostFlag = "";
    public string releaseType = "";
    public string companyName = "";
    public string storagePath = "";
    public string logLevel = "";
    public string logFile = "";
    public string platformOverride = "";
    public string yeloLintLevel = "";
    public string quormaAPIVersion = "";

    /// <summary>-1 leaves it to the library.</summary>
    public int logMaxFileSize = -1;

    /// <summary>
    /// The state last acted upon. It starts as false, so a first OnFocus(true) causes no resume.
    /// </summary>
    private bool _paused;

    public override void OnCreate()
    {
        // The configuration goes in before the launch is announced, so that the library has it by
        // then.
        LoadConfig(JsonText.Write(MakeLaunchConfiguration()));
        TavrinBridge_ApplicationLifeCycle.GetComponent().NotifyApplicationLaunch(null);
    }

    public JsonMap MakeLaunchConfiguration()
    {
        // These six get a key even when their field is blank; the optional ones below are left out
        // instead.
        var configuration = new JsonMap
        {
            [TAVRIN_CONFIG_APP_BUNDLE_ID] = bundleId,
            [TAVRIN_CONFIG_APP_NAME] = appName,
            [TAVRIN_CONFIG_APP_VERSION] = appVersion,
            [TAVRIN_CONFIG_SERVER_ENV] = serverEnvironment,
            [TAVRIN_CONFIG_DEFAULT_TRACKING_ENABLE_FLAG] = defaultTrackingEnableFlag,
            [TAVRIN_CONFIG_DEFAULT_TRACKING_POST_FLAG] = defaultTrackingPostFlag,
        };
        foreach ((string key, string value) in (ReadOnlySpan<(string, string)>)
            [
                (TAVRIN_CONFIG_RELEASE_TYPE, releaseType), (TAVRIN_CONFIG_COMPANY_NAME, companyName), (TAVRIN_CONFIG_STORAGE_PATH, storagePath),
                (TAVRIN_CONFIG_LOG_LEVEL, logLevel), (TAVRIN_CONFIG_LOG_FILE, logFile), (TAVRIN_CONFIG_PLATFORM_OVERRIDE, platformOverride),
                (TAVRIN_CONFIG_YELO_LINT_LEVEL, yeloLintLevel), (TAVRIN_CONFIG_QUORMA_API_VERSION, quormaAPIVersion),
            ])
        {
            // A blank field adds no key at all, which differs from sending a blank value.
            if (value != "") configuration[key] = value;
        }
        // Stored as a number, unlike the other settings. Just -1 is left out, so 0 is passed on as
        // a real value.
        if (logMaxFileSize != -1) configuration[TAVRIN_CONFIG_LOG_MAX_FILE_SIZE] = logMaxFileSize;
        return configuration;
    }

    public override void OnFocus(bool focused)
    {
        Write($"OnApplicationFocus(): {focused}");
        // Turned round, because having the focus means not being paused.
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

    /// <summary>Minimising the window also takes the focus from it: the second notice changes nothing.</summary>
    private void SetPaused(bool paused)
    {
        // Minimising may bring OnPause(true) and then OnFocus(false). The first sets the flag and
        // suspends; the second also arrives as true, equals the flag and stops here. On the way
        // back, whichever notice comes first resumes.
        if (paused == _paused) return;
        _paused = paused;
        if (!paused)
        {
            Write("OnPause(): Resuming...");
            TavrinBridge_ApplicationLifeCycle.GetComponent().NotifyApplicationResume();
            return;
        }
        Write("OnPause(): Suspend scheduled on thread");
        // The library suspends on a thread of its own, so the caller doesn't wait for it. As a
        // background thread it doesn't keep the process alive when the game ends.
        new Thread(Suspend) { IsBackground = true }.Start();
    }

    private static void Suspend()
    {
        Write("OnPause(): Suspending...");
        TavrinBridge_ApplicationLifeCycle.GetComponent().NotifyApplicationSuspend();
    }

    private static void Write(string line) => TavrinBridge_Log.LOGVS(Title, line);
}
