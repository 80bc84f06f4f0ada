/*
 * Checks which type name and text UpdateValueInput keeps for each kind of value. Its setters
 * return the input, so calls can be chained, and whatever no setter touched stays null.
 */
using Zonkle.Services.ZibSdk.CentralServices;

namespace Zonkle.Services.Tests.ZibSdk;

public class UpdateValueInputTests
{
    /// <summary>
    /// A double is rounded to two places, while a decimal keeps its own. Timestamps are seconds
    /// since 1970, with a fraction where needed: -1500 ms gives -1.5. A date without a time zone
    /// counts as UTC, so 2 January 1970 is 86400 everywhere.
    /// </summary>
    public static TheoryData<Func<UpdateValueInput, UpdateValueInput>, string, string> Values => new()
    {
        { input => input.ValNumberFromDouble(1000 + 1.0 / 3), "float", "1000.33" },
        { input => input.ValNumberFromDecimal(1.50m), "float", "1.50" },
        { input => input.ValBool(true), "bool", "true" },
        { input => input.ValVersion(new Version(3, 3, 4)), "version", "3.3.4" },
        { input => input.ValTimestampFromUnixMS(2000), "timestamp", "2" },
        { input => input.ValTimestampFromUnixMS(-1500), "timestamp", "-1.5" },
        { input => input.ValTimestamp(new DateTime(1970, 1, 2)), "timestamp", "86400" },
    };

    [Theory, MemberData(nameof(Values))]
    public void WritesEachKindOfValue(Func<UpdateValueInput, UpdateValueInput> set, string type, string text)
    {
        UpdateValueInput input = set(new UpdateValueInput("name"));
        Assert.Equal((type, text), (input.mValType, input.mVal));
    }

    [Fact]
    public void KeepsWhatWasNotSetEmpty()
    {
        UpdateValueInput input = new UpdateValueInput("wins").OpIncrement().ValNumberFromInt64(1);
        Assert.Equal(("wins", "increment", "int", "1", null, null), (input.mName, input.mOp, input.mValType, input.mVal, input.mColType, input.mMapKey));
    }
}
