/*
 * Turns one JSON text into maps, lists, texts, numbers, flags and null by recursive descent.
 * ParseAll reads a single value, which ParseValue picks by its first character; maps and lists
 * call ParseValue again for what they hold. The methods share _position, which each leaves just
 * behind what it has read, and _depth, which counts the open maps and lists. A mismatch ends the
 * whole reading with the FormatException that Wrong builds.
 */
using System.Globalization;
using System.Text;

namespace Zonkle.Engine.Json;

/// <summary>A recursive-descent reader over one text.</summary>
internal ref struct JsonParser(string text)
{
    /// <summary>Deeper nesting than any file of ours is refused: it would end the program by a stack overflow.</summary>
    private const int DeepestNesting = 200;

    private int _position;
    private int _depth;

    /// <summary>
    /// Only white space may follow the value, so "1 2" is refused at the 2.
    /// </summary>
    public object? ParseAll()
    {
        object? value = ParseValue();
        SkipSpace();
        return _position == text.Length ? value : throw Wrong("the end of the text");
    }

    private object? ParseValue()
    {
        SkipSpace();
        switch (Next())
        {
            case '{': return ParseMap();
            case '[': return ParseList();
            case '"': return ParseString();
            case 't': return Take("true", true);
            case 'f': return Take("false", false);
            case 'n': return Take("null", null);
            default: return ParseNumber();
        }
    }

    private JsonMap ParseMap()
    {
        var map = new JsonMap();
        Enter();
        SkipSpace();
        if (!TryTake('}'))
        {
            do
            {
                SkipSpace();
                if (Next() != '"') throw Wrong("a key in quotes");
                string key = ParseString();
                SkipSpace();
                if (!TryTake(':')) throw Wrong("a colon");
                // A repeated key takes the later value but keeps its first place:
                // {"a":1,"b":2,"a":3} gives a = 3, then b = 2.
                map[key] = ParseValue();
                SkipSpace();
            }
            while (TryTake(','));
            if (!TryTake('}')) throw Wrong("a comma or a closing brace");
        }
        _depth--;
        return map;
    }

    private List<object?> ParseList()
    {
        var list = new List<object?>();
        Enter();
        SkipSpace();
        if (!TryTake(']'))
        {
            do
            {
                // After a comma a value must follow, so "[1,]" fails here: ParseNumber finds no
                // digits at the bracket.
                list.Add(ParseValue());
                SkipSpace();
            }
            while (TryTake(','));
            if (!TryTake(']')) throw Wrong("a comma or a closing bracket");
        }
        _depth--;
        return list;
    }

    private string ParseString()
    {
        // Steps over the opening quote. A text without escapes is then cut out in one piece;
        // otherwise the part already scanned starts the builder.
        int start = ++_position;
        while (Next() is not ('"' or '\\' or '\0')) _position++;
        if (TryTake('"')) return text[start..(_position - 1)];

        var value = new StringBuilder(text, start, _position - start, 256);
        while (!TryTake('"'))
        {
            // The end is judged by position, because Next gives '\0' both there and for a real NUL
            // in the text.
            if (_position >= text.Length) throw Wrong("a closing quote");
            char letter = text[_position++];
            value.Append(letter == '\\' ? ParseEscape() : letter);
        }
        return value.ToString();
    }

    private char ParseEscape()
    {
        char letter = Next();
        _position++;
        switch (letter)
        {
            case '"' or '\\' or '/': return letter;
            case 'b': return '\b';
            case 'f': return '\f';
            case 'n': return '\n';
            case 'r': return '\r';
            case 't': return '\t';
            case 'u' when _position + 4 <= text.Length
                && ushort.TryParse(text.AsSpan(_position, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out ushort code):
                _position += 4;
                return (char)code;
            default: throw Wrong("an escape");
        }
    }

    /// <summary>
    /// Takes the whole run of number characters and lets the parsers judge it: "12" becomes a long,
    /// "1e3" and whole numbers too big for a long become doubles. An empty run or an infinite
    /// result such as 1e999 is refused, with _position set back so that the message names the
    /// start.
    /// </summary>
    private object ParseNumber()
    {
        int start = _position;
        while (Next() is >= '0' and <= '9' or '-' or '+' or '.' or 'e' or 'E') _position++;
        ReadOnlySpan<char> number = text.AsSpan(start, _position - start);
        if (long.TryParse(number, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long whole)) return whole;
        if (double.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out double real) && double.IsFinite(real)) return real;
        _position = start;
        throw Wrong("a value");
    }

    private object? Take(string word, object? value)
    {
        if (string.CompareOrdinal(text, _position, word, 0, word.Length) != 0) throw Wrong("a value");
        _position += word.Length;
        return value;
    }

    /// <summary>
    /// Steps over the opening bracket; level 200 still passes, level 201 throws. The caller lowers
    /// _depth after its closing bracket.
    /// </summary>
    private void Enter()
    {
        _position++;
        if (++_depth > DeepestNesting) throw Wrong("less nesting");
    }

    private bool TryTake(char wanted)
    {
        if (Next() != wanted) return false;
        _position++;
        return true;
    }

    private readonly char Next() => _position < text.Length ? text[_position] : '\0';

    private void SkipSpace()
    {
        while (Next() is ' ' or '\n' or '\r' or '\t') _position++;
    }

    private readonly FormatException Wrong(string wanted) => new($"Expected {wanted} at character {_position} of the JSON text.");
}
