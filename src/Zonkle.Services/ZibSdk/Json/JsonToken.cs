namespace Zonkle.Services.ZibSdk.Json;

public enum TokenType
{
    String = 0,
    Number = 1,
    Bool = 2,
    Null = 3,
    Comma = 4,
    OpeningCurlyBracket = 5,
    ClosingCurlyBracket = 6,
    OpeningSquareBracket = 7,
    ClosingSquareBracket = 8,
    Colon = 9,

    /// <summary>A letter that begins no token.</summary>
    Unknown = 10,

    Eof = 11,
}

/// <param name="Value">The decoded text, the decimal, the boolean, or the unknown letter as a text.</param>
public readonly record struct JsonToken(TokenType Type, object? Value = null);
