namespace Zonkle.Game.Masters;

/// <summary>Soda that shoots up from the bucket and falls back, drifting on as the bucket moved.</summary>
public sealed class SodaSpray : SmashingFlight
{
    // Settings

    /// <summary>World units around it.</summary>
    [Within(0, 10)] public float collisionRadius = 1f;

    /// <summary>World units and seconds, up and down again.</summary>
    [Within(0, 20)] public float launchHeight = 3f;
    [Within(0.1, 30)] public float launchDuration = 5f;

    public float bucketVelocityMultiplier = 1f;

    // State

    private Vector3 _startPosition;
    private float _xVelocity;
    private float _elapsed;

    public override void OnStart()
    {
        Bucket bucket = Managers.objectRegistry.bucket!;
        _startPosition = bucket.Node.Position with { Z = Node.Position.Z };
        _xVelocity = bucket.GetBucketVelocity() * bucketVelocityMultiplier;
        Node.Position = _startPosition;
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
        HitSurroundings(collisionRadius, useCircleRadii: false, pegCrumbleDelay: 0f);
    }
}
