using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zonkle.Engine.Audio;

/// <summary>One entry of a table as it is written; content/sound/README.md explains the fields.</summary>
internal sealed record SoundRow
{
    public required string[] Files { get; init; }
    public float Gain { get; set; }
    public string? Pan { get; set; }
    public float Pitch { get; set; }
    public bool Loop { get; set; }
    public Dictionary<string, SoundChange> Change { get; set; } = [];
    public Dictionary<string, float[]> Pick { get; set; } = [];
    public int Voices { get; set; } = 4;
    public float Gap { get; set; } = 0.03f;
    public float Duck { get; set; }
    public string[] Also { get; set; } = [];
    public string[] Stops { get; set; } = [];
    public float Fade { get; set; } = 0.1f;
    public string[] Holds { get; set; } = [];
    public string[] Frees { get; set; } = [];
    public string[] Resets { get; set; } = [];
}

/// <summary>What a parameter does to a sound: points of value and semitones, and of value and decibels.</summary>
internal sealed record SoundChange
{
    public float[][]? Pitch { get; set; }
    public float[][]? Gain { get; set; }
}

/// <summary>The sections of the music. Every one is whole bars long and repeats without a seam.</summary>
internal sealed record MusicFile
{
    public required int BeatFrames { get; init; }
    public required int BarBeats { get; init; }

    /// <summary>The group of switches whose values are the sections' names.</summary>
    public required string Switch { get; init; }

    /// <summary>The events that start and end the music.</summary>
    public required string Start { get; init; }
    public required string Stop { get; init; }
    public required Dictionary<string, MusicRow> Sections { get; init; }
}

internal sealed record MusicRow
{
    /// <summary>Told to the game when the section begins.</summary>
    public required string Cue { get; init; }
    public MusicEntrance Enter { get; set; }

    /// <summary>Seconds in which the section before fades out.</summary>
    public float Fade { get; set; }
}

/// <summary>When a section follows the one that plays.</summary>
internal enum MusicEntrance { Bar, Beat, Now }

/// <summary>How all sounds come together.</summary>
internal sealed record MixFile
{
    /// <summary>Parameters from 0 to 100.</summary>
    public required string EffectsVolume { get; init; }
    public required string MusicVolume { get; init; }

    /// <summary>
    /// How far from the middle a thing must be for its sound to come as far from that side as it ever does.
    /// </summary>
    public required float PanReach { get; init; }

    /// <summary>Decibels by which the music steps back, by group and value of the game's states.</summary>
    public Dictionary<string, Dictionary<string, float>> Quieter { get; set; } = [];
}

/// <summary>
/// Readers generated at build time, strict about fields they don't know. They overwrite the default of an init-only
/// property, so properties with a default have a setter.
/// </summary>
[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    ReadCommentHandling = JsonCommentHandling.Skip,
    UseStringEnumConverter = true)]
[JsonSerializable(typeof(Dictionary<string, SoundRow>))]
[JsonSerializable(typeof(MusicFile))]
[JsonSerializable(typeof(MixFile))]
internal sealed partial class SoundJson : JsonSerializerContext;
