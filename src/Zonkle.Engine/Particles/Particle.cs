using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Particles;

/// <summary>One particle, in the space of its system: its node's or, with InWorld, the world's.</summary>
public struct Particle
{
    public Vector3 Position;
    public Vector2 Velocity;

    /// <summary>1 is the size at which the sprite was drawn.</summary>
    public float Size;

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Angle;

    /// <summary>Degrees a second.</summary>
    public float Spin;

    /// <summary>Turns a second about an upright axis, by which chips and coins flash their narrow side.</summary>
    public float Tumble;

    public Color Color;

    /// <summary>Which of the system's sprites it shows.</summary>
    public int Sprite;

    public float Lifetime;

    /// <summary>Seconds left; 0 or less ends the particle.</summary>
    public float RemainingLifetime;
}
