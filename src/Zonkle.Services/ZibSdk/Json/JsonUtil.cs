/*
 * Writes an object as JSON by choosing on its runtime type which JsonStringer calls to make.
 * ToJson starts a new stringer, while the other methods append to the caller's and return it.
 * Everything meets in KeyValue, and lists and maps come back to it for each element, so a value
 * may nest but must not contain itself. The order of its cases matters, since a type can fit
 * several.
 */
using System.Collections;
using System.Globalization;

namespace Zonkle.Services.ZibSdk.Json;

/// <summary>Writes any value that the service libraries are given, by what it is.</summary>
public static class JsonUtil
{
    public static string ToJson(object? val) => Value(new JsonStringer(), val).ToString();

    public static JsonStringer Value(JsonStringer json, object? val) => KeyValue(json, null, val);

    /// <summary>Writes nothing for null.</summary>
    public static JsonStringer OptionalKeyValue(JsonStringer json, string? key, object? val) => val is null ? json : KeyValue(json, key, val);

    /// <summary>Writes a value under a key, by the first of these types that fits.</summary>
    public static JsonStringer KeyValue(JsonStringer json, string? key, object? val)
    {
        switch (val)
        {
            case null: return json.KeyNull(key);
            case string text: return json.KeyValue(key, text);
            case bool flag: return json.KeyValue(key, flag);
            // Kept apart from the other integers, because Convert.ToInt64 overflows above
            // long.MaxValue.
            case ulong number: return json.KeyValue(key, number);
            // A float is widened first and shows its binary value: 0.1f is written as
            // 0.100000001490116.
            case float or double: return json.KeyValue(key, Convert.ToDouble(val, CultureInfo.InvariantCulture));
            case char letter: return json.KeyValue(key, letter.ToString());
            case decimal number: return json.KeyValue(key, number);
            case Enum member: return json.KeyValue(key, member.ToString());
            case sbyte or byte or short or ushort or int or uint or long: return json.KeyValue(key, Convert.ToInt64(val, CultureInfo.InvariantCulture));
            // Without this case they would reach IFormattable below and be written as text.
            case nint or nuint: throw new ArgumentException($"Unsupported primitive value type {val.GetType().FullName}", nameof(val));
            // The item receives the key and must write it, whereas for the next interface the key
            // is written here.
            case ISerializableJson item:
                item.Write(json, key);
                return json;
            case ISerializableJsonObject item:
                json.KeyObject(key);
                item.WriteObject(json);
                return json.EndObject();
            case Exception exception: return DoKeyValue(json, key, exception);
            // Must stand before the IEnumerable case, which would refuse it. Arrays fit here too,
            // so a byte array becomes an array of numbers.
            case IList list: return DoKeyValue(json, key, list);
            case IDictionary map: return DoKeyValue(json, key, map);
            // Sequences that are neither list nor map, such as a HashSet or a lazy query, are
            // refused.
            case IEnumerable: throw new ArgumentException($"Unsupported enumarable value type {val.GetType().FullName}", nameof(val));
            // Dates and Guids, for example, become quoted text.
            case IFormattable item: return json.KeyValue(key, item.ToString(null, CultureInfo.InvariantCulture));
            default: return json.KeyValue(key, val.ToString());
        }
    }

    private static JsonStringer DoKeyValue(JsonStringer json, string? key, Exception val)
    {
        json.KeyObject(key).KeyValue("t", val.GetType().Name);
        OptionalKeyValue(json, "m", val.Message);
        // An exception that was never thrown has no stack trace, and st is then left out.
        return OptionalKeyValue(json, "st", val.StackTrace).EndObject();
    }

    private static JsonStringer DoKeyValue(JsonStringer json, string? key, IList val)
    {
        json.KeyArray(key);
        foreach (object? element in val) Value(json, element);
        return json.EndArray();
    }

    private static JsonStringer DoKeyValue(JsonStringer json, string? key, IDictionary val)
    {
        json.KeyObject(key);
        // A key that is no string fails the cast with an InvalidCastException. A null value is
        // written as null, not left out.
        foreach (DictionaryEntry entry in val) KeyValue(json, (string)entry.Key, entry.Value);
        return json.EndObject();
    }
}
