using System.Numerics;

namespace Zonkle.Engine.Graphics;

/// <summary>Draws a ribbon along the way that its node has come in the last moments.</summary>
public sealed class TrailRenderer : Renderer
{
    /// <summary>Over this many world units the rim fades out, or it would show steps.</summary>
    private const float SoftRim = 0.02f;

    /// <summary>Strips of which a round end is made.</summary>
    private const int RoundSteps = 6;

    private readonly List<Point> _points = [];
    private readonly Mesh _mesh = new();

    /// <summary>Where the node is, and since when: at rest this end grows narrow like the others.</summary>
    private Point _head;

    /// <summary>How long a point of the way stays, in seconds of game time.</summary>
    public float Duration { get; set; } = 0.5f;

    /// <summary>Widths in world units at the node and at the far end.</summary>
    public float StartWidth { get; set; } = 0.3f;

    public float EndWidth { get; set; }

    /// <summary>
    /// The share of the texture's height that its outline takes on each side. With one the ribbon ends in half circles, and the
    /// outline goes round them; else it is cut straight across.
    /// </summary>
    public float Outline { get; set; }

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.Clear;

    /// <summary>The node must move this far before a new point is kept.</summary>
    public float MinDistance { get; set; } = 0.05f;

    /// <summary>While off, what is there fades out and nothing is added.</summary>
    public bool Emitting { get; set; } = true;

    /// <summary>The texture's upper edge runs along the left side of the way.</summary>
    public Material Material { get; set; } = new();

    /// <summary>The material's own number.</summary>
    public override int Queue
    {
        get => Material.Queue;
        set => Material.Queue = value;
    }

    public int PointCount => _points.Count;

    /// <summary>Forgets the way; call it after moving the node to another place at once.</summary>
    public void Clear() => _points.Clear();

    public override void OnDisable() => Clear();

    public override void OnLateUpdate()
    {
        double now = Clock.Time;
        int old = 0;
        while (old < _points.Count && now - _points[old].Time > Duration) old++;
        if (old > 0) _points.RemoveRange(0, old);

        Vector3 position = Node.Position;
        var here = new Vector2(position.X, position.Y);
        if (Emitting && (_points.Count == 0 || Vector2.Distance(_points[^1].Place, here) >= MinDistance)) _points.Add(new Point(here, now));
    }

    public override void Emit(DrawList list)
    {
        Vector3 position = Node.Position;
        var place = new Vector2(position.X, position.Y);
        if (_head.Place != place) _head = new Point(place, Clock.Time);
        // The ribbon ends at the node itself, which may have moved less than the distance between two points since.
        bool hasHead = Emitting && _points.Count > 0 && _points[^1].Place != place;
        int count = _points.Count + (hasHead ? 1 : 0);
        if (count < 2) return;

        int round = Outline > 0f ? RoundSteps : 0;
        int rows = count + 2 * round;
        _mesh.SetSize(rows * 6, (rows - 1) * 30);
        Vector2 side = Vector2.Zero;
        for (int row = 0; row < rows; row++)
        {
            int i = Math.Clamp(row - round, 0, count - 1);
            (Vector2 here, double time) = At(i);
            Vector2 along = At(Math.Min(i + 1, count - 1)).Place - At(Math.Max(i - 1, 0)).Place;
            if (along.LengthSquared() > 1e-8f) side = Vector2.Normalize(new Vector2(-along.Y, along.X));
            float age = Math.Clamp((float)(Clock.Time - time) / Duration, 0f, 1f);
            float half = (StartWidth + (EndWidth - StartWidth) * age) * 0.5f;
            // Beyond the first and the last point each edge follows a quarter of a circle, until both meet.
            (float sin, float cos) = MathF.SinCos((row - round - i) * MathF.PI / 2f / RoundSteps);
            Vector2 ahead = new Vector2(side.Y, -side.X) * sin;
            Color color = Color.Lerp(StartColor, EndColor, age);
            SetEdge(row * 6, 1, ahead + side * cos, 1f);
            SetEdge(row * 6 + 5, -1, ahead - side * cos, 0f);
            if (row == 0) continue;
            for (int strip = 0; strip < 5; strip++)
            {
                int first = (row - 1) * 6 + strip;
                ReadOnlySpan<int> order = [first, first + 1, first + 7, first, first + 7, first + 6];
                order.CopyTo(_mesh.Indices[((row - 1) * 30 + strip * 6)..]);
            }

            // From the rim inwards.
            void SetEdge(int corner, int step, Vector2 outwards, float texture)
            {
                Set(corner, here + outwards * (half + SoftRim), new Vector2(1f - age, texture), color with { A = 0 });
                Set(corner + step, here + outwards * half, new Vector2(1f - age, texture), color);
                Set(corner + 2 * step, here + outwards * half * (1f - 2f * Outline), new Vector2(1f - age, texture - step * Outline), color);
            }
        }
        _mesh.Emit(list, Matrix4x4.Identity, Material, Material.Tint, Host.Service<SpriteLibrary>());

        void Set(int corner, Vector2 place, Vector2 texture, Color color)
        {
            _mesh.Vertices[corner] = new Vector3(place, 0f);
            _mesh.TextureCoordinates[corner] = texture;
            _mesh.Colors[corner] = color;
        }

        Point At(int index) => index < _points.Count ? _points[index] : _head;
    }

    private readonly record struct Point(Vector2 Place, double Time);
}
