/*
 * Fills the fields that SavedFields.Visit names, one key at a time, from the parsed JSON. Simple
 * values and lists go through Read, which supplies the absent value, and each conversion runs
 * inside Try, which decides whether a failure ends the reading or costs one value. Fields are set
 * as the visit goes on, so a refused file leaves the data partly filled.
 */
using System.Globalization;
using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save;

/// <summary>
/// Fills save data from the JSON object of a save file. One value that can't be read refuses the file, unless it is
/// being salvaged: then that value alone is lost.
/// </summary>
internal sealed class SaveFileReader(JsonMap json, bool salvage) : SavedFields
{
    /// <summary>
    /// The third argument selects the inherited overload; without it this method would call itself.
    /// </summary>
    public void Number(string key, ref int field) => Number(key, ref field, 0);

    /// <summary>
    /// Only digits and a leading sign pass: "1.5" is a format error and 3000000000 an overflow, and
    /// Try handles both.
    /// </summary>
    protected override void Number(string key, ref int field, int absent = 0) =>
        field = Read(key, absent, value => int.Parse(JsonText.ValueText(value)!, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture));

    protected override void Number(string key, ref long field, long absent) =>
        field = Read(key, absent, value => long.Parse(JsonText.ValueText(value)!, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture));

    protected override void Flag(string key, ref bool field, bool absent = false) =>
        field = Read(key, absent, value => bool.Parse(JsonText.ValueText(value)!));

    protected override void TextOrNull(string key, ref string? field, string? absent = null) =>
        field = Read(key, absent, value => value as string ?? throw new FormatException("expected a text."));

    protected override void Texts(string key, ref List<string> field) => field = [.. Read(key, [], AsTexts)];

    protected override void Records<T>(string key, ref List<T> field)
    {
        // The list is replaced, not extended. Each record then gets its own Try, so salvaging
        // drops one bad record and keeps its neighbours.
        field = [];
        foreach (string text in Read(key, [], AsTexts))
        {
            var record = new T();
            if (Try(key, () => Construct(record, text))) field.Add(record);
        }
    }

    private static void Construct(StringConstructable record, string text)
    {
        // A line with too few fields throws nothing, so for levels and preferences a name or key
        // still null is what reveals it.
        record.ConstructFromString(text);
        if (record is PersistedLevelData { name: null } or PersistedPreferenceData { key: null })
            throw new FormatException($"the record '{text}' has no name.");
    }

    private static IEnumerable<string> AsTexts(object value) =>
        (value as List<object?> ?? throw new FormatException("expected a list.")).OfType<string>();

    private T Read<T>(string key, T absent, Func<object, T> convert)
    {
        T result = absent;
        // A null value counts as absent. When convert throws, result keeps the absent value: a
        // salvaged lifeCount of "x" becomes 5.
        if (json.TryGetValue(key, out object? value) && value is not null) Try(key, () => result = convert(value));
        return result;
    }

    private bool Try(string key, Action read)
    {
        try
        {
            read();
            return true;
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
            if (!salvage) throw new FormatException($"\"{key}\": {exception.Message}", exception);
            ZDebug.LogWarning($"Lost from the save file: \"{key}\": {exception.Message}");
            return false;
        }
    }
}
