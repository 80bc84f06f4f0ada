/*
 * Turns JSON text into tokens that are cut one at a time as the consumer pulls them. ProcessString
 * hands out a sequence whose enumerators each own a new lexer, so the cursor and the string buffer
 * belong to a single pass. Process skips white space and then lets the string, number and keyword
 * readers try in turn; each moves the cursor only when it succeeds. Whatever they decline is
 * consumed as one character by Punctuation, so malformed text gives Unknown tokens rather than
 * exceptions.
 */
using System.Globalization;
using System.Text;

namespace Zonkle.Services.ZibSdk.Json;

/// <summary>Cuts a text into tokens, each only when it is asked for. What begins no token comes as an unknown one.</summary>
public sealed class JsonLexer
{
    /// <summary>
    /// Boxed once, so that the tokens share these objects instead of boxing a boolean each time.
    /// </summary>
    private static readonly object TrueValue = true;
    private static readonly object FalseValue = false;

    private readonly string _currentString;
    private readonly StringBuilder _stringBuilder = new();
    private int _currentStringOffset;

    private JsonLexer(string text) => _currentString = text;

    /// <summary>
    /// Not an iterator itself, so a null text throws at this call and not at the first MoveNext.
    /// </summary>
    public static IEnumerable<JsonToken> ProcessString(string text)
    {
        ArgumentNullException.ThrowIfNull(text);
        return new Tokens(text);
    }

    private IEnumerator<JsonToken> Process()
    {
        while (true)
        {
            MunchWhitespaces();
            // The readers below look at the character under the cursor without a bounds check of
            // their own and rely on this test.
            if (_currentStringOffset >= _currentString.Length) yield break;
            if (TryMunchString() is { } text) yield return new JsonToken(TokenType.String, text);
            else if (TryMunchNumber() is { } number) yield return new JsonToken(TokenType.Number, number);
            else if (TryMunchKeyword("true")) yield return new JsonToken(TokenType.Bool, TrueValue);
            else if (TryMunchKeyword("false")) yield return new JsonToken(TokenType.Bool, FalseValue);
            else if (TryMunchKeyword("null")) yield return new JsonToken(TokenType.Null);
            else yield return Punctuation(_currentString[_currentStringOffset++]);
        }
    }

    private void MunchWhitespaces()
    {
        while (_currentStringOffset < _currentString.Length && _currentString[_currentStringOffset] is ' ' or '\t' or '\r' or '\n') _currentStringOffset++;
    }

    /// <summary>The text at the cursor, which then stands behind it; null, with the cursor unmoved, when none is whole.</summary>
    private string? TryMunchString()
    {
        if (_currentString[_currentStringOffset] != '"') return null;
        _stringBuilder.Clear();
        for (int i = _currentStringOffset + 1; i < _currentString.Length; i++)
        {
            char letter = _currentString[i];
            if (letter == '"')
            {
                _currentStringOffset = i + 1;
                return _stringBuilder.ToString();
            }
            if (letter == '\\')
            {
                // A backslash at the very end escapes nothing, so the string is not whole.
                if (++i == _currentString.Length) return null;
                if (_currentString[i] == 'u')
                {
                    if (i + 4 >= _currentString.Length) return null;
                    if (!ushort.TryParse(_currentString.AsSpan(i + 1, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out ushort code)) return null;
                    letter = (char)code;
                    i += 4;
                }
                else
                {
                    letter = Unescaped(_currentString[i]);
                }
            }
            _stringBuilder.Append(letter);
        }
        // No closing quote was found. The cursor still stands on the opening one, which then goes
        // out as an Unknown token.
        return null;
    }

    /// <summary>
    /// A quote, a backslash and a slash stand for themselves, and so does a letter without a case
    /// here: \q gives q.
    /// </summary>
    private static char Unescaped(char letter) => letter switch
    {
        'b' => '\b',
        'f' => '\f',
        'n' => '\n',
        'r' => '\r',
        't' => '\t',
        _ => letter,
    };

    /// <summary>Digits with a point among them: there are no exponents.</summary>
    private decimal? TryMunchNumber()
    {
        if (_currentString[_currentStringOffset] is not ('-' or (>= '0' and <= '9'))) return null;
        int end = _currentStringOffset + 1;
        while (end < _currentString.Length && _currentString[end] is '.' or (>= '0' and <= '9')) end++;
        ReadOnlySpan<char> run = _currentString.AsSpan(_currentStringOffset..end);
        // The run was gathered by its characters alone, and this parse judges it. 1.2.3, a lone
        // minus or a number too large for a decimal fails, and its first character becomes an
        // Unknown token. 1e5 gives the number 1 and then an Unknown e.
        if (!decimal.TryParse(run, NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out decimal number)) return null;
        _currentStringOffset = end;
        return number;
    }

    private bool TryMunchKeyword(string keyword)
    {
        // The comparison stops at the end of the text, so a cut-off tru is merely unequal and no
        // range error. What follows the word is not looked at: trueX gives a Bool and then an
        // Unknown X.
        if (string.CompareOrdinal(_currentString, _currentStringOffset, keyword, 0, keyword.Length) != 0) return false;
        _currentStringOffset += keyword.Length;
        return true;
    }

    private static JsonToken Punctuation(char letter) => letter switch
    {
        ',' => new(TokenType.Comma),
        ':' => new(TokenType.Colon),
        '{' => new(TokenType.OpeningCurlyBracket),
        '}' => new(TokenType.ClosingCurlyBracket),
        '[' => new(TokenType.OpeningSquareBracket),
        ']' => new(TokenType.ClosingSquareBracket),
        _ => new(TokenType.Unknown, letter.ToString()),
    };

    /// <summary>Every enumeration cuts the text anew.</summary>
    private sealed class Tokens(string text) : IEnumerable<JsonToken>
    {
        public IEnumerator<JsonToken> GetEnumerator() => new JsonLexer(text).Process();

        System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
