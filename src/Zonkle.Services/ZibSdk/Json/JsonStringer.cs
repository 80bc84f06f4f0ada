/*
 * Appends JSON to one string builder through calls that return the same instance and can be
 * chained. Scalars and opening brackets pass through PreCommon, which writes the comma and the key
 * due before an item. The single flag _hasElements serves any nesting: opening a container clears
 * it, while a scalar or a closing bracket sets it. Object(), KeyValue("a", 1), KeyArray("b"),
 * Value(2), EndArray() and EndObject() give {"a":1,"b":[2]}.
 */
using System.Globalization;
using System.Text;

namespace Zonkle.Services.ZibSdk.Json;

/// <summary>
/// Builds compact JSON piece by piece, the same in every culture. It keeps no account of open containers: whoever
/// writes closes what he opened, and gives keys inside objects only.
/// </summary>
public class JsonStringer
{
    private readonly StringBuilder _sb = new();

    /// <summary>The next item needs a comma before it.</summary>
    private bool _hasElements;

    public JsonStringer Object() => KeyObject(null);

    public JsonStringer KeyObject(string? key) => DoBeginScope('{', key);

    public JsonStringer EndObject() => DoEndScope('}');

    public JsonStringer Array() => KeyArray(null);

    public JsonStringer KeyArray(string? key) => DoBeginScope('[', key);

    public JsonStringer EndArray() => DoEndScope(']');

    public JsonStringer Null() => KeyNull(null);

    public JsonStringer KeyNull(string? key) => Scalar(key, "null");

    public JsonStringer Value(bool val) => KeyValue(null, val);

    public JsonStringer Value(long val) => KeyValue(null, val);

    public JsonStringer Value(ulong val) => KeyValue(null, val);

    public JsonStringer Value(double val) => KeyValue(null, val);

    public JsonStringer Value(decimal val) => KeyValue(null, val);

    public JsonStringer Value(string? val) => KeyValue(null, val);

    public JsonStringer KeyValue(string? key, bool val) => Scalar(key, val ? "true" : "false");

    public JsonStringer KeyValue(string? key, long val) => Scalar(key, val.ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// Separate from the long overload, which cannot hold values above long.MaxValue.
    /// </summary>
    public JsonStringer KeyValue(string? key, ulong val) => Scalar(key, val.ToString(CultureInfo.InvariantCulture));

    /// <exception cref="ArgumentOutOfRangeException">JSON has no form for infinities and for what is no number.</exception>
    public JsonStringer KeyValue(string? key, double val)
    {
        PreCommon(key, true);
        // Finite numbers are written with at most 15 significant digits, so 0.1 + 0.2 comes out as
        // 0.3, and from 1E+15 on with an exponent.
        if (!double.IsFinite(val)) throw new ArgumentOutOfRangeException(nameof(val));
        // Minus zero is zero.
        _sb.Append((val == 0 ? 0 : val).ToString("G15", CultureInfo.InvariantCulture));
        return this;
    }

    /// <summary>
    /// A decimal keeps its scale, so 1.50m is written as 1.50.
    /// </summary>
    public JsonStringer KeyValue(string? key, decimal val) => Scalar(key, val.ToString(CultureInfo.InvariantCulture));

    public JsonStringer KeyValue(string? key, string? val)
    {
        // A null text becomes the bare word null, an empty one a pair of quotes.
        if (val is null) return KeyNull(key);
        PreCommon(key, true);
        DoAppendString(val);
        return this;
    }

    public override string ToString() => _sb.ToString();

    private JsonStringer Scalar(string? key, string text)
    {
        PreCommon(key, true);
        _sb.Append(text);
        return this;
    }

    private JsonStringer DoBeginScope(char opening, string? key)
    {
        // False, because the first item inside the new container takes no comma.
        PreCommon(key, false);
        _sb.Append(opening);
        return this;
    }

    private JsonStringer DoEndScope(char closing)
    {
        _sb.Append(closing);
        // The closed container is itself an item of its parent, so a sibling after it needs a
        // comma even if it was empty.
        _hasElements = true;
        return this;
    }

    private void PreCommon(string? key, bool newHasElements)
    {
        if (_hasElements) _sb.Append(',');
        // Only null means no key; an empty key is still written, as a pair of quotes and a colon.
        if (key is not null)
        {
            DoAppendString(key);
            _sb.Append(':');
        }
        _hasElements = newHasElements;
    }

    private void DoAppendString(string val)
    {
        _sb.Append('"');
        // Everything before this index is already in the builder. Stretches that need no escape
        // are copied in one piece: for a"b the quote at index 1 first flushes the a, then adds its
        // escape and sets this to 2, and the b follows after the loop.
        int written = 0;
        for (int i = 0; i < val.Length; i++)
        {
            char letter = val[i];
            if (letter >= ' ' && letter is not ('"' or '\\')) continue;
            _sb.Append(val, written, i - written).Append(Escaped(letter));
            written = i + 1;
        }
        _sb.Append(val, written, val.Length - written).Append('"');
    }

    private static string Escaped(char letter) => letter switch
    {
        '"' => "\\\"",
        '\\' => @"\\",
        '\b' => "\\b",
        '\f' => "\\f",
        '\n' => "\\n",
        '\r' => "\\r",
        '\t' => "\\t",
        _ => string.Create(CultureInfo.InvariantCulture, $"\\u{(int)letter:x4}"),
    };
}
