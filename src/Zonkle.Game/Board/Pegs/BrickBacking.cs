namespace Zonkle.Game.Board.Pegs;

/// <summary>
/// What lies flat behind a brick: its shadow, and the two halos around a lit one. Drawn as strokes along the brick's
/// middle line, since sprites would be cut off at its edges.
/// </summary>
public sealed class BrickBacking : Renderer
{
    private const int CapSteps = 12;

    /// <summary>The soft rim of a stroke, in the brick's measures.</summary>
    private const float Feather = 0.015f;

    private const float InnerHalo = 0.33f;
    private const float OuterHalo = 0.44f;
    private const float InnerHaloAlpha = 0.42f;
    private const float OuterHaloAlpha = 0.2f;
    private static readonly Color ShadowColor = new(0x2A, 0x11, 0x45, 56);

    /// <summary>To the lower right, away from the lamp; in board units.</summary>
    private static readonly Vector2 ShadowOffset = new(0.074f, -0.123f);

    // Once around the stroke: points of the middle line, and the direction outwards from each.
    private Vector2[] _centers = [];
    private Vector2[] _directions = [];
    private int[] _indices = [];
    private Vertex[] _corners = [];
    private float _thickness;
    private int _last;

    /// <summary>The colour around a lit brick; null for none.</summary>
    public Color? Halo { get; set; }

    public float Alpha { get; set; } = 1f;

    /// <summary>Takes over the brick's shape: points of its middle line and the unit vectors to its left.</summary>
    public void SetShape(ReadOnlySpan<Vector2> line, ReadOnlySpan<Vector2> sides, float halfThickness)
    {
        _thickness = halfThickness;
        _last = line.Length - 1;
        var around = new List<(Vector2 Center, Vector2 Direction)>();
        for (int i = 0; i <= _last; i++) around.Add((line[i], sides[i]));
        AddCap(line[_last], sides[_last]);
        for (int i = _last; i >= 0; i--) around.Add((line[i], -sides[i]));
        AddCap(line[0], -sides[0]);
        _centers = [.. around.Select(point => point.Center)];
        _directions = [.. around.Select(point => point.Direction)];

        int count = _centers.Length;
        int right = _last + CapSteps;
        var order = new List<int>();
        for (int i = 0; i < _last; i++) order.AddRange([i, i + 1, right + _last - i - 1, i, right + _last - i - 1, right + _last - i]);
        for (int i = _last + 1; i < right; i++) order.AddRange([_last, i, i + 1]);
        for (int i = right + _last + 1; i < count; i++) order.AddRange([right + _last, i, (i + 1) % count]);
        for (int i = 0; i < count; i++)
        {
            int next = (i + 1) % count;
            order.AddRange([i, next, count + next, i, count + next, count + i]);
        }
        _indices = [.. order];
        _corners = new Vertex[2 * count];

        void AddCap(Vector2 center, Vector2 from)
        {
            for (int i = 1; i < CapSteps; i++) around.Add((center, Vector2.TransformNormal(from, Matrix3x2.CreateRotation(-MathF.PI * i / CapSteps))));
        }
    }

    /// <summary>A place on the brick and the unit vector to its left there.</summary>
    /// <param name="along">From 0 to 1 along the middle line.</param>
    /// <param name="across">From -1 on its right edge to 1 on its left one.</param>
    public (Vector2 Place, Vector2 Side) PlaceAt(float along, float across)
    {
        int before = Math.Min((int)(along * _last), _last - 1);
        float rest = along * _last - before;
        Vector2 side = Vector2.Normalize(Vector2.Lerp(_directions[before], _directions[before + 1], rest));
        return (Vector2.Lerp(_centers[before], _centers[before + 1], rest) + side * across * _thickness, side);
    }

    public override void Emit(DrawList list)
    {
        var state = new DrawState(Host.Service<SpriteLibrary>().White);
        Matrix4x4 toWorld = Node.ToWorld;
        float scale = MathF.Sqrt(MathF.Abs(toWorld.M11 * toWorld.M22 - toWorld.M12 * toWorld.M21));
        Stroke(list, state, toWorld, ShadowOffset * scale, _thickness, ShadowColor.Faded(Alpha));
        if (Halo is not { } halo) return;
        Stroke(list, state, toWorld, Vector2.Zero, OuterHalo, halo.WithAlpha(OuterHaloAlpha));
        Stroke(list, state, toWorld, Vector2.Zero, InnerHalo, halo.WithAlpha(InnerHaloAlpha));
    }

    private void Stroke(DrawList list, in DrawState state, in Matrix4x4 toWorld, Vector2 offset, float radius, Color color)
    {
        int count = _centers.Length;
        for (int i = 0; i < count; i++)
        {
            _corners[i] = new Vertex(Vector2.Transform(_centers[i] + _directions[i] * radius, toWorld) + offset, default, color);
            _corners[count + i] = new Vertex(Vector2.Transform(_centers[i] + _directions[i] * (radius + Feather), toWorld) + offset, default, color.WithAlpha(0f));
        }
        list.Triangles(state, _corners, _indices);
    }
}
