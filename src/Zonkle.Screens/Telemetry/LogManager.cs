using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Net;

namespace Zonkle.Screens.Telemetry;

/// <summary>
/// Sends what goes wrong to the log server that "errorLogServer" in services.json names, while the game is tested. The
/// released game sends nothing.
/// </summary>
public sealed class LogManager : Component
{
    private const float TimeoutSeconds = 15f;
    private const float SupplementalInfoSeconds = 0.02f;

    /// <summary>Where entries go; made from the settings unless set.</summary>
    public string logglyURL = "";

    /// <summary>Errors sent in one run of the program, so that one that comes every frame doesn't flood the server.</summary>
    public int maxExceptionsToLog = 10;

    private int _exceptionsLeftToLog;
    private bool _loggingEnabled;
    private string? _supplementalInfoString;
    private int _mainThread;

    public override void OnCreate()
    {
        if (logglyURL.Length == 0 && ServiceSettings.Get("errorLogServer") is { Length: > 0 } server)
            logglyURL = $"{server.TrimEnd('/')}/inputs/{ServiceSettings.Get("errorLogToken")}/tag/zonkleMobile/";
        _loggingEnabled = Platform.GetServerEnv() != EPlatform_Server_Environment.Server_Environment_Live && logglyURL.Length > 0;
        _exceptionsLeftToLog = maxExceptionsToLog;
        _mainThread = Environment.CurrentManagedThreadId;
        log(new JsonMap { ["event"] = "Level started", ["level"] = Host.Scenes.CurrentName });
    }

    public override void OnEnable()
    {
        if (!_loggingEnabled) return;
        Log.Written += Hear;
        ZDebug.OnNotice += log;
    }

    public override void OnDisable()
    {
        if (!_loggingEnabled) return;
        Log.Written -= Hear;
        ZDebug.OnNotice -= log;
    }

    public void log(string message) => log(new JsonMap { ["message"] = message });

    public void log(JsonMap hash)
    {
        if (!_loggingEnabled || !PlayerConsent.Current.MaySend) return;
        hash["timestamp"] = $"{Clock.UtcNow:yyyy-MM-ddTHH:mm:ss.fffffff}Z";
        hash["user_id"] = ZonkleUtil.Instance.EncryptedPlayerId;
        WebRequest request = WebRequest.PostJson(logglyURL, JsonText.Write(hash), TimeoutSeconds);
        request.Completed += static answer => ZDebug.Log(answer.Error is null ? $"Log entry sent: {answer.Text}" : $"Log entry not sent: {answer.Error}");
        request.Send(Host);
    }

    /// <summary>Explains an error that may come within this call or just after it.</summary>
    public void SetSupplementalInfoString(string s)
    {
        if (!_loggingEnabled) return;
        _supplementalInfoString = s;
        this.InvokeAsync(SupplementalInfoSeconds, () => _supplementalInfoString = null);
    }

    public void HandleLog(string logString, string stackTrace, LogKind type)
    {
        if (type is not (LogKind.Error or LogKind.Assertion or LogKind.Exception) || !PlayerConsent.Current.MaySend) return;
        if (_exceptionsLeftToLog-- <= 0) return;
        string extraData = $"Scene name {Host.Scenes.CurrentName}, details = ";
        if (type == LogKind.Exception) extraData += stackTrace.Length > 0 ? stackTrace : Environment.StackTrace;
        extraData += $", device info: {Hardware.Model} - {Environment.MachineName} - Desktop";
        if (_supplementalInfoString is not null) extraData += $", supplemental info: {_supplementalInfoString}";
        _supplementalInfoString = null;
        log(new JsonMap { ["level"] = type == LogKind.Assertion ? "Assert" : type.ToString(), ["message"] = logString, ["extra_data"] = extraData });
    }

    /// <summary>Runs on the thread that wrote the entry.</summary>
    private void Hear(LogEntry entry)
    {
        if (Environment.CurrentManagedThreadId == _mainThread) HandleLog(entry.Text, entry.Stack, entry.Kind);
        else Host.Post(() => HandleLog(entry.Text, entry.Stack, entry.Kind));
    }
}
