namespace Zonkle.Game.Presentation.Audio;

/// <summary>The pegs of a shot climb a scale. The music says which: each of its sections announces a key.</summary>
public sealed partial class MusicManager
{
    private const string DefaultKey = "D-Major-50-93";
    private const int HighestNote = 127;

    private static readonly string[] NoteNames = ["C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"];

    private static readonly Dictionary<string, string> Sharps = new()
    {
        ["Db"] = "C#", ["Eb"] = "D#", ["Gb"] = "F#", ["Ab"] = "G#", ["Bb"] = "A#", ["Cb"] = "B", ["Fb"] = "E",
    };

    /// <summary>A name, a colon and the steps from note to note in semitones, like "Major:2 2 1 2 2 2 1".</summary>
    public string[] Scales = [];

    private readonly Dictionary<string, int[]> _scales = [];
    private readonly List<int> _currentScale = [];

    /// <summary>The note on which each shot begins; -1 until a key was announced.</summary>
    private int _firstNote = -1;

    /// <summary>The last note of this shot; -1 before its first.</summary>
    private int _pegNote = -1;

    /// <summary>The MIDI note of the next peg that is hit.</summary>
    public int GetPegHitMidiNote()
    {
        if (_firstNote < 0) GenerateKey(DefaultKey);
        return _pegNote = _pegNote < 0 ? _firstNote : FindNextMidiNoteInScale(_pegNote);
    }

    /// <summary>The next note above one; the highest repeats. Without a scale it stays on the first.</summary>
    public int FindNextMidiNoteInScale(int currentNote)
    {
        if (_currentScale.Count == 0) return _firstNote;
        int place = _currentScale.BinarySearch(currentNote);
        // For a note between two others the search gives the complement of the upper one's place.
        return _currentScale[Math.Min(place >= 0 ? place + 1 : ~place, _currentScale.Count - 1)];
    }

    /// <summary>Takes a key like "D-Major-50-93": root, scale, the first note of a shot and the last one.</summary>
    public void GenerateKey(string Key)
    {
        _currentScale.Clear();
        string[] parts = Key.Split('-', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length != 4 || !int.TryParse(parts[2], out int first) || !int.TryParse(parts[3], out int last))
        {
            ZDebug.LogError("AUDIO: Incorrect Marker Message Formatting: " + Key);
            return;
        }
        _firstNote = first;
        if (!_scales.TryGetValue(parts[1], out int[]? steps))
        {
            ZDebug.LogError("AUDIO: Scale Not Found: " + parts[1]);
            return;
        }
        string root = Sharps.GetValueOrDefault(parts[0], parts[0]);
        int note = Array.IndexOf(NoteNames, root);
        if (note < 0)
        {
            ZDebug.LogError("AUDIO: Key Not Found: " + root);
            return;
        }
        for (int i = 0; note <= Math.Min(last, HighestNote); i++)
        {
            _currentScale.Add(note);
            note += steps[i % steps.Length];
        }
    }

    private void ReadScales()
    {
        foreach (string scale in Scales)
        {
            string[] parts = scale.Split(':', StringSplitOptions.RemoveEmptyEntries);
            int[] steps = [.. parts.ElementAtOrDefault(1)?.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static step => int.TryParse(step, out int value) ? value : 0) ?? []];
            if (steps.Length == 0 || steps.Min() <= 0) ZDebug.LogError($"AUDIO: The scale '{scale}' needs steps of 1 or more.");
            else _scales.TryAdd(parts[0], steps);
        }
    }

    private void PostMusicEvent(string EventName) => Host.Sound.PostMusic(EventName, Node, MusicCallback);

    /// <summary>The music gives a cue: an event that belongs to it, or a new key.</summary>
    private void MusicCallback(string cue)
    {
        if (DebugText) ZDebug.LogError("AUDIO: New User Cue String: " + cue);
        if (cue.Length == 0) return;
        if (cue.StartsWith("Play_", StringComparison.Ordinal) || cue.StartsWith("Stop_", StringComparison.Ordinal)) PostMusicEvent(cue);
        else GenerateKey(cue);
    }
}
