using System.Globalization;
using Zonkle.Engine.Files;
using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;

namespace Zonkle.Progress.Save.Calden;

/// <summary>
/// The numbers by which the service knows whether somebody else has saved meanwhile, one for each kind of account.
/// When the player logs in with another account of a kind, its number starts at 0.
/// </summary>
/// <param name="legacyFileName">An older file with one number for all kinds.</param>
public sealed class ChangeNumberStorage(string directory, string currentVersion, string legacyFileName)
{
    private readonly string _legacyPath = Path.Combine(directory, legacyFileName);
    private readonly string _path = Path.Combine(directory, Path.GetFileNameWithoutExtension(legacyFileName) + currentVersion + Path.GetExtension(legacyFileName));

    /// <summary>
    /// Holds the id of the account that each number belongs to. The file of the numbers has no place for it: it holds one
    /// key for each of the three kinds, and no others.
    /// </summary>
    private string OwnersPath => Path.ChangeExtension(_path, ".owners.txt");

    public int Read(Account account)
    {
        JsonMap numbers = ReadNumbers();
        ZDebug.Log("Change numbers: \n" + string.Concat(numbers.Select(static entry => $"{entry.Key}: {entry.Value}\n")));
        string owner = ReadMap(OwnersPath)?.GetText(account.NumberType) ?? account.Id;
        return owner == account.Id && int.TryParse(numbers.GetText(account.NumberType), CultureInfo.InvariantCulture, out int number) ? number : 0;
    }

    public void Write(Account account, long number)
    {
        JsonMap numbers = ReadNumbers(), owners = ReadMap(OwnersPath) ?? [];
        numbers[account.NumberType] = number.ToString(CultureInfo.InvariantCulture);
        owners[account.NumberType] = account.Id;
        Log.Warning($"Writing Change Number : accountType:{account.NumberType},chanegNumber:{number}");
        Log.Warning($"Writing Change Number datastructure : accountType:{numbers[account.NumberType]},chanegNumber:{number}");
        try
        {
            SafeFile.Write(_path, JsonText.Write(numbers));
            SafeFile.Write(OwnersPath, JsonText.Write(owners));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Unable to write changeNumbers to: {_path}, error: {exception.Message}");
        }
    }

    private JsonMap ReadNumbers()
    {
        var numbers = new JsonMap { [Account.LocalType] = "", [Account.FacebookType] = "", [Account.AppleType] = "" };
        if (ReadMap(_path) is { } current)
        {
            foreach (string type in numbers.Keys.ToArray())
                if (current.GetText(type) is { } number) numbers[type] = number.Trim();
        }
        else if (!File.Exists(_path) && File.Exists(_legacyPath))
        {
            foreach (string type in numbers.Keys.ToArray()) numbers[type] = File.ReadAllText(_legacyPath).Trim();
        }
        return numbers;
    }

    private static JsonMap? ReadMap(string file)
    {
        if (!File.Exists(file)) return null;
        try
        {
            if (JsonText.TryParseMap(SafeFile.Read(file), out JsonMap? map)) return map;
            Log.Error($"Unable to read changeNumbers from: {file}, error: it holds no JSON object");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Unable to read changeNumbers from: {file}, error: {exception.Message}");
        }
        return null;
    }
}
