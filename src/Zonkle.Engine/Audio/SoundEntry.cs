namespace Zonkle.Engine.Audio;

/// <summary>A name that can be posted. Its rules are there while its table is loaded.</summary>
internal sealed class SoundEntry(string name)
{
    private volatile SoundRules? _rules;

    public string Name { get; } = name;

    public SoundRules? Rules
    {
        get => _rules;
        set => _rules = value;
    }

    // Only the mixer reads and writes these.

    public double LastStart { get; set; } = double.NegativeInfinity;

    public int LastVariant { get; set; } = -1;
}

/// <summary>What an entry does, with all names looked up. The mixer's thread reads it, so it never changes.</summary>
internal sealed record SoundRules
{
    public required SoundFile[] Files { get; init; }
    public required float Gain { get; init; }

    /// <summary>The parameter that places the sound between left and right; -1 for the middle.</summary>
    public required int Pan { get; init; }
    public required float Pitch { get; init; }
    public required bool Loop { get; init; }
    public required ParameterCurve[] Changes { get; init; }

    /// <summary>Every parameter that shapes the sound while it plays, beginning with the one that places it.</summary>
    public required int[] Follows { get; init; }

    /// <summary>
    /// The parameter that picks a file, or -1, and for each file the value from which on it is picked.
    /// </summary>
    public required int Picker { get; init; }
    public required float[] PickFrom { get; init; }
    public required int Voices { get; init; }
    public required double Gap { get; init; }
    public required float Duck { get; init; }
    public required SoundEntry[] Also { get; init; }
    public required EntrySet Stops { get; init; }
    public required float Fade { get; init; }
    public required EntrySet Holds { get; init; }
    public required EntrySet Frees { get; init; }
    public required int[] Resets { get; init; }
}

/// <summary>Some entries, or all.</summary>
internal readonly record struct EntrySet(bool All, SoundEntry[] Entries)
{
    public bool IsEmpty => !All && Entries.Length == 0;

    public bool Contains(SoundEntry entry) => All || Array.IndexOf(Entries, entry) >= 0;
}

/// <summary>Straight lines between points, held beyond them.</summary>
internal sealed class ParameterCurve(int parameter, float[][] points, bool isPitch)
{
    public int Parameter { get; } = parameter;

    /// <summary>Semitones; otherwise decibels.</summary>
    public bool IsPitch { get; } = isPitch;

    public float At(float value)
    {
        if (value <= points[0][0]) return points[0][1];
        for (int i = 1; i < points.Length; i++)
        {
            if (value > points[i][0]) continue;
            float part = (value - points[i - 1][0]) / (points[i][0] - points[i - 1][0]);
            return float.Lerp(points[i - 1][1], points[i][1], part);
        }
        return points[^1][1];
    }
}
