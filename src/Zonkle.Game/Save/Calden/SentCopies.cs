using System.Security.Cryptography;
using System.Text;
using Zonkle.Engine.Files;

namespace Zonkle.Game.Save.Calden;

/// <summary>
/// What this computer has sent lately, also before the program was closed. When an answer was lost on its way, the
/// service has one of these copies: it is nobody else's progress, and older than what is here now.
/// </summary>
public sealed class SentCopies(string path)
{
    private const int Most = 50;

    /// <summary>Stands for every copy.</summary>
    private const string Any = "*";

    private readonly List<string> _marks = Read(path);

    /// <summary>The player starts over: until the next save whatever the service has of him is old.</summary>
    public bool AreAllOld
    {
        get => _marks.Contains(Any);
        set
        {
            if (value == AreAllOld) return;
            if (value) _marks.Add(Any);
            else _marks.Remove(Any);
            Write();
        }
    }

    public void Add(string copy)
    {
        string mark = MarkOf(copy);
        if (_marks.Contains(mark)) return;
        _marks.Add(mark);
        if (_marks.Count > Most) _marks.RemoveAt(0);
        Write();
    }

    public bool Contains(string copy) => _marks.Contains(MarkOf(copy));

    private static string MarkOf(string copy) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(copy)));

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
