/*
 * Collects an event as a JSON map: the name lies under "core" as "en", the other parameters beside
 * "core" at the top level. Subclasses call the add methods, which end in Add and Accept; Accept
 * decides whether a value is written, left out silently or noted as an error. Refusals gather in
 * one text and throw nothing, so ask getError once the record is filled and before getJsonString
 * is used.
 */
using Zonkle.Engine.Json;

namespace Tracking;

/// <summary>
/// A record of one event in the publisher's own terms, for <see cref="TavrinBridge_TrackingService"/>. It can always be
/// built: what is missing shows in <see cref="getError"/>, and such a record isn't sent.
/// </summary>
public class YeloEvent
{
    private const string CoreKey = "core";

    /// <summary>
    /// Holds the whole record. Writing to it directly passes by Accept, so a refusal wouldn't show
    /// in getError.
    /// </summary>
    protected readonly JsonMap m_eventData = [];

    /// <summary>A line for everything that was refused.</summary>
    private string _error = "";

    public YeloEvent(string? eventName)
    {
        // Without a name there is no core map yet; addCoreParameter makes one when needed, but the
        // error stays.
        if (string.IsNullOrEmpty(eventName)) _error += "Invalid event name.\n";
        else m_eventData[CoreKey] = new JsonMap { ["en"] = eventName };
    }

    public string getJsonString() => JsonText.Write(m_eventData);

    /// <summary>
    /// The error text only grows, so supplying a good value later doesn't clear an earlier refusal.
    /// </summary>
    public TavrinBridge_Error getError() =>
        _error.Length > 0 ? new TavrinBridge_Error(TavrinBridge_Error.Code.INVALID_ARGUMENT, _error) : new TavrinBridge_Error();

    public void setStatusCode(string? statusCode) => addParameterAsString("status_code", statusCode);

    /// <summary>
    /// Written at the top level, not in core. Without this call the key is absent rather than
    /// false.
    /// </summary>
    public void setCritical() => addParameterAsBool("_tavrinFlagCritical", true);

    /// <summary>Adds a value beside the event's name.</summary>
    public void addCoreParameter(string? key, object? value)
    {
        if (!Accept(key, value is null, isRequired: true)) return;
        if (m_eventData.GetMap(CoreKey) is not { } core) m_eventData[CoreKey] = core = [];
        // Setting "en" here replaces the event's name.
        core[key!] = value;
    }

    // Values that must be there

    public void addRequiredParameterAsString(string? key, string? value) => Add(key, value, string.IsNullOrEmpty(value), isRequired: true);

    /// <summary>
    /// Null and an empty array are both refused; ToJson still runs first and turns null into an
    /// empty list.
    /// </summary>
    public void addRequiredParameterAsStringArray(string? key, string[]? value) => Add(key, ToJson(value), value is not { Length: > 0 }, isRequired: true);

    public void addRequiredParameterAsStringMap(string? key, IReadOnlyDictionary<string, string?>? value) =>
        Add(key, ToJson(value), value is not { Count: > 0 }, isRequired: true);

    /// <summary>
    /// False is a value here, so only a missing key can be refused.
    /// </summary>
    public void addRequiredParameterAsBool(string? key, bool value) => Add(key, value, isEmpty: false);

    public void addRequiredParameterAsUInt(string? key, uint value) => Add(key, ToJson(value), isEmpty: false);

    public void addRequiredParameterAsJsonNode(string? key, object? value) => Add(key, value, value is null, isRequired: true);

    // Values that are left out when they are empty, unless that is allowed

    public void addParameterAsString(string? key, string? value, bool allowEmpty = false) => Add(key, value ?? "", !allowEmpty && string.IsNullOrEmpty(value));

    /// <summary>
    /// The number takes the float overload of ToJson, so 16777217 is stored as 16777216.
    /// </summary>
    public void addParameterAsLong(string? key, long value, bool allowZero = false) => Add(key, ToJson(value), !allowZero && value == 0);

    public void addParameterAsUInt(string? key, uint value, bool allowZero = false) => Add(key, ToJson(value), !allowZero && value == 0);

    public void addParameterAsFloat(string? key, float value, bool allowZero = false) => Add(key, ToJson(value), !allowZero && value == 0f);

    public void addParameterAsBool(string? key, bool value, bool allowFalse = false) => Add(key, value, !allowFalse && !value);

    public void addParameterAsStringMap(string? key, IReadOnlyDictionary<string, string?>? value, bool allowEmpty = false) =>
        Add(key, ToJson(value), !allowEmpty && value is not { Count: > 0 });

    public void addParameterAsStringArray(string? key, string[]? value, bool allowEmpty = false) =>
        Add(key, ToJson(value), !allowEmpty && value is not { Length: > 0 });

    /// <summary>
    /// With allowEmpty, null is written as an empty array.
    /// </summary>
    public void addParameterAsFloatArray(string? key, float[]? value, bool allowEmpty = false) =>
        Add(key, (value ?? []).Select(ToJson).ToList(), !allowEmpty && value is not { Length: > 0 });

    /// <summary>
    /// With allowNull, the key is written with a null value instead of being left out.
    /// </summary>
    public void addParameterAsJsonNode(string? key, object? value, bool allowNull = false) => Add(key, value, !allowNull && value is null);

    /// <summary>A time without a zone counts as local.</summary>
    public void addParameterAsTimestamp(string? key, DateTime value, bool allowZero = false) =>
        Add(key, $"{value.ToUniversalTime():yyyy-MM-ddTHH:mm:ssZ}", !allowZero && value == default);

    /// <summary>
    /// A later value replaces an earlier one under the same key, but a refused or skipped one
    /// leaves the earlier in place.
    /// </summary>
    private void Add(string? key, object? json, bool isEmpty, bool isRequired = false)
    {
        if (Accept(key, isEmpty, isRequired)) m_eventData[key!] = json;
    }

    private bool Accept(string? key, bool isEmpty, bool isRequired)
    {
        // A missing key is an error even for optional values, and hides the complaint about an
        // empty value.
        if (string.IsNullOrEmpty(key)) _error += "Null/empty key\n";
        else if (isEmpty && isRequired) _error += $"Null/empty value for key {key}\n";
        // An empty optional value gives false without an error: this is how such a value is left
        // out.
        return !string.IsNullOrEmpty(key) && !isEmpty;
    }

    /// <summary>Numbers travel as 32-bit floats: large ones lose their last digits.</summary>
    private static object? ToJson(float value) => (double)value;

    private static List<object?> ToJson(string[]? texts) => [.. texts ?? []];

    /// <summary>
    /// Copies the entries, so later changes to the caller's dictionary don't reach the record. Null
    /// texts inside it are kept.
    /// </summary>
    private static JsonMap ToJson(IReadOnlyDictionary<string, string?>? texts)
    {
        var map = new JsonMap();
        foreach ((string key, string? text) in texts ?? new Dictionary<string, string?>()) map[key] = text;
        return map;
    }
}
