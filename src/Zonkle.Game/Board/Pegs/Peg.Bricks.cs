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

    /// <summary>Where the lamp hangs: which long side and which end of a brick have the highlight.</summary>
    private static readonly Vector2 LampForSides = new(-0.6f, 0.8f);

    private static readonly Vector2 LampForEnds = new(-0.8f, 0.6f);

    /// <summary>The pictures of bricks have an empty rim, which keeps their edges smooth at any angle: their size as a multiple of the brick's.</summary>
    private static readonly Vector2 PictureSize = new(82f / 78f, 34f / 30f);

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
    private MeshRenderer? _curve;
    private BrickBacking? _backing;
    private SpriteRenderer? _shine;
    private int _shineMoveCount = -1;
    private Vector3[]? _collisionVerts;

    /// <summary>The radius to which a circular brick was bent last.</summary>
    public float radius { get; private set; }

    /// <summary>Bends the brick along its path; straight bricks and round pegs stay as they are.</summary>
    public void BuildBrick(bool markPhysicsDirty)
    {
        if (!_shouldBuildBrick) return;
        Span<Section> sections = stackalloc Section[Segments + 1];
        if (path is PegPathCurve curve) BendAlongSpline(sections, curve);
        else if (path is PegPathOval oval) BendAlongOval(sections, oval);
        else BendAlongCircle(sections);

        // From the path's measures to the brick's own.
        Matrix4x4.Invert(Node.ToWorld, out Matrix4x4 toLocal);
        toLocal = Node.Parent!.ToWorld * toLocal;
        foreach (ref Section section in sections)
            section = new Section(Vector3.Transform(section.Outer, toLocal), Vector3.Transform(section.Inner, toLocal));
        DrawCurve(sections);
        SetBacking(sections);
        SetOutline(sections);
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
        _shouldBuildBrick = path is { IsCurved: true } || stampedBrick;
        if (_backing is null)
        {
            Node behind = Host.Scenes.Create("Backing", Node);
            behind.LocalPosition = new Vector3(0f, 0f, 0.05f);
            _backing = behind.Add<BrickBacking>();
            _shine = Host.Scenes.Create("Shine", Node).Add<SpriteRenderer>();
            _shine.Sprite = "brick-shine";
        }
        Vector3 end = new(_boxCollider.Size.X / 2f, 0f, 0f);
        SetBacking([Section.Around(-end, Vector3.UnitY, _boxCollider.Size.Y / 2f), Section.Around(end, Vector3.UnitY, _boxCollider.Size.Y / 2f)]);
        RefreshAlpha();
    }

    // Bending, in the path's own measures

    private void BendAlongSpline(Span<Section> sections, PegPathCurve curve)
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

    private void BendAlongOval(Span<Section> sections, PegPathOval oval)
    {
        Vector3 direction = vectorToCenter.Length() > 1e-5f ? Vector3.Normalize(vectorToCenter) : Vector3.Zero;
        BendAlongEllipse(sections, Node.LocalPosition - direction * distToOvalCenter, oval.ovalWidth, oval.ovalHeight, startRadians, radians);
    }

    private void BendAlongCircle(Span<Section> sections)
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

    // What is drawn

    private void DrawCurve(ReadOnlySpan<Section> sections)
    {
        if (_curve is null)
        {
            _curve = Node.Add<MeshRenderer>();
            ApplyVisibility();
        }
        Mesh mesh = _curve.Mesh;
        mesh.SetSize(2 * sections.Length, 6 * Segments);
        // On circles and ovals the picture must not be mirrored.
        bool runsLeft = RunsLeft(sections);
        for (int i = 0; i < sections.Length; i++)
        {
            Section section = sections[i];
            Vector3 rim = section.Side * ((PictureSize.Y - 1f) / 2f);
            float along = 0.5f + ((float)(runsLeft ? Segments - i : i) / Segments - 0.5f) / PictureSize.X;
            mesh.Vertices[2 * i] = section.Outer + rim;
            mesh.Vertices[2 * i + 1] = section.Inner - rim;
            mesh.TextureCoordinates[2 * i] = new Vector2(along, 1f);
            mesh.TextureCoordinates[2 * i + 1] = new Vector2(along, 0f);
        }
        for (int i = 0; i < Segments; i++)
        {
            int corner = 2 * i;
            ReadOnlySpan<int> quad = [corner, corner + 1, corner + 2, corner + 2, corner + 1, corner + 3];
            quad.CopyTo(mesh.Indices[(6 * i)..]);
        }
        DressCurvedBrick();
    }

    /// <summary>Circles and ovals run to the left when seen from their middle.</summary>
    private static bool RunsLeft(ReadOnlySpan<Section> sections)
    {
        Vector3 onward = sections[1].Inner - sections[0].Inner, outward = sections[0].Outer - sections[0].Inner;
        return onward.X * outward.Y - onward.Y * outward.X < 0f;
    }

    private void SetBacking(ReadOnlySpan<Section> sections)
    {
        int last = sections.Length - 1;
        float length = 0f;
        for (int i = 0; i < last; i++) length += Vector3.Distance(sections[i].Middle, sections[i + 1].Middle);
        // The strokes have round ends, which reach as far as the brick does.
        float halfThickness = Vector3.Distance(sections[0].Outer, sections[0].Inner) / 2f;
        float cap = MathF.Min(halfThickness / length, 0.45f);
        float toLeft = RunsLeft(sections) ? -1f : 1f;

        Span<Vector2> line = stackalloc Vector2[sections.Length];
        Span<Vector2> sides = stackalloc Vector2[sections.Length];
        for (int i = 0; i <= last; i++)
        {
            float at = last * (cap + (1f - 2f * cap) * i / last);
            int before = Math.Min((int)at, last - 1);
            Vector3 middle = Vector3.Lerp(sections[before].Middle, sections[before + 1].Middle, at - before);
            Vector3 side = Vector3.Lerp(sections[before].Side, sections[before + 1].Side, at - before) * toLeft;
            line[i] = new Vector2(middle.X, middle.Y);
            sides[i] = Vector2.Normalize(new Vector2(side.X, side.Y));
        }
        _backing!.SetShape(line, sides, halfThickness);
        _shineMoveCount = -1;
    }

    /// <summary>Keeps the highlight of a bare brick in the upper left, however the brick is turned.</summary>
    private void PlaceShine()
    {
        _shine!.Visible = IsVisible && !isIndestructible && !IsArmored && _backing!.Halo is null && _type is not (Type.Green or Type.Purple);
        if (!_shine.Visible || Node.MoveCount == _shineMoveCount) return;
        _shineMoveCount = Node.MoveCount;
        (_, Vector2 left) = _backing!.PlaceAt(0.5f, 0f);
        float along = Facing(new Vector2(left.Y, -left.X), LampForEnds);
        (Vector2 place, Vector2 side) = _backing.PlaceAt(0.5f + 0.36f * along, 0.4f * Facing(left, LampForSides));
        _shine.Node.LocalPosition = new Vector3(place, 0f);
        _shine.Node.LocalAngle = MathF.Atan2(-side.X, side.Y) * (180f / MathF.PI);

        // 1 or -1, but for few degrees between: so it slides to the other end of a brick that turns.
        float Facing(Vector2 direction, Vector2 lamp) =>
            Math.Clamp(10f * Vector2.Dot(Vector2.Normalize(Vector2.TransformNormal(direction, Node.ToWorld)), lamp), -1f, 1f);
    }

    /// <summary>The curve wears whatever the flat sprite would show, in the middle of its hit animation too.</summary>
    private void DressCurvedBrick()
    {
        if (_curve is null)
        {
            BuildBrick(true);
            return;
        }
        _curve.Material.Texture = _sprite.Sprite;
        _curve.Material.Tint = _sprite.Color;
        _curve.Material.Queue = _sprite.Queue;
    }

    // What collides

    /// <summary>Along the inner side, back along the outer one, and closed.</summary>
    private void SetOutline(ReadOnlySpan<Section> sections)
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
        Vector2 half = _boxCollider!.Size * 0.5f;
        ReadOnlySpan<Vector3> outline = _collisionVerts is { } bent
            ? bent
            : [new(-half.X, half.Y, 0f), new(half.X, half.Y, 0f), new(half.X, -half.Y, 0f), new(-half.X, -half.Y, 0f), new(-half.X, half.Y, 0f)];

        if (_physShape is PhysShapePoly poly)
        {
            world.AddShape(poly);
            poly.ClearPoints();
        }
        else
        {
            _physShape = poly = world.CreateShape_Poly(false, outline.Length);
            // The edges take their owner over when they are made.
            poly.SetUserData(this);
        }
        // The polygon stands where the brick stands: blasts measure their distance to it.
        Matrix4x4 toWorld = Node.ToWorld;
        poly.ActualSetPos(toWorld.Translation.X, toWorld.Translation.Y);
        foreach (Vector3 corner in outline)
        {
            Vector3 offset = Vector3.TransformNormal(corner, toWorld);
            poly.AddPoint(offset.X, offset.Y);
        }
        if (!poly.EnsureOutward(true)) poly.InitFromPoints(true);
    }
}
