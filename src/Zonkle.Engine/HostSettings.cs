using Zonkle.Engine.Audio;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine;

/// <summary>What a host is started with; everything has a silent default.</summary>
public sealed record HostSettings
{
    /// <summary>The window, or null to run without one.</summary>
    public IDisplay? Display { get; init; }

    /// <summary>Makes what plays the sounds of a folder; null for a silent game.</summary>
    public Func<string, ISoundEngine>? OpenSound { get; init; }

    /// <summary>Where scenes, templates, texts and packed art lie; null looks beside the program and above it.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>Where saves and caches go.</summary>
    public string DataFolder { get; init; } = "";

    public int Seed { get; init; } = Environment.TickCount;
}
