using Zonkle.Game.Board.Balls;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>The bucket's outline and what counts as caught.</summary>
public sealed partial class Bucket
{
    /// <summary>A deep cup. x runs across the back picture; y is in picture heights, 0 and -1 being its edges.</summary>
    private static readonly Vector2[] OpenBucketPoints =
    [
        new(0f, -6f), new(0f, -1f), new(0.12f, -0.3f), new(0.12f, -0.65f), new(0.12f, -1f), new(0.18f, -5f),
        new(0.82f, -5f), new(0.88f, -1f), new(0.88f, -0.65f), new(0.88f, -0.3f), new(1f, -1f), new(1f, -6f),
    ];

    /// <summary>The same with a flat top between the lips.</summary>
    private static readonly Vector2[] ClosedBucketPoints =
    [
        new(0f, -6f), new(0f, -1f), new(0.12f, -0.3f), new(0.88f, -0.3f), new(1f, -1f), new(1f, -6f),
    ];

    /// <summary>The dragged cart: posts at its sides and a flat top between them.</summary>
    private static readonly Vector2[] DraggableBucketPoints =
    [
        new(0f, -6f), new(0f, 0.5f), new(0.12f, -0.4f), new(0.88f, -0.4f), new(1f, 0.5f), new(1f, -6f),
    ];

    /// <summary>The back picture's width and height, measured once: what scales the bucket later leaves its outline alone.</summary>
    private Vector2? _bucketDimensions;
    private DromVector2 _innerXOffsets;
    private DromVector2 _innerYOffsets;

    public override void CreatePhysicsObject(PhysWorld world)
    {
        if (_physShape is not null)
        {
            AddShapeIfCollisionsEnabled(world);
        }
        else
        {
            List<DromVector2> outline = TransformPoints(isManuallyControlled ? DraggableBucketPoints : isOpen ? OpenBucketPoints : ClosedBucketPoints);
            PhysShapePoly shape = world.CreateShape_Poly(false, outline.Count + 1);
            shape.SetUserData(this);
            shape.InitFromPoints(outline);
            _physShape = shape;
        }
        Vector3 position = Node.Position;
        _physShape.SetPos(position.X, position.Y);
    }

    /// <summary>Whether a shape's place lies between the lips and below them; its size doesn't count.</summary>
    public bool ContainsPhysShape(PhysShape physShape)
    {
        Vector3 position = Node.Position;
        float x = physShape.GetXPos() - position.X;
        float y = physShape.GetYPos() - position.Y;
        return _activated && x >= _innerXOffsets.x && x <= _innerXOffsets.y && y >= _innerYOffsets.x && y <= _innerYOffsets.y;
    }

    /// <summary>A cart stays where the player puts it, so the guide can tell that it will catch the ball.</summary>
    public override bool EndsGuide(Ball ball) => isManuallyControlled && ball.GetPhysShape() is { } shape && ContainsPhysShape(shape);

    public void SetCollidable(bool on) => _physShape?.SetCollidable(on);

    private List<DromVector2> TransformPoints(Vector2[] points)
    {
        Vector2 size = _bucketDimensions ??= bucket_sprite_back.Require<SpriteRenderer>().DrawnBounds.Size;
        _innerXOffsets = isManuallyControlled ? new DromVector2(minecartCatchingArea.Min.X, minecartCatchingArea.Max.X) : new DromVector2(-0.38f * size.X, 0.38f * size.X);
        _innerYOffsets = isManuallyControlled ? new DromVector2(minecartCatchingArea.Min.Y, minecartCatchingArea.Max.Y) : new DromVector2(-4.5f * size.Y, -0.5f * size.Y);
        var outline = new List<DromVector2>(points.Length);
        foreach (Vector2 point in points) outline.Add(new DromVector2((point.X - 0.5f) * size.X, (point.Y + 0.5f) * size.Y));
        return outline;
    }

    private void DropShape()
    {
        if (Managers.physLibManager.world is { } world) RemoveShape(world);
        _physShape = null;
    }
}
