/*
 * Checks that values passed through MarshalUtility's unmanaged forms and its JSON conversion come
 * back equal, and pins the cases where they do not: null and empty input, and types that are
 * refused. Each conversion out is fed straight into its counterpart back.
 */
using Zonkle.Engine.Json;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Services.Tests.SdkBridge;

public sealed class MarshalUtilityTests
{
    [Fact]
    public void Dictionaries_and_lists_come_back_as_they_went()
    {
        var dictionary = new Dictionary<string, string?> { ["name"] = "Ørvik 🐋", ["empty"] = "", ["missing"] = null };
        TavrinBridge_Map map = MarshalUtility.ConvertDictionaryToMap(dictionary);
        Assert.Equal(3, map.length);
        // The null value counts as an entry, hence the length of 3, but comes back as an empty
        // text, so the expectation is changed to match.
        dictionary["missing"] = "";
        Assert.Equal(dictionary, MarshalUtility.ConvertMapToDictionary(map, MarshalType.ReturnValue));
        Assert.Equal(default, MarshalUtility.ConvertDictionaryToMap(null));
        Assert.Empty(MarshalUtility.ConvertMapToDictionary(default, MarshalType.ReturnValue));

        Assert.Equal(["a", "", "ü"], MarshalUtility.ConvertPtrToStringArray(MarshalUtility.ConvertArrayToPtr(["a", "", "ü"]), MarshalType.ReturnValue));
        // An empty array becomes the null pointer, which reads back as an empty array.
        Assert.Equal(0, MarshalUtility.ConvertArrayToPtr([]));
        Assert.Throws<ArgumentException>(() => MarshalUtility.ConvertArrayToPtr(["a", null!]));
        Assert.Empty(MarshalUtility.ConvertPtrToStringArray(0, MarshalType.ReturnValue));
        Assert.Equal([1, 2, 3], MarshalUtility.ConvertStructToData(MarshalUtility.ConvertDataToStruct([1, 2, 3])));
        // Unlike texts, an empty byte array comes back as null.
        Assert.Null(MarshalUtility.ConvertStructToData(MarshalUtility.ConvertDataToStruct([])));
    }

    [Fact]
    public void Values_have_one_form_in_JSON_or_none()
    {
        Assert.Equal("""["a",1,{"b":[true,null]},{"c":"d"}]""", JsonText.Write(MarshalUtility.ConvertObjectToJson(
            new List<object?> { "a", 1, new Dictionary<string, object?> { ["b"] = new List<object?> { true, null } }, new Dictionary<string, string> { ["c"] = "d" } })));
        // An int is accepted above, but a long is refused rather than narrowed.
        ArgumentException refusal = Assert.Throws<ArgumentException>(() => MarshalUtility.ConvertObjectToJson(new List<object?> { 5L }));
        Assert.Equal("Unknown value in dictionary: 5", refusal.Message);
        Assert.Empty(MarshalUtility.ConvertTextToDictionary("{}"));
        Assert.Throws<InvalidCastException>(() => MarshalUtility.ConvertTextToDictionary("[1]"));
    }

    /// <summary>
    /// Seconds are rounded down, not towards zero: half a second before the epoch gives -1, where
    /// truncation would give 0.
    /// </summary>
    [Theory]
    [InlineData(1.9, 1)]
    [InlineData(-0.5, -1)]
    public void Times_are_whole_seconds(double seconds, double expected) =>
        Assert.Equal(expected, MarshalUtility.DateTimeToUnixTimeStamp(DateTime.UnixEpoch.AddSeconds(seconds)));
}
