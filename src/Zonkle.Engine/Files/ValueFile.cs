using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Files;

/// <summary>A small store of texts under keys, kept in one file and written at each change.</summary>
public sealed class ValueFile(string path)
{
    private JsonMap? _values;

    /// <summary>The file couldn't be opened: the values hold only what was set since.</summary>
    private bool _isOutOfReach;

    private JsonMap Values => _values ??= Load();

    public IReadOnlyCollection<string> Keys => Values.Keys;

    public bool Has(string key) => Values.ContainsKey(key);

    public string GetText(string key, string defaultValue = "") => Values.GetText(key) ?? defaultValue;

    public void Set(string key, string value)
    {
        if (Values.TryGetValue(key, out object? known) && value.Equals(known)) return;
        Values[key] = value;
        Save();
    }

    /// <summary>Leaves neither the file nor its backup.</summary>
    public void DeleteAll()
    {
        _values = [];
        try
        {
            SafeFile.Delete(path);
            _isOutOfReach = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} can't be deleted: {exception.Message}");
        }
    }

    private JsonMap Load()
    {
        try
        {
            return Read(SafeFile.PatienceMilliseconds);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} can't be opened now: {exception.Message}");
            _isOutOfReach = true;
            return [];
        }
    }

    private JsonMap Read(int patienceMilliseconds)
    {
        foreach (string file in (ReadOnlySpan<string>)[path, SafeFile.BackupOf(path)])
        {
            if (SafeFile.Read(file, patienceMilliseconds) is not { } text) continue;
            if (JsonText.TryParseMap(text, out JsonMap? map)) return map;
            Log.Warning($"{file} is damaged and is passed over.");
        }
        return [];
    }

    private void Save()
    {
        try
        {
            if (_isOutOfReach) AddToFile();
            SafeFile.Write(path, JsonText.Write(Values));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} can't be written: {exception.Message}");
        }
    }

    /// <summary>
    /// Joins the values set since with those of the file, which must not be lost because it couldn't be opened for a
    /// moment.
    /// </summary>
    private void AddToFile()
    {
        JsonMap all = Read(patienceMilliseconds: 0);
        foreach ((string key, object? value) in Values) all[key] = value;
        (_values, _isOutOfReach) = (all, false);
    }
}
