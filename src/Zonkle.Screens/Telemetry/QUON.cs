using System.Globalization;
using Zonkle.Engine.Json;
using Zonkle.Engine.Net;

namespace Zonkle.Screens.Telemetry;

/// <summary>
/// Which part of the players each kind of record is wanted from, as the server says that "throttleServer" in
/// services.json names. It is asked anew every few minutes.
/// </summary>
public sealed class QUON(string gameThrottleFile, Brevantis.IJson? json)
{
    private const string QUON_VERSION = "v2";
    private const float DEFAULT_THROTTLE_VALUE = 0f;
    private const float QUON_REFRESH_TIME = 300f;

    private JsonMap? _throttleValues;
    private float _refreshCountdown;
    private bool _isInitialized;

    /// <summary>The server was asked, whatever came of it.</summary>
    public bool isInitialized() => _isInitialized;

    /// <summary>The part of all players, from 0 to 1. Until the server was asked everything is wanted, and after that only what it names.</summary>
    public float GetSamplingValueFor(string key)
    {
        if (!_isInitialized) return 1f;
        string? value = _throttleValues?.GetMap(key)?.GetText("value");
        return float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out float part) ? part : DEFAULT_THROTTLE_VALUE;
    }

    public void Update(Component parent)
    {
        _refreshCountdown -= parent.Host.Clock.RealDelta;
        if (_refreshCountdown > 0f) return;
        ZDebug.Log("Loading QUON throttle values");
        parent.StartTask(Download(parent.Host));
        _refreshCountdown = QUON_REFRESH_TIME;
    }

    private IEnumerator<Wait> Download(EngineHost host)
    {
        var request = new WebRequest($"{ServiceSettings.Get("throttleServer")}/{QUON_VERSION}/{gameThrottleFile}", "GET", [])
        {
            Headers = { ["Content-Type"] = "application/json" },
        };
        request.Send(host);
        yield return request.Answer;
        if (request.Error is not null) ZDebug.LogWarning($"Unable to read from QUON server: {request.Error}");
        else if (json?.jsonDecode(request.Text) is JsonMap document) _throttleValues = document.GetMap("Throttles");
        _isInitialized = true;
    }
}
