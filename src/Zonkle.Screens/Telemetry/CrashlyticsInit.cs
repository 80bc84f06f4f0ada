using Zonkle.Services.Local;

namespace Zonkle.Screens.Telemetry;

/// <summary>Starts the crash reporter, which collects exactly while the player shares how he plays.</summary>
public sealed class CrashlyticsInit : Component
{
    private static readonly PerHost<bool> Initialized = new();

    /// <summary>The reporter has found all it needs.</summary>
    public static bool IsIntialized => Initialized.Value;

    public override void OnStart() => LocalCrashReporter.Instance.CheckAndFixDependencies(Start);

    private static void Start(string? missing)
    {
        if (missing is not null)
        {
            ZDebug.LogError($"The crash reporter can't work: {missing}");
            return;
        }
        Initialized.Value = true;
        OnUsageSharingFlagUpdated();
        PlayerConsent.Current.Changed += OnUsageSharingFlagUpdated;
    }

    public static void OnUsageSharingFlagUpdated() => LocalCrashReporter.Instance.IsCollectionEnabled = PlayerConsent.Current.MaySend;
}
