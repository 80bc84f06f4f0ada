using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Tweens;

public enum TweenKind
{
    /// <summary>Only reports numbers, from <see cref="TweenSettings.From"/> to <see cref="TweenSettings.To"/>'s x.</summary>
    Value,

    MoveTo,

    /// <summary>By a distance in world measures, along the node's own axes or, with InWorld, the world's.</summary>
    MoveBy,

    /// <summary>To angles in degrees, the short way round.</summary>
    RotateTo,

    RotateBy,

    /// <summary>To a local scale; z stays when it is given as 0.</summary>
    ScaleTo,

    /// <summary>Takes a scale at once and grows back to the one it had.</summary>
    ScaleFrom,

    /// <summary>All four channels of what the node draws.</summary>
    ColorTo,

    /// <summary>Only the alpha of <see cref="TweenSettings.Color"/>.</summary>
    FadeTo,

    /// <summary>Swings by an amount and comes back to the value found at its start.</summary>
    PunchScale,

    PunchPosition,

    PunchRotation,

    /// <summary>Jumps about within an amount that shrinks to nothing (a looping shake keeps it), then comes back.</summary>
    Shake,
}

public enum TweenLoop { Once, Repeat, PingPong }

/// <summary>A tween as templates write it down.</summary>
public sealed record TweenSettings
{
    public TweenKind Kind { get; init; }

    /// <summary>The name by which others stop it; each node has its own names.</summary>
    public string Name { get; init; } = "";

    /// <summary>The place, angles, scale, distance or amount, depending on the kind.</summary>
    public Vector3 To { get; init; }

    /// <summary>Where a value starts.</summary>
    public float From { get; init; }

    public Color Color { get; init; } = Color.White;

    [Within(0, 3600)]
    public float Seconds { get; init; } = 1f;

    [Within(0, 3600)]
    public float Delay { get; init; }

    public Ease Ease { get; init; }

    public TweenLoop Loop { get; init; }

    /// <summary>Positions and angles are the world's instead of the parent's.</summary>
    public bool InWorld { get; init; }

    /// <summary>Goes on while the game is paused, at full speed in slow motion.</summary>
    public bool IgnoreTimeScale { get; init; }
}
