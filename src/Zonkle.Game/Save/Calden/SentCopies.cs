using System.Security.Cryptography;
using System.Text;
using Zonkle.Engine.Files;

namespace Zonkle.Game.Save.Calden;

/// <summary>
/// What this computer has sent without hearing an answer, also before the program was closed. When the answer was lost
/// on its way, the service has one of these copies: it is nobody else's progress, and older than what is here now.
/// </summary>
public sealed class SentCopies(string path)
{
    private const int Most = 50;

    /// <summary>Stands for every copy.</summary>
    private const string Any = "*";

    /// <summary>Account and copy, both as hashes.</summary>
    private readonly List<string> _marks = Read(path);

    /// <summary>The player starts over: until the next save whatever the service has of him is old.</summary>
    public bool AreAllOld => _marks.Contains(Any);

    public void Add(Account account, string copy) => Add($"{Hash(account.Id)} {Hash(copy)}");

    public bool Contains(Account account, string copy) => _marks.Contains($"{Hash(account.Id)} {Hash(copy)}");

    public void StartOver() => Add(Any);

    /// <summary>An answer has come: whatever else the service has later is somebody else's.</summary>
    public void Forget(Account account)
    {
        string own = Hash(account.Id);
        if (_marks.RemoveAll(mark => mark == Any || mark.StartsWith(own, StringComparison.Ordinal)) > 0) Write();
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

    private void Add(string mark)
    {
        if (_marks.Contains(mark)) return;
        _marks.Add(mark);
        if (_marks.Count > Most) _marks.RemoveAt(0);
        Write();
    }

    private void Write()
    {
        try
        {
            SafeFile.Write(path, string.Join('\n', _marks));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError($"{path} can't be written: {exception.Message}");
        }
    }
}
