/*
 * Describes one change to a profile as texts: a name, a value with its type, an operation and, for
 * a map, the entry's key. The Val methods set the value, the Op methods the operation and ColMap
 * the key, in any order; each returns the same object for chaining, and a later call of its kind
 * overwrites an earlier one. NativeZibCentralServices.UpdateValue reads the parts and sends them.
 */
using System.Globalization;

namespace Zonkle.Services.ZibSdk.CentralServices;

/// <summary>A change to one value of the player's profile, put together step by step.</summary>
public sealed class UpdateValueInput(string name)
{
    public string mName { get; } = name ?? throw new ArgumentNullException(nameof(name));

    public string? mColType { get; private set; }

    public string? mMapKey { get; private set; }

    public string? mValType { get; private set; }

    public string? mVal { get; private set; }

    public string? mOp { get; private set; }

    public UpdateValueInput ValNumberFromInt64(long val) => DoVal("int", val.ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// Exactly two decimals with a point in every culture: 2.5 becomes "2.50" and 1.239 becomes
    /// "1.24".
    /// </summary>
    public UpdateValueInput ValNumberFromDouble(double val) => DoVal("float", val.ToString("F2", CultureInfo.InvariantCulture));

    /// <summary>
    /// Keeps all the decimals, unlike the double: 1.239 stays "1.239".
    /// </summary>
    public UpdateValueInput ValNumberFromDecimal(decimal val) => DoVal("float", val.ToString(CultureInfo.InvariantCulture));

    public UpdateValueInput ValBool(bool val) => DoVal("bool", val ? "true" : "false");

    public UpdateValueInput ValString(string val) => DoVal("string", val ?? throw new ArgumentNullException(nameof(val)));

    public UpdateValueInput ValVersion(Version val) => ValVersionFromString((val ?? throw new ArgumentNullException(nameof(val))).ToString());

    public UpdateValueInput ValVersionFromString(string val) => DoVal("version", val ?? throw new ArgumentNullException(nameof(val)));

    /// <summary>The date and time as they stand, whatever their zone.</summary>
    public UpdateValueInput ValTimestamp(DateTime val) => ValTimestampFromUnixMS((val.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond);

    /// <summary>Milliseconds since 1970; stored in seconds.</summary>
    public UpdateValueInput ValTimestampFromUnixMS(long val)
    {
        // Whole seconds are written without a fraction: 2000 becomes "2" and 1500 becomes "1.5".
        _ = val % 1000 == 0 ? ValNumberFromInt64(val / 1000) : ValNumberFromDecimal(val / 1000m);
        // Must come after the value is set, since that has just put "int" or "float" here.
        mValType = "timestamp";
        return this;
    }

    public UpdateValueInput OpSet() => DoOp("upsert");

    public UpdateValueInput OpSetOnce() => DoOp("insert");

    public UpdateValueInput OpIncrement() => DoOp("increment");

    public UpdateValueInput OpDecrement() => DoOp("decrement");

    public UpdateValueInput OpMin() => DoOp("min");

    public UpdateValueInput OpMax() => DoOp("max");

    /// <summary>The value is one entry of a map.</summary>
    public UpdateValueInput ColMap(string mapKey)
    {
        (mColType, mMapKey) = ("map", mapKey ?? throw new ArgumentNullException(nameof(mapKey)));
        return this;
    }

    /// <summary>
    /// Takes any text, even null, so that SetValue can pass on its caller's operation unchecked.
    /// </summary>
    internal UpdateValueInput DoOp(string? op)
    {
        mOp = op;
        return this;
    }

    private UpdateValueInput DoVal(string valType, string val)
    {
        (mValType, mVal) = (valType, val);
        return this;
    }
}
