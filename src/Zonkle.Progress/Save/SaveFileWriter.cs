/*
 * Stores each field that SavedFields.Visit names under its key. The absent values are ignored, so
 * a field is written even when it equals its default.
 */
using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save;

/// <summary>Puts save data into the JSON object of the save file.</summary>
internal sealed class SaveFileWriter(JsonMap json) : SavedFields
{
    protected override void Number(string key, ref int field, int absent = 0) => json[key] = field;

    protected override void Number(string key, ref long field, long absent) => json[key] = field;

    protected override void Flag(string key, ref bool field, bool absent = false) => json[key] = field;

    protected override void TextOrNull(string key, ref string? field, string? absent = null) => json[key] = field;

    protected override void Texts(string key, ref List<string> field) => json[key] = field;

    /// <summary>
    /// Each record becomes the one line of text that ConstructFromString takes apart on reading.
    /// </summary>
    protected override void Records<T>(string key, ref List<T> field) => json[key] = field.ConvertAll(record => record.ToString());
}
