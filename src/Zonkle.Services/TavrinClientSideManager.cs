using Zonkle.Engine.Content;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Services;

/// <summary>Keeps the player waiting at the start until the platform's library has its start-up data, or has taken too long.</summary>
public sealed class TavrinClientSideManager : Component
{
    public enum eTavrinCheckExitReason { Pass = 0, Fail = 1, Timeout = 2 }

    private const string StartupFinished = TavrinBridge_OrvelloEnvironment.ORVELLO_ENVIRONMENT_NOTIFICATION_STARTUP_REQUESTS_FINISHED;
    private const string DataChanged = TavrinBridge_OrvelloEnvironment.ORVELLO_ENVIRONMENT_NOTIFICATION_STARTUP_ENVIRONMENT_DATA_CHANGED;

    [Within(0, 60)] public float m_fTavrinSetupTimeout = 10f;

    public override void OnCreate()
    {
        var m_OnTavrinEnvironmentDataChanged = new TavrinBridge_NotificationListener(OnTavrinDataChanged);
        TavrinBridge_NotificationCenter.RegisterListener(StartupFinished, m_OnTavrinEnvironmentDataChanged);
        TavrinBridge_NotificationCenter.RegisterListener(DataChanged, m_OnTavrinEnvironmentDataChanged);
    }

    /// <summary>Goes on at once without a network, else when the data are there or the time is over, and asks in which country the player is.</summary>
    public void Initialize(Action? OnComplete)
    {
        if (!Platform.IsNetworkReachable())
        {
            OnComplete?.Invoke();
            return;
        }
        StartTask(coWaitForTavrinSetup(m_fTavrinSetupTimeout, _ =>
        {
            GDPRUtils.FetchLocationRequirements();
            OnComplete?.Invoke();
        }));
    }

    private IEnumerator<Wait> coWaitForTavrinSetup(float timeout, Action<eTavrinCheckExitReason> report)
    {
        TavrinBridge_OrvelloEnvironment environment = TavrinBridge_OrvelloEnvironment.GetComponent();
        for (float elapsed = 0f; elapsed < timeout && !environment.IsDataAvailable(); elapsed += Clock.RealDelta) yield return Wait.Frame;
        report(environment.IsDataAvailable() ? eTavrinCheckExitReason.Pass : eTavrinCheckExitReason.Timeout);
    }

    private static void OnTavrinDataChanged(string name, Dictionary<string, object?> userData, TavrinBridge_NotificationListener listener)
    {
        TavrinBridge_OrvelloEnvironment environment = TavrinBridge_OrvelloEnvironment.GetComponent();
        ZDebug.Log($"{name}: available {environment.IsDataAvailable()}, in progress {environment.IsUpdateInProgress()}");
    }
}
