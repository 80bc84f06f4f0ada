using Zonkle.Progress.Levels.Bundles;
using Zonkle.Progress.Texts;
using Zonkle.Progress.Tunables;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Progress;

/// <summary>
/// The way to every manager that outlives the scenes. It creates none of them: they are parts of the global objects,
/// or make themselves when first asked for. It is created before them, since they reach each other through it.
/// </summary>
[ExecutionOrder(-1000)]
public sealed class SharedManagers : Component
{
    private static readonly PerHost<SharedManagers?> Instance = new();
    private static readonly PerHost<Action?> BoardManagerStarted = new();

    /// <summary>The device registers for push messages only once in a run of the program.</summary>
    private bool _registeredTavrinPushToken;

    private readonly Dictionary<Type, object> _found = [];

    /// <summary>The board's manager has started.</summary>
    public static event Action? OnBoardManagerStart
    {
        add => BoardManagerStarted.Value += value;
        remove => BoardManagerStarted.Value -= value;
    }

    /// <summary>The hub; null before the first scene.</summary>
    public static SharedManagers? instance => Instance.Value.Alive();

    public static LevelManager levelManager => Find<LevelManager>();
    public static ServerTunablesManager serverTunablesManager => Find<ServerTunablesManager>();
    public static ABTestManager abTestManager => Find<ABTestManager>();
    public static AppInfoManager appInfoManager => Find<AppInfoManager>();
    public static LocalizationManager localizationManager => LocalizationManager.GetInstance();
    public static TavrinClientSideManager tavrinClientSideManager => Find<TavrinClientSideManager>();
    public static NativePermissionHandler nativePermissionHandler => Find<NativePermissionHandler>();

    private static SharedManagers Hub =>
        instance ?? throw new InvalidOperationException("The global objects don't exist yet: give the scene a LevelMonitor or MetaMapMonitor.");

    public override void OnCreate()
    {
        Instance.Value = this;
        AllowTracking();
        // These three exist only once somebody has asked for them, and other managers may wait for their events.
        LocalizationManager.GetInstance();
        _ = ISocialLogin.Current;
        BundleManager.GetInstance();
    }

    /// <summary>Finds a manager by its type among the global objects; for those that have no property here.</summary>
    public static T Find<T>() where T : class
    {
        SharedManagers hub = Hub;
        if (!hub._found.TryGetValue(typeof(T), out object? found)) hub._found[typeof(T)] = found = hub.Node.RequireBelow<T>(includeInactive: true);
        return (T)found;
    }

    /// <summary>Called by the board's manager as the last step of its start.</summary>
    public static void BoardManagerStart() => BoardManagerStarted.Value.Raise();

    /// <inheritdoc cref="Platform.GetCountryShortCode"/>
    public static string GetCountryShortCode() => Platform.GetCountryShortCode();

    /// <summary>The player's id is known.</summary>
    public static bool IsOrvelloReady() => !string.IsNullOrEmpty(TavrinBridge_OrvelloEnvironment.GetComponent().GetOrvelloId());

    /// <summary>Registers the device for messages from outside, as soon as the player's id is known.</summary>
    /// <param name="age">The player's age in years.</param>
    public static void RegisterTavrinPushQuib(int age)
    {
        if (Hub._registeredTavrinPushToken) return;
        Hub._registeredTavrinPushToken = true;
        double dateOfBirth = (Hub.Clock.UtcNow.AddYears(-age) - DateTime.UnixEpoch).TotalSeconds;
        Hub.InvokeWhenConditionIsTrue(
            () => TavrinBridge_PushQuib.GetComponent().Start(TavrinBridge_OrvelloEnvironment.GetComponent().GetOrvelloId(), dateOfBirth, sandbox: false), IsOrvelloReady);
    }

    /// <summary>Applies what the player said about sharing, before any manager has something to record.</summary>
    private static void AllowTracking()
    {
        bool isAllowed = bool.TryParse(Platform.ReadDataFromRegistry("TavrinTracking", "true"), out bool isShared) && isShared;
        TavrinBridge_Tracking.GetComponent().SetPostEnabled(isAllowed);
        TavrinBridge_Tracking.GetComponent().SetEnabled(isAllowed);
    }
}
