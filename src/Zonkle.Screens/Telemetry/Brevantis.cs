/*
 * Takes records through SendMetric, thins them out by sampling, queues them and posts the whole
 * queue as one JSON request. OnUpdate drives the rest: it refreshes the throttle values, applies
 * them to the waiting records, saves a changed queue and then moves the submit state on. The task
 * submitQueue runs across frames and reports back through _state and _retryCountdown. Both
 * SendMetric and OnUpdate return at once without a server or the player's consent.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Zonkle.Engine.Json;
using Zonkle.Engine.Net;

namespace Zonkle.Screens.Telemetry;

/// <summary>
/// Sends records to the metrics server that "metricsServer" in services.json names. Each kind of record comes from a
/// part of all players only, as <see cref="QUON"/> says; what waits is kept from run to run. Without a server it does nothing.
/// </summary>
public sealed partial class Brevantis : Component
{
    private const string METRICS_VERSION = "1.0";
    private const string SAMPLING_KEY_FILE = "metrics_sampling_key_v1.bin";

    /// <summary>Made from the settings unless set.</summary>
    public string metricsServiceUrl = "";

    public string product = "";
    public string productVersion = Platform.GetBundleVersion();
    public string platform = "";

    /// <summary>Seconds to wait after a post that failed.</summary>
    public float retryDelay = 5f;

    public IJson? Jsonizer;

    /// <summary>The name of this game's document at the throttle server.</summary>
    public string GameThrottleFile = "";

    private ESubmitState _state;
    private float _retryCountdown;

    /// <summary>Which part of the players this one belongs to, from 0 to 1; drawn once and kept.</summary>
    private float _samplingKey = float.NaN;

    /// <summary>Whether the waiting records have gone through the server's throttle values; before that none is sent.</summary>
    private bool _knowsThrottle;

    /// <summary>
    /// The usual way is Uninitialized, Empty, Pending, Sending and back to Empty; a failed post
    /// goes from Sending to Pending. Nil matches no case in AdvanceSubmitState, so nothing is sent
    /// before OnStart.
    /// </summary>
    private enum ESubmitState { Nil = 0, Uninitialized = 1, Empty = 2, Pending = 3, Sending = 4 }

    /// <summary>What writes and reads the JSON.</summary>
    public abstract class IJson : Component
    {
        public abstract string jsonEncode(object? value);

        /// <summary>Null for a text that is no JSON.</summary>
        public abstract object? jsonDecode(string text);
    }

    /// <summary>
    /// Built at the first read with the values held then, so set GameThrottleFile and Jsonizer
    /// before the first SendMetric or OnUpdate.
    /// </summary>
    public QUON mQUON => field ??= new QUON(GameThrottleFile, Jsonizer);

    private bool HasServer => metricsServiceUrl.Length > 0;

    public override void OnCreate()
    {
        if (!HasServer) metricsServiceUrl = ServiceSettings.Get("metricsServer");
        PlayerConsent.Current.Changed += DropWhatIsRefused;
        // The event tells only of later changes, so a refusal that already stands is handled here.
        DropWhatIsRefused();
    }

    public override void OnStart()
    {
        Demand(product.Length > 0, "Product");
        Demand(productVersion.Length > 0, "Product Version");
        Demand(platform.Length > 0, "Platform");
        Demand(Jsonizer is not null, "Jsonizer");
        Demand(GameThrottleFile.Length > 0, "Game Throttle File");
        if (HasServer) _state = ESubmitState.Uninitialized;

        static void Demand(bool isThere, string setting)
        {
            if (!isThere) ZDebug.LogError($"{setting} not set on Brevantis object");
        }
    }

    public override void OnUpdate()
    {
        if (!HasServer || !PlayerConsent.Current.MaySend) return;
        mQUON.Update(this);
        if (mQUON.isInitialized() != _knowsThrottle)
        {
            _knowsThrottle = mQUON.isInitialized();
            ApplyThrottle();
        }
        if (_queueState != EQueueState.Saved) setQueueState(EQueueState.Saved);
        // The clamp lets the countdown end at exactly 0, which the Pending case tests for: 0.01
        // left less a frame of 0.016 gives 0, not -0.006.
        _retryCountdown = MathF.Max(_retryCountdown - Clock.RealDelta, 0f);
        ESubmitState before;
        // Repeats until a pass changes nothing, so with records waiting and the throttle known,
        // Uninitialized reaches Sending within one frame.
        do
        {
            before = _state;
            AdvanceSubmitState();
        }
        while (_state != before);
    }

    public override void OnDestroy() => PlayerConsent.Current.Changed -= DropWhatIsRefused;

    public override void OnQuit()
    {
        // In the Uninitialized state the file hasn't been read yet, and writing now would replace
        // its records.
        if (_queueState == EQueueState.Dirty) saveMetricsQueue();
    }

    /// <summary>Stamps a record and lets it wait for the next post, unless its kind isn't wanted from this player.</summary>
    public void SendMetric(string inMetricsType, JsonMap inPayload)
    {
        if (!HasServer || !PlayerConsent.Current.MaySend) return;
        float probability = mQUON.GetSamplingValueFor(inMetricsType);
        // A record is kept when the key lies below the probability: at 0.25 a player with key 0.2
        // sends and one with 0.3 doesn't. Until the throttle values are known each record is kept,
        // and ApplyThrottle sorts them later.
        if (getPersistentSamplingKey() >= probability && _knowsThrottle) return;
        // The fields go into the caller's own map, which the queue then holds, so pass a new map
        // for each record.
        inPayload["MetricsType"] = inMetricsType;
        inPayload["MetricsVersion"] = METRICS_VERSION;
        inPayload["ClientVersion"] = productVersion;
        inPayload["SamplingProb"] = probability;
        inPayload["UnixTime"] = Clock.UnixTime;
        _metricsQueue.Add(inPayload);
        setQueueState(EQueueState.Dirty);
    }

    private void AdvanceSubmitState()
    {
        switch (_state)
        {
            case ESubmitState.Uninitialized:
                setSubmitState(ESubmitState.Empty);
                break;
            case ESubmitState.Empty when _metricsQueue.Count > 0:
                _state = ESubmitState.Pending;
                break;
            case ESubmitState.Pending when _retryCountdown == 0f && _knowsThrottle:
                ZDebug.Log("Sending payload to Brevantis");
                setSubmitState(ESubmitState.Sending);
                break;
            // Leads out of Sending when submitQueue found nothing to post or a refusal cleared the
            // queue meanwhile.
            case ESubmitState.Sending when _metricsQueue.Count == 0:
                setSubmitState(ESubmitState.Empty);
                break;
        }
    }

    private void setSubmitState(ESubmitState state)
    {
        if (state == _state) return;
        _state = state;
        if (state == ESubmitState.Sending) StartTask(submitQueue());
        else if (state == ESubmitState.Empty) setQueueState(EQueueState.Dirty);
    }

    /// <summary>Posts all waiting records in one request.</summary>
    private IEnumerator<Wait> submitQueue()
    {
        ensureQueueLimit();
        if (_metricsQueue.Count == 0 || generatePayloadJson() is not { } payload) yield break;
        ZDebug.Log($"Sending metrics to Brevantis [{metricsServiceUrl}]: {payload}");
        // SendMetric may add records while the answer is awaited, so this remembers which ones the
        // payload holds. With 3 carried and 1 added since, the 1 stays for the next post.
        JsonMap[] carried = [.. _metricsQueue];
        WebRequest request = WebRequest.PostJson(metricsServiceUrl, payload).Send(Host);
        yield return request.Answer;
        if (request.Error is not null)
        {
            ZDebug.LogWarning($"Unable to sent metrics to Brevantis at this time: {request.Error}");
            _retryCountdown = retryDelay;
            setSubmitState(ESubmitState.Pending);
            ZDebug.Log($"Attempting to resend to Brevantis in {_retryCountdown} seconds");
            yield break;
        }
        ZDebug.Log($"Brevantis call succeeded. Return value was: {request.Text}");
        _metricsQueue.RemoveAll(carried.Contains);
        // Entering Empty marks the queue Dirty. Without that, the call below would return early on
        // a queue already Saved, and the posted records would stay in the file for the next run to
        // send again.
        setSubmitState(ESubmitState.Empty);
        setQueueState(EQueueState.Saved);
    }

    private string? generatePayloadJson()
    {
        if (Jsonizer is null)
        {
            ZDebug.LogError("Give Brevantis a Jsonizer before metrics are sent.");
            return null;
        }
        byte[] key = Encoding.UTF8.GetBytes(ServiceSettings.Get("metricsKey"));
        // The payload carries a keyed hash in place of the device id: HMAC-MD5 gives 16 bytes,
        // which are 24 characters in Base64.
        string deviceId = Convert.ToBase64String(HMACMD5.HashData(key, Encoding.UTF8.GetBytes(Host.Data.DeviceId)));
        return Jsonizer.jsonEncode(new JsonMap
        {
            ["meta"] = new JsonMap { ["posttime"] = Clock.UnixTime },
            ["payloads"] = _metricsQueue.ConvertAll(Complete),
        });

        // Fills a copy, so the queue and its file stay without these three fields. Being set last,
        // they win over fields of the same name in the record.
        JsonMap Complete(JsonMap record)
        {
            var complete = new JsonMap();
            foreach ((string name, object? value) in record) complete[name] = value;
            complete["ProductName"] = product;
            complete["PlatformName"] = platform;
            complete["DeviceID"] = deviceId;
            return complete;
        }
    }

    // Sampling

    /// <summary>Drops the waiting records that aren't wanted from this player, and gives the others their probability.</summary>
    private void ApplyThrottle()
    {
        float key = getPersistentSamplingKey();
        _metricsQueue.RemoveAll(record => key >= ProbabilityOf(record));
        foreach (JsonMap record in _metricsQueue) record["SamplingProb"] = ProbabilityOf(record);

        float ProbabilityOf(JsonMap record) => mQUON.GetSamplingValueFor(record.GetText("MetricsType") ?? "");
    }

    /// <summary>
    /// Looks in memory, then in the file, and only then draws a key and stores it. A key that
    /// changed between runs would move the player in and out of the sampled part.
    /// </summary>
    private float getPersistentSamplingKey()
    {
        if (!float.IsNaN(_samplingKey)) return _samplingKey;
        string path = Host.Data.PathOf(SAMPLING_KEY_FILE);
        try
        {
            if (File.Exists(path))
            {
                // The invariant culture, used for writing too, reads 0.25 alike on systems with a
                // decimal comma. A failed TryParse leaves 0 in the field, so that path has to go
                // on to the draw below.
                if (float.TryParse(File.ReadAllText(path), NumberStyles.Float, CultureInfo.InvariantCulture, out _samplingKey) && !float.IsNaN(_samplingKey))
                {
                    ZDebug.Log($"Loaded existing sampling key for Brevantis: {_samplingKey}");
                    return _samplingKey;
                }
                ZDebug.LogWarning("Unable to parse Brevantis sampling key");
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogWarning($"Unable to read sampling key for Brevantis: {exception.Message}");
        }
        // Spreads 32 random bits over 0 to 1, both ends included: 0 gives 0 and 2147483648 gives
        // about 0.5.
        _samplingKey = (float)(BitConverter.ToUInt32(RandomNumberGenerator.GetBytes(sizeof(uint))) / (double)uint.MaxValue);
        ZDebug.Log($"Generating new sampling key for Brevantis: {_samplingKey}");
        try
        {
            File.WriteAllText(path, _samplingKey.ToString(CultureInfo.InvariantCulture));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogWarning($"The next run draws another sampling key for Brevantis: {exception.Message}");
        }
        return _samplingKey;
    }
}
