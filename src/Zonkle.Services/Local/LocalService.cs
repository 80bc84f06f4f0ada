using Zonkle.Engine.Files;
using Zonkle.Engine.Json;

namespace Zonkle.Services.Local;

/// <summary>
/// What every stand-in for a closed service is made of: it asks the player, keeps what it did, answers later and
/// notes what happened. Nobody above a stand-in knows that it is one.
/// </summary>
public sealed class LocalService(string name)
{
    private const string Folder = "services";

    /// <summary>Questions that wait for the player; the first one is open.</summary>
    private static readonly PerHost<Queue<Action>> Questions = new(_ => new Queue<Action>());

    private readonly EngineHost _host = EngineHost.Current;

    private JsonMap? _kept;

    /// <summary>Another program holds the file: what is kept meanwhile is provisional, and nothing is written over the file.</summary>
    private bool _isHeld;

    private bool _isDamaged;

    /// <summary>One switch takes all services away: "offline" in services.json.</summary>
    public static bool IsOffline => !Platform.IsNetworkReachable();

    /// <summary>What the service remembers from run to run. A change counts once <see cref="Keep"/> has written it.</summary>
    public JsonMap Kept => _kept ??= Load(SafeFile.PatienceMilliseconds);

    private string FilePath => _host.Data.PathOf(Path.Combine(Folder, name + ".json"));

    /// <summary>Whether another program holds the file, so that nobody knows what was kept. Every call tries again.</summary>
    public bool IsHeld()
    {
        _ = Kept;
        if (_isHeld) _kept = Load(patienceMilliseconds: 0);
        return _isHeld;
    }

    /// <summary>Whether all is known that was ever kept, for a service that can't do without.</summary>
    public bool KnowsAll() => !IsHeld() && !_isDamaged;

    /// <summary>
    /// Asks the player, and gives the id of the button pressed. A line "answers.NAME" in services.json answers
    /// instead, with such an id.
    /// </summary>
    public void Ask(PracticeQuestion question, Action<string> answered)
    {
        if (ServiceSettings.Get("answers." + name) is { Length: > 0 } given)
        {
            Answer(() => answered(given));
            return;
        }
        Queue<Action> questions = Questions.Value;
        questions.Enqueue(() => IGameSide.Current.Ask(question, choice =>
        {
            questions.Dequeue();
            if (questions.TryPeek(out Action? next)) next();
            Answer(() => answered(choice));
        }));
        if (questions.Count == 1) questions.Peek()();
    }

    /// <summary>Writes what is to be remembered, before anybody is told of it; false when it can't be written.</summary>
    public bool Keep()
    {
        if (_isHeld && !AddToFile()) return false;
        string text = JsonText.Write(Kept);
        try
        {
            SafeFile.Write(FilePath, text);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError($"{FilePath} can't be written: {exception.Message}");
            return false;
        }
    }

    /// <summary>Answers in the next frame, on the main thread; several answers keep their order.</summary>
    public void Answer(Action answer) => _host.Post(() => _host.Post(answer));

    /// <summary>Adds a line to the journal of all services.</summary>
    public void Note(string line)
    {
        try
        {
            string journal = _host.Data.PathOf(Path.Combine(Folder, "journal.txt"));
            Directory.CreateDirectory(Path.GetDirectoryName(journal)!);
            File.AppendAllText(journal, $"{_host.Clock.UtcNow:yyyy-MM-dd HH:mm:ss} {name}: {line}\n");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogWarning($"The journal can't be written: {exception.Message}");
        }
    }

    /// <summary>Deletes files that the player doesn't want to be kept.</summary>
    public static void Drop(params ReadOnlySpan<string> files)
    {
        foreach (string file in files)
        {
            try
            {
                if (File.Exists(file)) File.Delete(file);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                ZDebug.LogError($"{file} can't be deleted: {exception.Message}");
            }
        }
    }

    /// <summary>
    /// Joins what was kept meanwhile with what stands in the file; false while another program still holds it.
    /// </summary>
    private bool AddToFile()
    {
        JsonMap meanwhile = Kept, all = Load(patienceMilliseconds: 0);
        if (_isHeld) return false;
        foreach ((string key, object? value) in meanwhile) all[key] = value;
        _kept = all;
        return true;
    }

    private JsonMap Load(int patienceMilliseconds)
    {
        bool wasHeld = _isHeld;
        (_isHeld, _isDamaged) = (false, false);
        foreach (string file in (ReadOnlySpan<string>)[FilePath, SafeFile.BackupOf(FilePath)])
        {
            try
            {
                // An empty file, as a full disk or a crash of the system leaves, has nothing that could be lost.
                if (SafeFile.Read(file, patienceMilliseconds)?.Trim('\0') is not { Length: > 0 } text) continue;
                if (JsonText.TryParseMap(text, out JsonMap? kept))
                {
                    _isDamaged = false;
                    return kept;
                }
                ZDebug.LogWarning($"{file} is damaged and is passed over.");
                _isDamaged = true;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                if (!wasHeld) ZDebug.LogError($"{file} can't be opened now: {exception.Message}");
                _isHeld = true;
            }
        }
        return [];
    }
}
