using Zonkle.Engine.Splines;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Pegs;

/// <summary>
/// Bricks. On a circle, an oval or a spline a brick bends with its path: one list of cross-sections gives both the
/// mesh that is drawn and the outline that balls bounce off.
/// </summary>
public sealed partial class Peg
{
    private const int Segments = 6;

    /// <summary>Bricks on paths with gaps up to this length lie end to end.</summary>
    private const float EndToEnd = 0.01f;

    // Settings

    /// <summary>The path that the peg was laid on; its node is the peg's parent.</summary>
    public PegPath? path;

    /// <summary>Where the brick starts on a spline, in the path's measures.</summary>
    public float pathStartDistance;

    /// <summary>Bends a circular brick to this radius instead of its path's; 0 for the path's.</summary>
    public float overrideCurveRadius;

    /// <summary>Stretches circular bricks so that a whole number of them closes the circle.</summary>
    public bool ensureEvenDivisionOfCircle = true;

    /// <summary>How much of its oval the brick covers, and where it starts, as the oval's own angles.</summary>
    public float radians;

    public float startRadians;

    /// <summary>How far, and in which direction, the brick lies from its oval's centre.</summary>
    public float distToOvalCenter;

    public Vector3 vectorToCenter;

    /// <summary>Bends like a brick of a circle, without a circular path.</summary>
    public bool stampedBrick;

    // State

    private bool _shouldBuildBrick;
    private Vector3[]? _collisionVerts;

    /// <summary>The radius to which a circular brick was bent last.</summary>
    public float radius { get; private set; }

    /// <summary>Bends the brick along its path; straight bricks and round pegs stay as they are.</summary>
    public void BuildBrick(bool markPhysicsDirty)
    {
        if (!_shouldBuildBrick) return;
        Span<Section> sections = stackalloc Section[Segments + 1];
        if (path is PegPathCurve curve) BuildBrickOnCurve(sections, curve);
        else if (path is PegPathOval oval) BuildBrickOnOval(sections, oval);
        else BuildBrickOnCircle(sections);

        // From the path's measures to the brick's own.
        Matrix4x4.Invert(Node.ToWorld, out Matrix4x4 toLocal);
        toLocal = Node.Parent!.ToWorld * toLocal;
        foreach (ref Section section in sections)
            section = new Section(Vector3.Transform(section.Outer, toLocal), Vector3.Transform(section.Inner, toLocal));
        DrawCurve(sections);
        SetBacking(sections);
        GenerateCollisionVerts(sections);
        if (markPhysicsDirty) MarkDirty();
    }

    /// <summary>The two sides of the brick at one place of its length.</summary>
    private readonly record struct Section(Vector3 Outer, Vector3 Inner)
    {
        public Vector3 Middle => (Outer + Inner) / 2f;

        public Vector3 Side => Outer - Inner;

        public static Section Around(Vector3 middle, Vector3 side, float halfThickness) =>
            new(middle + side * halfThickness, middle - side * halfThickness);
    }

    private float Length => _boxCollider!.Size.X * MathF.Abs(Node.LocalScale.X);

    private float HalfThickness => _boxCollider!.Size.Y * MathF.Abs(Node.LocalScale.Y) * (path?.customBrickYScale ?? 1f) * 0.5f;

    private void SetUpBrick()
    {
        _sprite.Sprite = isIndestructible ? IndestructibleSprite : "brick0";
        _sprite.Size = _boxCollider!.Size * PictureSize;
        _sprite.FlipX = _sprite.FlipY = IsUpsideDown;
        _shouldBuildBrick = path is { IsCurved: true } || stampedBrick;
        if (_backing is null) AddBrickParts();
        Vector3 end = new(_boxCollider.Size.X / 2f, 0f, 0f);
        SetBacking([Section.Around(-end, Vector3.UnitY, _boxCollider.Size.Y / 2f), Section.Around(end, Vector3.UnitY, _boxCollider.Size.Y / 2f)]);
        RefreshAlpha();
    }

    // Bending, in the path's own measures

    private void BuildBrickOnCurve(Span<Section> sections, PegPathCurve curve)
    {
        Spline spline = curve.Node.Require<Spline>();
        Matrix4x4.Invert(curve.Node.ToWorld, out Matrix4x4 toPath);
        float scale = MathF.Abs(curve.Node.WorldScale.X);
        for (int i = 0; i <= Segments; i++)
        {
            float at = spline.ParameterAtDistance((pathStartDistance + Length * i / Segments) * scale);
            Vector3 middle = Vector3.Transform(spline.PointAt(at), toPath);
            Vector3 side = Vector3.Normalize(Vector3.TransformNormal(spline.UpAt(at), toPath));
            sections[i] = Section.Around(middle, side, HalfThickness);
        }
    }

    private void BuildBrickOnOval(Span<Section> sections, PegPathOval oval)
    {
        Vector3 direction = vectorToCenter.Length() > 1e-5f ? Vector3.Normalize(vectorToCenter) : Vector3.Zero;
        BendAlongEllipse(sections, Node.LocalPosition - direction * distToOvalCenter, oval.ovalWidth, oval.ovalHeight, startRadians, radians);
    }

    private void BuildBrickOnCircle(Span<Section> sections)
    {
        var circle = path as PegPathCircle;
        radius = overrideCurveRadius != 0f ? overrideCurveRadius : circle?.radius ?? 1f;
        float length = Length;
        float circumference = MathF.Abs(radius) * MathF.Tau;
        if (circle is { distanceBetweenPegs: <= EndToEnd } && ensureEvenDivisionOfCircle)
            length += circumference % length / MathF.Truncate(circumference / length);
        radians = length / circumference * MathF.Tau;

        (float sin, float cos) = MathF.SinCos(Node.LocalAngle * (MathF.PI / 180f));
        Vector3 fromCenter = radius * new Vector3(-sin, cos, 0f);
        float middle = MathF.Atan2(fromCenter.Y, fromCenter.X);
        BendAlongEllipse(sections, Node.LocalPosition - fromCenter, MathF.Abs(radius), MathF.Abs(radius), middle - radians / 2f, radians);
    }

    private void BendAlongEllipse(Span<Section> sections, Vector3 center, float width, float height, float start, float extent)
    {
        for (int i = 0; i <= Segments; i++)
        {
            (float sin, float cos) = MathF.SinCos(start + extent * i / Segments);
            var place = new Vector3(width * cos, height * sin, 0f);
            var side = Vector3.Normalize(new Vector3(cos / width, sin / height, 0f));
            sections[i] = Section.Around(center + place, side, HalfThickness);
        }
    }

    // What collides

    /// <summary>Along the inner side, back along the outer one, and closed.</summary>
    private void GenerateCollisionVerts(ReadOnlySpan<Section> sections)
    {
        _collisionVerts ??= new Vector3[2 * sections.Length + 1];
        for (int i = 0; i < sections.Length; i++)
        {
            _collisionVerts[i] = sections[i].Inner;
            _collisionVerts[^(i + 2)] = sections[i].Outer;
        }
        _collisionVerts[^1] = _collisionVerts[0];
    }

    private void CreateBrickShape(PhysWorld world)
    {
        if (_shouldBuildBrick && _collisionVerts is null) BuildBrick(false);
        if (_collisionVerts is { } bent) PlaceOutline(world, bent);
        else PlaceBox(world, _boxCollider!.Size);
    }
}
