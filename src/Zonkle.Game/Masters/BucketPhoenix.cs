using Zonkle.Engine.Shapes;

namespace Zonkle.Game.Masters;

/// <summary>A rocket that smashes whatever lies on its way up.</summary>
public sealed class BucketPhoenix : SmashingFlight
{
    // Settings

    /// <summary>World units a second, on average: it starts fast.</summary>
    [Within(0.1, 100)] public float flightSpeed = 5f;

    /// <summary>Flies this far, in world units; 0 for the top of the screen.</summary>
    [Within(0, 50)] public float limitedYDistance;

    /// <summary>Seconds until a peg that it hit is gone.</summary>
    [Within(0.01, 10)] public float pegCrumbleDelay = 0.1f;

    /// <summary>Its size at the start, as a share of its own.</summary>
    [Within(0.01, 1)] public float startScale = 0.1f;

    // State

    private float _collisionRadius;
    private Vector3 _start;
    private Vector3 _way;
    private Vector3 _scale;
    private float _flightTime = 1f;
    private float _elapsed;

    /// <summary>Sends it off; it is destroyed at the end of its flight.</summary>
    /// <param name="spawnPosition">World units.</param>
    /// <param name="angle">Degrees from straight up.</param>
    public void Activate(Vector3 spawnPosition, float angle)
    {
        SphereCollider collider = Node.Require<SphereCollider>();
        _collisionRadius = collider.WorldRadius;
        collider.Enabled = false;
        float top = Host.Service<Painter>().MainCamera?.VisibleBounds.Max.Y ?? spawnPosition.Y;
        float height = limitedYDistance > 0f ? limitedYDistance : top - spawnPosition.Y;
        _way = new Vector3(-height * MathF.Tan(angle * MathF.PI / 180f), height, 0f);
        _flightTime = MathF.Max(_way.Length() / flightSpeed, 0.01f);
        _start = spawnPosition with { Z = Node.Position.Z };
        _scale = Node.LocalScale;
        Node.Rotate(new Vector3(0f, 0f, angle));
        Fly(0f);
    }

    public override void OnUpdate()
    {
        _elapsed += Clock.Delta;
        if (_elapsed >= _flightTime)
        {
            // After a total miss the coin ends the shot without waiting for the rocket, so its pegs are cleared here.
            if (Managers.boardManager.state == BoardManager.State.ShotComplete) Managers.pegManager.CrumbleBoard();
            Host.Destroy(Node);
            return;
        }
        Fly(_elapsed / _flightTime);
        HitSurroundings(_collisionRadius, useCircleRadii: true, pegCrumbleDelay);
    }

    private void Fly(float part)
    {
        Node.Position = _start + _way * MathF.Sin(part * MathF.PI / 2f);
        Node.LocalScale = _scale * MathF.Min(1f, float.Lerp(startScale, 1f, part * 3f));
    }
}
