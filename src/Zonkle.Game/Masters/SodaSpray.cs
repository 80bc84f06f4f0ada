using Zonkle.Game.Elements;

namespace Zonkle.Game.Masters;

/// <summary>Soda that shoots up from the bucket and falls back, drifting on as the bucket moved.</summary>
public sealed class SodaSpray : SmashingFlight
{
    private const float MostLean = 25f;

    // Settings

    /// <summary>World units around it.</summary>
    [Within(0, 10)] public float collisionRadius = 1f;

    /// <summary>World units and seconds, up and down again.</summary>
    [Within(0, 20)] public float launchHeight = 3f;
    [Within(0.1, 30)] public float launchDuration = 5f;

    public float bucketVelocityMultiplier = 1f;

    /// <summary>The fountain's picture, which is stretched from the bucket up to this node, and its height at scale 1 in world units.</summary>
    public Node? fountain;
    [Within(0.1, 50)] public float fountainHeight = 4f;

    // State

    private Bucket _bucket = null!;
    private Vector3 _startPosition;
    private float _xVelocity;
    private float _elapsed;

    public override void OnStart()
    {
        _bucket = Managers.objectRegistry.bucket!;
        _startPosition = _bucket.Node.Position with { Z = Node.Position.Z };
        _xVelocity = _bucket.GetBucketVelocity() * bucketVelocityMultiplier;
        Node.Position = _startPosition;
        StretchFountain();
    }

    public override void OnUpdate()
    {
        _elapsed += Clock.Delta;
        if (_elapsed >= launchDuration)
        {
            Host.Destroy(Node);
            return;
        }
        Node.Position = _startPosition + new Vector3(_elapsed * _xVelocity, launchHeight * MathF.Sin(_elapsed / launchDuration * MathF.PI), 0f);
        StretchFountain();
        HitSurroundings(collisionRadius, useCircleRadii: false, pegCrumbleDelay: 0f);
    }

    /// <summary>The fountain's foot stays in the bucket, which moves on. So the fountain leans, and in the end sinks back into the bucket.</summary>
    private void StretchFountain()
    {
        if (fountain is null) return;
        Vector3 foot = _bucket.Node.Position with { Z = fountain.Position.Z };
        Vector3 way = Node.Position - foot;
        float height = way.Y / fountainHeight;
        fountain.Position = foot;
        fountain.LocalAngle = Math.Clamp(-float.RadiansToDegrees(MathF.Atan2(way.X, way.Y)), -MostLean, MostLean);
        fountain.LocalScale = new Vector3(MathF.Min(1f, 0.4f + height), height, 1f);
    }
}
