using System.Security.Cryptography;
using System.Text;
using Zonkle.Engine.Files;
using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save;

/// <summary>
/// The save file. It is never half written, and the one before it stays as its backup. A damaged file is
/// set aside: its backup is taken, or else all that can still be read. One that can't be opened now is left alone.
/// </summary>
public sealed class JSONDataPersistor(DataFolder folder) : IDataPersistor
{
    public const int CurrentSchemaVersion = 5;

    private const string SchemaVersionKey = "schemaVersion";

    /// <summary>Older files hold the social network's access token in the clear; the next Save moves it to the protected store.</summary>
    private const string PlayerFBTokenKey = "playerFBToken";

    /// <summary>
    /// Key of a checksum of all other values, so that a flipped bit doesn't pass for progress. Files without it are
    /// taken as they are.
    /// </summary>
    private const string CheckKey = "check";

    private readonly ProtectedStore _secrets = new(folder);
    private string? _keptToken;

    /// <summary>What Save writes and Load has read; null after a Load that found nothing.</summary>
    public PersistedData? Data { get; set; }

    /// <summary>
    /// The last Load couldn't open the file or its backup. What it gave is a makeshift, and nothing is written over
    /// the file until another Load has read it.
    /// </summary>
    public bool IsOutOfReach { get; private set; }

    /// <summary>Whether the last Load gave the file as the last Save left it, and not its backup, what could be salvaged, or nothing.</summary>
    public bool IsLatest { get; private set; }

    /// <summary>The file is older than what the last Save was to write.</summary>
    public bool HasSaveFailed { get; private set; }

    /// <summary>The file is out of reach because it belongs to somebody else.</summary>
    public bool IsForbidden { get; private set; }

    private string FilePath => folder.PathOf("persistedData.json");

    public bool Save() => Save(waitsForDisk: true);

    /// <inheritdoc cref="SafeFile.Write"/>
    public bool Save(bool waitsForDisk)
    {
        PersistedData data = Data ?? throw new InvalidOperationException("There is no data to save: set Data first.");
        if (IsOutOfReach) return false;
        try
        {
            KeepToken(data.playerFBToken);
            var json = new JsonMap { [SchemaVersionKey] = CurrentSchemaVersion };
            new SaveFileWriter(json).Visit(data);
            foreach ((string key, object? value) in data.file ?? []) json.TryAdd(key, value);
            json[CheckKey] = CheckOf(json);
            SafeFile.Write(FilePath, JsonText.Write(json), waitsForDisk);
            HasSaveFailed = false;
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The owner tries again every second, but a full disk needs only one line in the log.
            if (!HasSaveFailed) ZDebug.LogError($"Error while saving the json save file: {exception.Message}");
            HasSaveFailed = true;
            return false;
        }
    }

    public bool Load()
    {
        IsOutOfReach = false;
        string backup = SafeFile.BackupOf(FilePath);
        Data = Read(FilePath, salvage: false);
        IsLatest = Data is not null;
        if (IsLatest) return true;
        Data = Read(backup, salvage: false);
        if (IsOutOfReach) return Data is not null;
        if (Data is null && (Data = Read(FilePath, salvage: true)) is not null)
        {
            SetAside(keepInPlace: true);
            return true;
        }
        Data ??= Read(backup, salvage: true);
        SetAside(keepInPlace: false);
        return Data is not null;
    }

    public void Delete()
    {
        SafeFile.Delete(FilePath);
        IsOutOfReach = false;
    }

    /// <summary>Whether a Load would be able to open the files at once.</summary>
    public bool CanBeOpened()
    {
        try
        {
            _ = SafeFile.Read(FilePath, patienceMilliseconds: 0);
            _ = SafeFile.Read(SafeFile.BackupOf(FilePath), patienceMilliseconds: 0);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>
    /// Keeps a copy of a file that is no good, for people who may still mend it. The file itself must go, or the next
    /// write would make it the backup in place of the good one; unless it is all there is.
    /// </summary>
    public void SetAside(bool keepInPlace)
    {
        if (IsOutOfReach || !File.Exists(FilePath)) return;
        string aside = folder.PathOf($"persistedData.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmssfff}.json");
        try
        {
            if (keepInPlace) File.Copy(FilePath, aside);
            else File.Move(FilePath, aside);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogException(exception);
        }
    }

    private PersistedData? Read(string path, bool salvage)
    {
        try
        {
            if (SafeFile.Read(path) is not { } text) return null;
            JsonMap json = JsonText.Parse(text) as JsonMap ?? throw new FormatException("The save file is no JSON object.");
            if (json.Remove(CheckKey, out object? check) && !salvage && !CheckOf(json).Equals(check))
                throw new FormatException($"The save file was changed since it was written. Without its \"{CheckKey}\" it is taken as it is.");
            var data = new PersistedData();
            var reader = new SaveFileReader(json, salvage);
            reader.Number(SchemaVersionKey, ref data.schemaVersion);
            if (data.schemaVersion < PersistedDataMigrator.OldestVersion) throw new FormatException("Unknown save data version: " + data.schemaVersion);
            reader.Visit(data);
            _keptToken = _secrets.Read(PlayerFBTokenKey);
            data.playerFBToken = json.GetText(PlayerFBTokenKey) is { Length: > 0 } token ? token : _keptToken;
            json.Remove(PlayerFBTokenKey);
            data.file = json;
            data.SyncPersistedLifeData();
            return data;
        }
        catch (Exception exception) when (exception is FormatException or IOException or UnauthorizedAccessException)
        {
            IsOutOfReach |= exception is not FormatException;
            IsForbidden = exception is UnauthorizedAccessException;
            ZDebug.LogError("Error while loading the json save file");
            ZDebug.LogError($"{exception.Message}\n{exception.StackTrace}");
            return null;
        }
    }

    private static string CheckOf(JsonMap json) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(JsonText.Write(json))));

    private void KeepToken(string? token)
    {
        if (token == _keptToken) return;
        try
        {
            _secrets.Write(PlayerFBTokenKey, token);
            _keptToken = token;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The player has to log in again at the next start, but his progress is saved.
            ZDebug.LogError($"The login can't be kept: {exception.Message}");
        }
    }
}
