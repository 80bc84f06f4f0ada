/*
 * Turns tables of sounds into rules and hands out one shared object or number per name, so that
 * whoever uses a name means the same thing. LoadBank reads a table, hangs its rules on the
 * entries, and has BeginLoading count the files as needed and decode them on another thread;
 * UnloadBank takes back both. Entries, files and parameter numbers stay once made, and only rules
 * and samples come and go. The dictionaries and lists have no lock, so calls must come from one
 * thread at a time; the decoding tasks touch only the files and the turns.
 */
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Zonkle.Engine.Content;
using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Audio;

/// <summary>The names that tables and code use, and the sounds behind them, which are decoded in the background.</summary>
internal sealed class SoundLibrary(string folder)
{
    private const string All = "*";

    private readonly Dictionary<string, SoundEntry> _entries = [];
    private readonly Dictionary<string, SoundFile> _files = [];
    private readonly Dictionary<string, int> _parameters = [];
    /// <summary>
    /// By the number LoadBank gave out. The table's name is kept to tell whether the same table is
    /// loaded more than once.
    /// </summary>
    private readonly Dictionary<uint, (string Table, SoundEntry[] Entries)> _banks = [];
    private readonly List<Task> _loading = [];
    /// <summary>
    /// Raised before use, so the first bank is 1 and 0 stays free to mean failure.
    /// </summary>
    private uint _lastBank;

    /// <summary>Half of the processors decode sounds; the others open the game meanwhile.</summary>
    private readonly SemaphoreSlim _turns = new(Math.Max(Environment.ProcessorCount / 2, 1));

    public SoundEntry GetEntry(string name)
    {
        // A name that no loaded table defines gets an entry without rules. So a table can refer to
        // entries of another one that is loaded later, and the reference holds when the rules
        // arrive.
        if (!_entries.TryGetValue(name, out SoundEntry? entry)) _entries[name] = entry = new SoundEntry(name);
        return entry;
    }

    /// <summary>The number by which the mixer knows a parameter.</summary>
    public int GetParameter(string name)
    {
        if (_parameters.TryGetValue(name, out int place)) return place;
        if (_parameters.Count == Mixer.MostParameters) throw new InvalidOperationException($"There are more than {Mixer.MostParameters} parameters of sounds: raise {nameof(Mixer.MostParameters)} for '{name}'.");
        // The count is taken before the name is added, so numbers run from 0 without gaps: the
        // third name gets 2.
        return _parameters[name] = _parameters.Count;
    }

    public SoundFile GetFile(string path)
    {
        if (!_files.TryGetValue(path, out SoundFile? file)) _files[path] = file = new SoundFile(Path.Combine(folder, path));
        return file;
    }

    /// <summary>Reads a table's entries and begins to load their sounds. A table that can't be read is told and gives 0.</summary>
    public uint LoadBank(string name)
    {
        var loaded = new List<SoundEntry>();
        try
        {
            foreach ((string entry, SoundRow row) in Read(name, SoundJson.Default.DictionaryStringSoundRow))
            {
                loaded.Add(GetEntry(entry));
                loaded[^1].Rules = MakeRules(name, entry, row);
            }
            // A file counts once for each mention: if two entries name it, it has two users, and
            // UnloadBank releases it twice.
            BeginLoading([.. loaded.SelectMany(static entry => entry.Rules!.Files)]);
            _banks[++_lastBank] = (name, [.. loaded]);
            return _lastBank;
        }
        catch (Exception exception) when (exception is IOException or ContentException)
        {
            Log.Warning($"The sounds of '{name}' are missing: {exception.Message}");
            return 0;
        }
    }

    /// <summary>Returns the entries that are gone: none while the same table is loaded a second time.</summary>
    public SoundEntry[] UnloadBank(uint bank)
    {
        // An unknown number, such as the 0 of a failed load, changes nothing.
        if (!_banks.Remove(bank, out (string Table, SoundEntry[] Entries) loaded)) return [];
        bool isLoadedTwice = _banks.Values.Any(other => other.Table == loaded.Table);
        foreach (SoundEntry entry in loaded.Entries)
        {
            // Must come before the rules are cleared, as they lead to the files. After two loads
            // of a table, the first unload takes a file from 2 users to 1, so its samples stay.
            foreach (SoundFile file in entry.Rules!.Files) file.Release();
            if (!isLoadedTwice) entry.Rules = null;
        }
        return isLoadedTwice ? [] : loaded.Entries;
    }

    public void BeginLoading(params SoundFile[] wanted)
    {
        // Counted here and not in the task, because Load skips a file without users. For the same
        // reason a file released before its turn isn't decoded.
        foreach (SoundFile file in wanted) file.Need();
        _loading.RemoveAll(static task => task.IsCompleted);
        // On a thread of its own: textures and answers from the network would wait behind hundreds of sounds.
        _loading.Add(Task.Factory.StartNew(() =>
        {
            foreach (SoundFile file in wanted)
            {
                // First come, first served, which a plain Wait wouldn't be: the music needn't wait for a whole table.
                _turns.WaitAsync().Wait();
                file.Load();
                _turns.Release();
            }
        }, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default));
    }

    public void FinishLoading() => Task.WaitAll([.. _loading]);

    public T Read<T>(string table, JsonTypeInfo<T> type)
    {
        string path = Path.Combine(folder, table + ".json");
        using FileStream stream = File.OpenRead(path);
        try
        {
            return JsonSerializer.Deserialize(stream, type)!;
        }
        catch (JsonException mistake)
        {
            // LoadBank catches this as it does a missing file, so a malformed table only costs its
            // own sounds. The engine's constructor doesn't catch it for the mix and the music.
            throw new ContentException(path, mistake.Path ?? "", mistake.Message);
        }
    }

    private SoundRules MakeRules(string table, string name, SoundRow row)
    {
        var changes = new List<ParameterCurve>();
        foreach ((string parameter, SoundChange change) in row.Change)
        {
            if (change.Pitch is { } pitch) changes.Add(new ParameterCurve(GetParameter(parameter), pitch, isPitch: true));
            if (change.Gain is { } gain) changes.Add(new ParameterCurve(GetParameter(parameter), gain, isPitch: false));
        }
        int pan = row.Pan is null ? -1 : GetParameter(row.Pan);
        // The pan comes first and repeats are dropped: pan 0 with curves for 1, 1 and 0 gives 0,
        // 1. The limit below therefore counts different parameters, not curves.
        int[] follows = [.. (pan < 0 ? [] : new[] { pan }).Concat(changes.Select(static curve => curve.Parameter)).Distinct()];
        (string? picker, float[]? from) = row.Pick.FirstOrDefault();
        if (follows.Length > Voice.MostFollowed) throw Wrong($"at most {Voice.MostFollowed} parameters can shape it");
        if (row.Voices < 1) throw Wrong("\"voices\" is 1 or more; a silent entry has no files");
        // ParameterCurve.At reads the first point and both its numbers without a test, so empty or
        // short points must be stopped here.
        if (row.Change.Values.SelectMany(static change => new[] { change.Pitch, change.Gain }).Any(static points => points is not null && (points.Length == 0 || points.Any(static point => point.Length != 2))))
            throw Wrong("\"change\" needs points of two numbers, like [[0, -6], [10, 0]]");
        if (row.Pick.Count > 1 || (from is not null && from.Length != row.Files.Length)) throw Wrong("\"pick\" names one parameter, with as many numbers as there are files");
        return new SoundRules
        {
            Files = [.. row.Files.Select(file => GetFile(Path.Combine("effects", file)))],
            Gain = row.Gain,
            Pan = pan,
            Pitch = row.Pitch,
            Loop = row.Loop,
            Changes = [.. changes],
            Follows = follows,
            Picker = picker is null ? -1 : GetParameter(picker),
            PickFrom = from ?? [],
            Voices = row.Voices,
            Gap = row.Gap,
            Duck = row.Duck,
            Also = [.. row.Also.Select(GetEntry)],
            Stops = Set(row.Stops),
            Fade = row.Fade,
            Holds = Set(row.Holds),
            Frees = Set(row.Frees),
            Resets = [.. row.Resets.Select(GetParameter)],
        };

        ContentException Wrong(string fault) => new(Path.Combine(folder, table + ".json"), name, fault + ".");
    }

    /// <summary>
    /// The star means all only when it stands alone; in a longer list it is looked up like any
    /// other name.
    /// </summary>
    private EntrySet Set(string[] names) => names is [All] ? new EntrySet(true, []) : new EntrySet(false, [.. names.Select(GetEntry)]);
}
