/*
 * Pins down the exact text that JsonUtil and JsonStringer write, and what AJson makes of text it
 * reads. A faulty document fails as a whole with an ArgumentException, whereas looking up
 * something absent in a parsed one gives a JsonResult without a value, so lookups can be chained.
 * The conversions of JsonResult are lenient between kinds but throw on overflow.
 */
using Zonkle.Services.ZibSdk.Json;

namespace Zonkle.Services.Tests.ZibSdk;

/// <summary>The JSON that the service libraries receive and answer.</summary>
public class SdkJsonTests
{
    /// <summary>
    /// Floating-point numbers are written with up to 15 digits: 0.1f, widened to double, shows its
    /// error as 0.100000001490116, while 0.1 stays short. A decimal keeps its trailing zero.
    /// Control characters, quotes and backslashes are escaped; the slash, é and U+2028 go out as
    /// they are.
    /// </summary>
    public static TheoryData<object?, string> Written => new()
    {
        { null, "null" },
        { "", "\"\"" },
        { 5, "5" },
        { ulong.MaxValue, "18446744073709551615" },
        { 0.1f, "0.100000001490116" },
        { 0.1, "0.1" },
        { 1e15, "1E+15" },
        { 123456789012345.0, "123456789012345" },
        { 0.00001, "1E-05" },
        { -0.0, "0" },
        { 1.50m, "1.50" },
        { 'x', "\"x\"" },
        { DayOfWeek.Friday, "\"Friday\"" },
        { "\u0001\u001f\t\"\\/é\u2028", "\"\\u0001\\u001f\\t\\\"\\\\/é\u2028\"" },
        { new Dictionary<string, object?> { ["a\""] = new List<int>(), ["b"] = new Dictionary<string, int>(), ["c"] = null }, """{"a\"":[],"b":{},"c":null}""" },
        { new List<object?> { new Dictionary<string, object?> { ["n"] = new[] { 1, 2 } }, true }, """[{"n":[1,2]},true]""" },
        { new InvalidOperationException("why"), """{"t":"InvalidOperationException","m":"why"}""" },
        { new Nothing(), "{}" },
    };

    [Theory, MemberData(nameof(Written))]
    public void WritesEachKindOfValue(object? value, string json) => Assert.Equal(json, JsonUtil.ToJson(value));

    [Fact]
    public void RefusesWhatHasNoForm()
    {
        // Lists, arrays and dictionaries have a form, a set has none. The message is compared
        // letter for letter, spelling included.
        Assert.Contains("Unsupported enumarable value type ", Assert.Throws<ArgumentException>(() => JsonUtil.ToJson(new HashSet<string>())).Message);
        var json = new JsonStringer();
        Assert.Throws<ArgumentOutOfRangeException>(() => json.Object().KeyValue("k", double.NaN));
        // The key is already written when the value is refused, so the text is left half done
        // after the exception.
        Assert.Equal("{\"k\":", json.ToString());
    }

    /// <summary>
    /// Only an object or an array may stand at the top, and a byte order mark is not skipped.
    /// Exponents are not read: 1e5 ends as the number 1, and the rest is an unknown token where a
    /// comma should be. A number too long to hold fails here and not when it is read.
    /// </summary>
    [Theory]
    [InlineData("", "Unexpected token type Eof")]
    [InlineData(" \t\r\n", "Unexpected token type Eof")]
    [InlineData("5", "Unexpected token type Number")]
    [InlineData("\uFEFF{}", "Unexpected token type Unknown")]
    [InlineData("{}x", "Expected Eof got Unknown")]
    [InlineData("{}}", "Expected Eof got ClosingCurlyBracket")]
    [InlineData("""{"a":1,}""", "Expected String got ClosingCurlyBracket")]
    [InlineData("[1,]", "Expected value, got ClosingSquareBracket")]
    [InlineData("""{"a" 1}""", "Expected Colon got Number")]
    [InlineData("""{"a":1e5}""", "Expected Comma got Unknown")]
    [InlineData("""{"a":1.2.3}""", "Expected value, got Unknown")]
    [InlineData("""{"a":123456789012345678901234567890}""", "Expected value, got Unknown")]
    [InlineData(""" {"a":"\u00e"} """, "Expected value, got Unknown")]
    [InlineData(""" ["a\""", "Expected value, got Unknown")]
    public void FailsAsAWhole(string text, string message) => Assert.Equal(message, Assert.Throws<ArgumentException>(() => AJson.ParseString(text)).Message);

    [Fact]
    public void DepthIsLimited()
    {
        Assert.True(AJson.ParseString(new string('[', 200) + new string(']', 200)).IsArray);
        // Endless nesting has to end in an exception that can be caught; a stack overflow would
        // take the whole process down.
        Assert.Throws<ArgumentException>(() => AJson.ParseString(new string('[', 1_000_000)));
    }

    [Theory]
    [InlineData("text", "12.7", 12, 12.7, true)]
    [InlineData("word", "abc", 0, 0, true)]
    [InlineData("number", "-1.50", -1, -1.5, true)]
    [InlineData("seven", "7", 7, 7, true)]
    [InlineData("yes", "true", 1, 1, true)]
    [InlineData("nothing", null, 0, 0, false)]
    [InlineData("missing", null, 0, 0, false)]
    [InlineData("list", null, 0, 0, true)]
    [InlineData("empty", null, 0, 0, false)]
    [InlineData("void", "", 0, 0, false)]
    public void ReadsAMemberAsWhatIsAsked(string key, string? text, int whole, double number, bool flag)
    {
        // Numbers are told from their parsed value, so 007 reads as "7", though -1.50 keeps its
        // zero. Text becomes a number where it can, cut off towards zero for int (12.7 gives 12),
        // and otherwise 0. As a flag, any text but the empty one is true, even "abc"; an empty
        // object is false.
        JsonResult member = AJson.ParseString("""{"text":"12.7","word":"abc","number":-1.50,"seven":007,"yes":true,"nothing":null,"list":[1,[2,3],{"a":4}],"empty":{},"void":""}""")[key];
        Assert.Equal(text, member.AsString());
        Assert.Equal(whole, (int)member);
        Assert.Equal(number, (double)member);
        Assert.Equal(flag, (bool)member);
    }

    [Fact]
    public void WalksADocument()
    {
        JsonResult json = AJson.ParseString("""{"a":[1,[2,3],{"b":"\u00e9x\/\q"}],"a":5,"c":9999999999}""");
        Assert.Equal("éx/q", json["a"][2]["b"].AsString());
        // Of two members with the same key the indexer finds the first, the array, while
        // AsDictionary below keeps the last, the 5.
        Assert.Equal(3, json["a"].Count());
        Assert.False(json["a"][3].HasValue || json["a"][-1].HasValue || json[0].HasValue || json["x"]["y"][1].HasValue);
        Assert.Equal(["a", "a", "c"], json.GetKeys());
        Assert.Equal(5, json.AsDictionary()["a"].AsInt32());
        Assert.Equal(9999999999, json["c"].AsInt64());
        // 9999999999 is beyond int.MaxValue, 2147483647, and must throw rather than wrap round.
        Assert.Throws<OverflowException>(() => json["c"].AsInt32());
        Assert.Equal("""{"a":5,"c":9999999999}""", JsonUtil.ToJson(AJson.ToObject(json)));
        Assert.Equal(["number", "array", "object"], json["a"].Select(AJson.Type));
        // A single value counts as a list of itself and a missing one as an empty list, so exactly
        // one element is left, and 9999999999 - 9999999994 = 5.
        Assert.Equal(5, Assert.Single(json["c"].AsList().Concat(json["x"].AsList())).AsInt64() - 9999999994);
    }

    private sealed class Nothing : ISerializableJsonObject
    {
        /// <summary>
        /// Writes nothing, so the braces in the expected "{}" come from the caller.
        /// </summary>
        public void WriteObject(JsonStringer json) { }
    }
}
