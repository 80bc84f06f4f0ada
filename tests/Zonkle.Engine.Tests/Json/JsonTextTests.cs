/*
 * Checks the JSON reader and writer against each other and against fixed texts. Parse yields plain
 * .NET values, maps and lists, Write turns them back into text, and ValueText gives the display
 * text of a single value.
 */
using Zonkle.Engine.Json;

namespace Zonkle.Engine.Tests.Json;

public sealed class JsonTextTests
{
    [Fact]
    public void Values_keep_their_types_and_maps_their_order()
    {
        // The first number is 2^53 + 1, which no double can hold, so it comes through only if
        // whole numbers are read as long.
        const string text = """{"z":9007199254740993,"a":1.5,"m":[true,null,"x",{}],"e":-0.25,"b":{"y":1,"x":2}}""";
        var map = (JsonMap)JsonText.Parse(text)!;

        Assert.Equal(["z", "a", "m", "e", "b"], map.Keys);
        Assert.Equal(9007199254740993L, map["z"]);
        Assert.Equal(1.5, map["a"]);
        Assert.Null(map.GetList("m")![1]);
        Assert.Equal(text, JsonText.Write(map));
    }

    [Fact]
    public void Output_is_plain_ascii_and_reads_back_unchanged()
    {
        const string odd = "\"\\/\b\f\n\r\t\u0001\u007f é \u2028 \ud83d\udc1f";
        string text = JsonText.Write(odd);
        // The slash stays bare, while DEL is escaped although it is ASCII. The fish lies beyond 16
        // bits and becomes two escapes, one for each surrogate.
        Assert.Equal("\"\\\"\\\\/\\b\\f\\n\\r\\t\\u0001\\u007f \\u00e9 \\u2028 \\ud83d\\udc1f\"", text);
        Assert.Equal(odd, JsonText.Parse(text));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{")]
    [InlineData("{\"a\" 1}")]
    [InlineData("{\"a\":1,}")]
    [InlineData("[1 2]")]
    [InlineData("\"open")]
    [InlineData("\"\\u12g4\"")]
    [InlineData("nul")]
    [InlineData("1e999")]
    [InlineData("{} x")]
    public void What_is_no_json_is_refused(string text) => Assert.Throws<FormatException>(() => JsonText.Parse(text));

    /// <summary>
    /// A stack overflow cannot be caught in .NET and would end the whole test run, so the parser
    /// has to give up at some depth with an ordinary exception.
    /// </summary>
    [Fact]
    public void Endless_nesting_is_refused_and_does_not_end_the_program() =>
        Assert.Throws<FormatException>(() => JsonText.Parse(new string('[', 1_000_000)));

    /// <summary>
    /// Fractions are cut to 15 significant digits, and a fraction of zero disappears. JSON null has
    /// no text at all, which differs from an empty one.
    /// </summary>
    [Theory]
    [InlineData("5.0", "5")]
    [InlineData("0.1", "0.1")]
    [InlineData("3.14159265358979323", "3.14159265358979")]
    [InlineData("12", "12")]
    [InlineData("true", "True")]
    [InlineData("\"as it is \"", "as it is ")]
    [InlineData("null", null)]
    public void Every_value_has_one_text(string json, string? text) => Assert.Equal(text, JsonText.ValueText(JsonText.Parse(json)));
}
