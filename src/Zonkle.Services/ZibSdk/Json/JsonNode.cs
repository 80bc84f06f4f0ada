using System.Globalization;

namespace Zonkle.Services.ZibSdk.Json;

/// <summary>One value of a document, which is a flat list of them: a container stands directly before what it holds.</summary>
/// <param name="Value">A text, a decimal, a boolean, or one of the three markers.</param>
/// <param name="Key">The member's name; null for an element of an array and for the root.</param>
/// <param name="Size">The number of nodes from this one to the last one below it.</param>
public readonly record struct JsonNode(object Value, string? Key, int Size)
{
    private static readonly object ObjectValue = new();
    private static readonly object ArrayValue = new();
    private static readonly object NullValue = new();

    public bool IsObject => Value == ObjectValue;

    public bool IsArray => Value == ArrayValue;

    public bool IsNull => Value == NullValue;

    public bool IsBoolean => Value is bool;

    public bool IsString => Value is string;

    public bool IsNumber => Value is decimal;

    /// <summary>0 for what is no number. A number inside a text is read the same in every culture.</summary>
    public decimal AsDecimal => Value switch
    {
        decimal number => number,
        bool flag => flag ? 1.0m : 0.0m,
        string text => decimal.TryParse(text, NumberStyles.Number, CultureInfo.InvariantCulture, out decimal number) ? number : 0,
        _ => 0.0m,
    };

    public string? AsString => Value switch
    {
        string text => text,
        decimal number => number.ToString(CultureInfo.InvariantCulture),
        bool flag => flag ? "true" : "false",
        _ => null,
    };

    /// <summary>True for what is there and neither empty nor 0.</summary>
    public bool AsBoolean => Value switch
    {
        bool flag => flag,
        decimal number => number != 0,
        string text => text.Length > 0,
        _ => Size > 1,
    };

    public static JsonNode Create(object? value, string? key) => new(value ?? NullValue, key, 1);

    public static JsonNode Object(int size, string? key) => new(ObjectValue, key, size);

    public static JsonNode Array(int size, string? key) => new(ArrayValue, key, size);
}
