using System.Collections;
using Zonkle.Engine.Json;

namespace Zonkle.Services.SdkBridge;

/// <summary>JSON and times, as the platform's library has them.</summary>
public static partial class MarshalUtility
{
    /// <summary>Objects become dictionaries, arrays lists, and everything else its text.</summary>
    public static object? ConvertJsonToObject(object? json) => json switch
    {
        JsonMap map => ConvertJsonToDictionary(map),
        List<object?> list => ConvertJsonToList(list),
        _ => JsonText.ValueText(json),
    };

    public static List<object?> ConvertJsonToList(List<object?>? json) => json?.ConvertAll(ConvertJsonToObject) ?? [];

    public static Dictionary<string, object?> ConvertJsonToDictionary(JsonMap? json) =>
        json?.ToDictionary(member => member.Key, member => ConvertJsonToObject(member.Value)) ?? [];

    /// <summary>The dictionary of a JSON text; an empty one when the text is no JSON.</summary>
    /// <exception cref="InvalidCastException">It is JSON, but no object.</exception>
    public static Dictionary<string, object?> ConvertTextToDictionary(string? text)
    {
        object? json = null;
        try
        {
            if (!string.IsNullOrWhiteSpace(text)) json = JsonText.Parse(text);
        }
        catch (FormatException)
        {
            // Such a text counts as an empty object.
        }
        return ConvertJsonToDictionary((JsonMap?)json);
    }

    /// <exception cref="ArgumentException">The value, or one within it, has no form in JSON.</exception>
    public static object? ConvertObjectToJson(object? item) => item switch
    {
        null or string or bool or int or float or double => item,
        IDictionary<string, object?> dictionary => ConvertDictionaryToJson(dictionary),
        IDictionary { Keys: ICollection<string> keys } dictionary => ConvertDictionaryToJson(keys.ToDictionary(static key => key, key => dictionary[key])),
        IList list => ConvertListToJson(list),
        _ => throw new ArgumentException($"Unknown value in dictionary: {item}"),
    };

    public static List<object?> ConvertListToJson(IList? list) => [.. (list ?? Array.Empty<object>()).Cast<object?>().Select(ConvertObjectToJson)];

    public static JsonMap ConvertDictionaryToJson(IDictionary<string, object?>? dictionary)
    {
        var json = new JsonMap();
        foreach ((string key, object? value) in dictionary ?? new Dictionary<string, object?>()) json[key] = ConvertObjectToJson(value);
        return json;
    }

    /// <summary>Seconds since 1970 as local time.</summary>
    public static DateTime UnixTimeStampToDateTime(double unixTimeStamp) =>
        DateTime.UnixEpoch.AddMilliseconds(Math.Round(unixTimeStamp * 1000.0)).ToLocalTime();

    /// <summary>Whole seconds since 1970; a time without a zone counts as local.</summary>
    public static double DateTimeToUnixTimeStamp(DateTime dateTime) => Math.Floor((dateTime.ToUniversalTime() - DateTime.UnixEpoch).TotalSeconds);
}
