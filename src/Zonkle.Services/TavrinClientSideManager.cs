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

    /// <summary>The data were waited for in this run; coming back to the map doesn't wait for them again.</summary>
    private bool _hasWaited;

    public override void OnCreate()
    {
        var m_OnTavrinEnvironmentDataChanged = new TavrinBridge_NotificationListener(OnTavrinDataChanged);
        TavrinBridge_NotificationCenter.RegisterListener(StartupFinished, m_OnTavrinEnvironmentDataChanged);
        TavrinBridge_NotificationCenter.RegisterListener(DataChanged, m_OnTavrinEnvironmentDataChanged);
    }

    /// <summary>Goes on at once without a network, else when the data are there and say in which country the player is.</summary>
    public void Initialize(Action? OnComplete)
    {
        if (!Device.IsNetworkReachable())
        {
            OnComplete?.Invoke();
            return;
        }
        StartTask(coWaitForTavrinSetup(_hasWaited ? 0f : m_fTavrinSetupTimeout, _ =>
        {
            _hasWaited = true;
            OnComplete?.Invoke();
        }));
    }

    private IEnumerator<Wait> coWaitForTavrinSetup(float timeout, Action<eTavrinCheckExitReason> report)
    {
        bool isAvailable = TavrinBridge_OrvelloEnvironment.GetComponent().IsDataAvailable();
        float elapsed = 0f;
        for (; elapsed < timeout && !isAvailable; elapsed += Clock.RealDelta)
        {
            yield return Wait.Frame;
            isAvailable = TavrinBridge_OrvelloEnvironment.GetComponent().IsDataAvailable();
        }
        GDPRUtils.FetchLocationRequirements();
        // The player's age is judged by the rules of his country.
        for (; elapsed < timeout && !GDPRUtils.IsLocalRequirementsFetched; elapsed += Clock.RealDelta) yield return Wait.Frame;
        report(isAvailable ? eTavrinCheckExitReason.Pass : eTavrinCheckExitReason.Timeout);
    }

    private static void OnTavrinDataChanged(string name, Dictionary<string, object?> userData, TavrinBridge_NotificationListener listener)
    {
        TavrinBridge_OrvelloEnvironment environment = TavrinBridge_OrvelloEnvironment.GetComponent();
        ZDebug.Log($"{name}: available {environment.IsDataAvailable()}, in progress {environment.IsUpdateInProgress()}");
    }
}
