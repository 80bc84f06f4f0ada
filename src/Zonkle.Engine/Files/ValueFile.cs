using System.Globalization;
using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Files;

/// <summary>A small store of texts and whole numbers under keys, kept in one file and written at each change.</summary>
public sealed class ValueFile(string path)
{
    private JsonMap? values;

    private JsonMap Values => values ??= Load();

    public bool Has(string key) => Values.ContainsKey(key);

    public string GetText(string key, string defaultValue = "") => Values.GetText(key) ?? defaultValue;

    public int GetInt(string key, int defaultValue = 0) =>
        int.TryParse(Values.GetText(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int value) ? value : defaultValue;

    public void Set(string key, string value) => Store(key, value);

    public void Set(string key, int value) => Store(key, (long)value);

    public void Delete(string key)
    {
        if (Values.Remove(key)) Save();
    }

    public void DeleteAll()
    {
        Values.Clear();
        Save();
    }

    private void Store(string key, object value)
    {
        if (Values.TryGetValue(key, out object? known) && value.Equals(known)) return;
        Values[key] = value;
        Save();
    }

    private JsonMap Load()
    {
        foreach (string file in (ReadOnlySpan<string>)[path, SafeFile.BackupOf(path)])
        {
            if (!File.Exists(file)) continue;
            if (JsonText.TryParseMap(File.ReadAllText(file), out JsonMap? map)) return map;
            Log.Warning($"{file} can't be read and is passed over.");
        }
        return [];
    }

    private void Save()
    {
        try
        {
            SafeFile.Write(path, JsonText.Write(Values));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} can't be written: {exception.Message}");
        }
    }
}
