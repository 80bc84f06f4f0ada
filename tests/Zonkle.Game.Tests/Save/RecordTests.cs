/*
 * Pins down the text form of the save records, whose fields are divided by bars. Read fills a new
 * record through ConstructFromString and returns its ToString, so each row checks reading and
 * writing together. The record types differ in how they take bad input, and the rows keep those
 * differences.
 */
using Zonkle.Progress.Save;

namespace Zonkle.Game.Tests.Save;

public sealed class RecordTests
{
    /// <summary>
    /// Five fields are enough and the sixth becomes False; a seventh is dropped. With three,
    /// nothing is taken over and the record keeps its defaults, of which the second field is True.
    /// </summary>
    [Theory]
    [InlineData("level001|False|100|2|0", "level001|False|100|2|0|False")]
    [InlineData("level001|false| 7 |1|0|TRUE", "level001|False|7|1|0|True")]
    [InlineData("level001|False|7|1|0|True|more", "level001|False|7|1|0|True")]
    [InlineData("level001|False|100", "|True|0|0|0|False")]
    public void Levels(string text, string read) => Assert.Equal(read, Read<PersistedLevelData>(text));

    [Theory]
    [InlineData("Boosts|RainbowBall|2", "Boosts|RainbowBall|2|False||0")]
    [InlineData("Boosts|RainbowBall|2|True|A1_|7", "Boosts|RainbowBall|2|True|A1_|7")]
    public void Items(string text, string read) => Assert.Equal(read, Read<InventoryItemData>(text));

    /// <summary>
    /// Unlike a level, a setting with a field too many is refused whole.
    /// </summary>
    [Theory]
    [InlineData("Enable music|True", "Enable music|True")]
    [InlineData("Enable music|True|x", "|False")]
    public void Settings(string text, string read) => Assert.Equal(read, Read<PersistedPreferenceData>(text));

    [Theory]
    [InlineData("abc|x", "abc|0")]
    [InlineData("abc", "|0")]
    public void Lives_and_counters_never_fail(string text, string read)
    {
        Assert.Equal(read, Read<PersistedLifeData>(text));
        Assert.Equal(read, Read<AchievementsTrackingData>(text));
    }

    /// <summary>
    /// 99999999999 is beyond the int limit of 2147483647 and overflows; the other two rows are
    /// format errors.
    /// </summary>
    [Theory]
    [InlineData("level001|no|7|1|0")]
    [InlineData("level001|False|7.5|1|0")]
    [InlineData("level001|False|99999999999|1|0")]
    public void A_level_that_cannot_be_read_fails(string text) =>
        Assert.True(Record.Exception(() => Read<PersistedLevelData>(text)) is FormatException or OverflowException);

    private static string Read<T>(string text) where T : StringConstructable, new()
    {
        var record = new T();
        record.ConstructFromString(text);
        return record.ToString();
    }
}
