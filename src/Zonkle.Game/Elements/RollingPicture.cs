using Zonkle.Engine.Shapes;

namespace Zonkle.Game.Elements;

/// <summary>Turns the picture of something loose as it rolls, and rocks it upright when it comes to rest. Belongs below the element.</summary>
public sealed class RollingPicture : Component
{
    private const float GripSpeed = 0.6f;
    private const float Grip = 18f;

    private float _speed;

    /// <summary>Negative when it is mirrored: it then turns the other way.</summary>
    private float _radius;
    private Vector3 _lastPosition;

    // Settings

    /// <summary>How strongly it rights itself: the square of its swings in radians a second.</summary>
    [Within(0, 500)]
    public float uprightPull = 70f;

    /// <summary>Share of its swing that it loses in a second, roughly.</summary>
    [Within(0, 20)]
    public float damping = 3f;

    public override void OnStart()
    {
        Node parent = Node.Parent!;
        Enabled = parent.Require<LooseElement>().isDynamicPhysicsObject;
        _radius = parent.Require<SphereCollider>().WorldRadius * MathF.Sign(parent.LocalScale.X * parent.LocalScale.Y);
        _lastPosition = parent.Position;
    }

    public override void OnUpdate()
    {
        float dt = Clock.Delta;
        if (dt <= 0f) return;
        Vector3 way = Node.Parent!.Position - _lastPosition;
        _lastPosition = Node.Parent.Position;
        float speed = way.Length() / dt;
        float grip = Grip * MathF.Min(1f, speed / GripSpeed);
        float angle = float.DegreesToRadians(Node.LocalAngle);
        _speed += ((-way.X / (dt * _radius) - _speed) * grip - uprightPull * MathF.Sin(angle) - damping * _speed) * MathF.Min(dt, 0.02f);
        Node.LocalAngle += float.RadiansToDegrees(_speed * dt);
    }
}
