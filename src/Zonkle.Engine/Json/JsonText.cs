using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;

namespace Zonkle.Engine.Json;

/// <summary>Reads and writes compact JSON. What it writes is plain ASCII.</summary>
public static class JsonText
{
    /// <summary>The value of a JSON text.</summary>
    /// <exception cref="FormatException">The text is no JSON; the message names the place.</exception>
    public static object? Parse(string text) => new JsonParser(text).ParseAll();

    /// <summary>The map of a JSON text, or false when the text is no JSON or holds something else.</summary>
    public static bool TryParseMap(string? text, [NotNullWhen(true)] out JsonMap? map)
    {
        map = null;
        if (string.IsNullOrWhiteSpace(text)) return false;
        try
        {
            map = Parse(text) as JsonMap;
        }
        catch (FormatException)
        {
            return false;
        }
        return map is not null;
    }

    /// <summary>JSON without white space: dictionaries become objects in their order, other collections arrays.</summary>
    public static string Write(object? value)
    {
        var text = new StringBuilder(256);
        Write(value, text);
        return text.ToString();
    }

    /// <summary>
    /// The one way from a typed value to text: "True" and "False", numbers with up to 15 digits and no empty
    /// fraction (5.0 gives "5"), null for null, and JSON for maps and lists.
    /// </summary>
    public static string? ValueText(object? value) => value switch
    {
        null => null,
        string text => text,
        bool flag => flag ? "True" : "False",
        double number => number.ToString("G15", CultureInfo.InvariantCulture),
        IEnumerable => Write(value),
        IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
        _ => value.ToString(),
    };

    private static void Write(object? value, StringBuilder text)
    {
        switch (value)
        {
            case null or double.NaN or float.NaN:
            case double and (double.PositiveInfinity or double.NegativeInfinity):
            case float and (float.PositiveInfinity or float.NegativeInfinity):
                text.Append("null");
                break;
            case string or char or Enum:
                WriteString(value.ToString()!, text);
                break;
            case bool flag:
                text.Append(flag ? "true" : "false");
                break;
            case IDictionary map:
                WriteMap(map, text);
                break;
            case IEnumerable list:
                WriteList(list, text);
                break;
            case IFormattable number:
                text.Append(number.ToString(null, CultureInfo.InvariantCulture));
                break;
            default:
                throw new ArgumentException($"JSON has no form for {value.GetType().Name}: turn it into a map first.");
        }
    }

    private static void WriteMap(IDictionary map, StringBuilder text)
    {
        text.Append('{');
        bool first = true;
        foreach (DictionaryEntry entry in map)
        {
            if (!first) text.Append(',');
            first = false;
            WriteString((string)entry.Key, text);
            text.Append(':');
            Write(entry.Value, text);
        }
        text.Append('}');
    }

    private static void WriteList(IEnumerable list, StringBuilder text)
    {
        text.Append('[');
        bool first = true;
        foreach (object? item in list)
        {
            if (!first) text.Append(',');
            first = false;
            Write(item, text);
        }
        text.Append(']');
    }

    private static void WriteString(string value, StringBuilder text)
    {
        text.Append('"');
        foreach (char letter in value)
        {
            switch (letter)
            {
                case '"': text.Append("\\\""); break;
                case '\\': text.Append(@"\\"); break;
                case '\b': text.Append("\\b"); break;
                case '\f': text.Append("\\f"); break;
                case '\n': text.Append("\\n"); break;
                case '\r': text.Append("\\r"); break;
                case '\t': text.Append("\\t"); break;
                case >= ' ' and <= '~': text.Append(letter); break;
                default: text.Append("\\u").Append(((int)letter).ToString("x4", CultureInfo.InvariantCulture)); break;
            }
        }
        text.Append('"');
    }
}
