namespace Zonkle.Game.Masters;

/// <summary>How a growing ball behaves and looks at one of its sizes.</summary>
public sealed class BallParameters
{
    [Within(0, 2)] public float restitution = 1f;

    /// <summary>Seconds until a peg that it hit is gone.</summary>
    [Within(0.01, 60)] public float pegCrumbleDelay = 0.1f;

    /// <summary>Share of its speed that the ball keeps when it grows to this size.</summary>
    [Within(0, 5)] public float ballVelocityFactor = 1f;

    /// <summary>"" and a scale of 0 keep what the last size had.</summary>
    public string overrideSpriteName = "";
    public Vector3 overrideSpriteScale;

    /// <summary>World units, and hits for each peg and thing within them.</summary>
    [Within(0, 20)] public float explosionRadius = 1.5f;
    [Within(0, 20)] public int explosionHits = 2;

    public Template? explosionFX;
    [Within(0, 10)] public float explosionAnimScale = 1f;
}
