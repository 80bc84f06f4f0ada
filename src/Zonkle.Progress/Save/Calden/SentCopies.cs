using System.Security.Cryptography;
using System.Text;
using Zonkle.Engine.Files;

namespace Zonkle.Progress.Save.Calden;

/// <summary>
/// The copies that this computer has sent without hearing an answer, those of earlier runs included. When the answer was
/// lost on its way, the service has one of them, or what another computer has made of it.
/// </summary>
/// <param name="isFileKept">
/// False while the save file can't be written. Then nothing is written here either: beside newer copies the file's old
/// values would pass for changes.
/// </param>
public sealed class SentCopies(string path, Func<bool> isFileKept)
{
    private const int Most = 20;

    /// <summary>The line that says that all the service has is old.</summary>
    private const string Any = "*";

    /// <summary>Each holds the account as a hash, the copy's mark, and the copy.</summary>
    private readonly List<string> _lines = Read(path);

    /// <summary>Whether the player has started over: until his next save all that the service has of him is old.</summary>
    public bool AreAllOld => _lines.Contains(Any);

    public void Add(IEnumerable<Account> accounts, string mark, string copy) => Add(accounts.Select(account => $"{Hash(account.Id)} {mark} {copy}"));

    /// <summary>The last copy that has one of these marks, or equals the service's, which may keep no marks; null for none.</summary>
    public string? FindLast(Account account, List<string> marks, string onServer)
    {
        string own = Hash(account.Id);
        return _lines.ConvertAll(static line => line.Split(' ', 3))
            .FindLast(parts => parts.Length == 3 && parts[0] == own && (marks.Contains(parts[1]) || parts[2] == onServer))?[2];
    }

    public void StartOver()
    {
        _lines.Clear();
        Add([Any]);
    }

    /// <summary>The service has a save from after the player started over: not all that it has is old any more.</summary>
    public void EndStart() => RemoveAll(static line => line == Any);

    /// <summary>Drops the account's copies: what the service has now is known, and none of them can take its place any more.</summary>
    public void Forget(Account account)
    {
        string own = Hash(account.Id);
        RemoveAll(line => line.StartsWith(own, StringComparison.Ordinal));
    }

    private static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    private static List<string> Read(string path)
    {
        try
        {
            return [.. (SafeFile.Read(path) ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries)];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogWarning($"{path} is passed over: {exception.Message}");
            return [];
        }
    }

    private void Add(IEnumerable<string> lines)
    {
        _lines.AddRange(lines);
        // Those in the middle are dropped: the service has one of the first, from before the connection broke, or one of the last.
        while (_lines.Count > Most) _lines.RemoveAt(Most / 2);
        Write();
    }

    private void RemoveAll(Predicate<string> isOver)
    {
        if (_lines.RemoveAll(isOver) > 0) Write();
    }

    private void Write()
    {
        if (!isFileKept()) return;
        try
        {
            SafeFile.Write(path, string.Join('\n', _lines));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError($"{path} can't be written: {exception.Message}");
        }
    }
}
