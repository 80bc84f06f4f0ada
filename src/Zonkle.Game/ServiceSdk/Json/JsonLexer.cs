/*
 * Process walks the text with one cursor: it skips white space, then tries a string, a number and
 * the keywords, and at last takes a single character as punctuation. An attempt moves the cursor
 * only when it succeeds, so the next one starts at the same place. Each pass uses up at least one
 * character, which ends the loop. Malformed text raises no exception here but yields unknown
 * tokens, and the end of the text simply ends the sequence.
 */
using System.Globalization;
using System.Text;

namespace Zonkle.Game.ServiceSdk.Json;

/// <summary>Cuts a text into tokens, each only when it is asked for. What begins no token comes as an unknown one.</summary>
public sealed class JsonLexer
{
    /// <summary>
    /// Boxed once, so that tokens for true and false need no new box each time.
    /// </summary>
    private static readonly object TrueValue = true;
    private static readonly object FalseValue = false;

    private readonly string mCurrentString;
    private readonly StringBuilder mStringBuilder = new();
    /// <summary>
    /// Index of the first character not yet in a token. The TryMunch methods read it unchecked and
    /// rely on Process having tested it against the length.
    /// </summary>
    private int mCurrentStringOffset;

    private JsonLexer(string text) => mCurrentString = text;

    public static IEnumerable<JsonToken> ProcessString(string text)
    {
        // This method is no iterator itself, so null fails at the call and not at the first
        // enumeration.
        ArgumentNullException.ThrowIfNull(text);
        return new Tokens(text);
    }

    private IEnumerator<JsonToken> Process()
    {
        while (true)
        {
            MunchWhitespaces();
            if (mCurrentStringOffset >= mCurrentString.Length) yield break;
            // An unclosed string falls through to Punctuation: a quote followed by ab gives three
            // unknown tokens, one for each character.
            if (TryMunchString() is { } text) yield return new JsonToken(TokenType.String, text);
            else if (TryMunchNumber() is { } number) yield return new JsonToken(TokenType.Number, number);
            else if (TryMunchKeyword("true")) yield return new JsonToken(TokenType.Bool, TrueValue);
            else if (TryMunchKeyword("false")) yield return new JsonToken(TokenType.Bool, FalseValue);
            else if (TryMunchKeyword("null")) yield return new JsonToken(TokenType.Null);
            else yield return Punctuation(mCurrentString[mCurrentStringOffset++]);
        }
    }

    private void MunchWhitespaces()
    {
        while (mCurrentStringOffset < mCurrentString.Length && mCurrentString[mCurrentStringOffset] is ' ' or '\t' or '\r' or '\n') mCurrentStringOffset++;
    }

    /// <summary>The text at the cursor, which then stands behind it; null, with the cursor unmoved, when none is whole.</summary>
    private string? TryMunchString()
    {
        if (mCurrentString[mCurrentStringOffset] != '"') return null;
        mStringBuilder.Clear();
        for (int i = mCurrentStringOffset + 1; i < mCurrentString.Length; i++)
        {
            char letter = mCurrentString[i];
            if (letter == '"')
            {
                mCurrentStringOffset = i + 1;
                return mStringBuilder.ToString();
            }
            if (letter == '\\')
            {
                if (++i == mCurrentString.Length) return null;
                if (mCurrentString[i] == 'u')
                {
                    if (i + 4 >= mCurrentString.Length) return null;
                    if (!ushort.TryParse(mCurrentString.AsSpan(i + 1, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out ushort code)) return null;
                    letter = (char)code;
                    i += 4;
                }
                else
                {
                    // Taking the escaped letter here keeps an escaped quote from ending the
                    // string. A letter without a meaning of its own, such as a slash, stands for
                    // itself.
                    letter = Unescaped(mCurrentString[i]);
                }
            }
            mStringBuilder.Append(letter);
        }
        return null;
    }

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
        if (mCurrentString[mCurrentStringOffset] is not ('-' or (>= '0' and <= '9'))) return null;
        int end = mCurrentStringOffset + 1;
        while (end < mCurrentString.Length && mCurrentString[end] is '.' or (>= '0' and <= '9')) end++;
        ReadOnlySpan<char> run = mCurrentString.AsSpan(mCurrentStringOffset..end);
        // The run is judged as a whole, and a second point or a value beyond decimal's range
        // refuses it. So 1.2.3 yields an unknown 1, an unknown point and then the number 2.3.
        if (!decimal.TryParse(run, NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out decimal number)) return null;
        mCurrentStringOffset = end;
        return number;
    }

    private bool TryMunchKeyword(string keyword)
    {
        // Too short a rest compares as unequal. What follows the keyword is not looked at: trueish
        // gives a Bool and three unknown tokens.
        if (string.CompareOrdinal(mCurrentString, mCurrentStringOffset, keyword, 0, keyword.Length) != 0) return false;
        mCurrentStringOffset += keyword.Length;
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
