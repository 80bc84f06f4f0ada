using Zonkle.Engine.Content;

namespace Zonkle.Engine.Animation;

public enum ClipLoop { Once, Loop, PingPong }

/// <summary>Sprites shown one after the other; a file in clips/ holds those of one kind of thing by their names.</summary>
public sealed record SpriteClip
{
    public string Name { get; internal set; } = "";

    /// <summary>Names of sprites. A name given twice is shown twice as long.</summary>
    public string[] Frames { get; init; } = [];

    /// <summary>Frames a second.</summary>
    [Within(0.01, 120)]
    public float Rate { get; init; } = 30f;

    public ClipLoop Loop { get; init; }

    /// <summary>Seconds of one play-through.</summary>
    public float Length => Frames.Length / Rate;
}
