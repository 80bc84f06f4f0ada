using System.Numerics;

namespace Zonkle.Engine.Graphics;

/// <summary>Draws a ribbon along the way that its node has come in the last moments.</summary>
public sealed class TrailRenderer : Renderer
{
    /// <summary>Over this many world units the rim fades out, or it would show steps.</summary>
    private const float SoftRim = 0.02f;

    private readonly List<Point> points = [];
    private readonly Mesh mesh = new();

    /// <summary>How long a point of the way stays, in seconds of game time.</summary>
    public float Duration { get; set; } = 0.5f;

    /// <summary>Widths in world units at the node and at the far end.</summary>
    public float StartWidth { get; set; } = 0.3f;

    public float EndWidth { get; set; }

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

    public int PointCount => points.Count;

    /// <summary>Forgets the way; call it after moving the node to another place at once.</summary>
    public void Clear() => points.Clear();

    public override void OnDisable() => Clear();

    public override void OnLateUpdate()
    {
        float now = Clock.Time;
        int old = 0;
        while (old < points.Count && now - points[old].Time > Duration) old++;
        if (old > 0) points.RemoveRange(0, old);

        Vector3 position = Node.Position;
        var here = new Vector2(position.X, position.Y);
        if (Emitting && (points.Count == 0 || Vector2.Distance(points[^1].Place, here) >= MinDistance)) points.Add(new Point(here, now));
    }

    public override void Emit(DrawList list)
    {
        Vector3 position = Node.Position;
        var head = new Vector2(position.X, position.Y);
        // The ribbon ends at the node itself, which may have moved less than the distance between two points since.
        bool hasHead = Emitting && points.Count > 0 && points[^1].Place != head;
        int count = points.Count + (hasHead ? 1 : 0);
        if (count < 2) return;

        mesh.SetSize(count * 4, (count - 1) * 18);
        Vector2 side = Vector2.Zero;
        for (int i = 0; i < count; i++)
        {
            Vector2 here = Place(i);
            Vector2 along = Place(Math.Min(i + 1, count - 1)) - Place(Math.Max(i - 1, 0));
            if (along.LengthSquared() > 1e-8f) side = Vector2.Normalize(new Vector2(-along.Y, along.X));
            float age = i < points.Count ? Math.Clamp((Clock.Time - points[i].Time) / Duration, 0f, 1f) : 0f;
            Vector2 half = side * (StartWidth + (EndWidth - StartWidth) * age) * 0.5f;
            Color color = Color.Lerp(StartColor, EndColor, age);
            Set(i * 4, here + half + side * SoftRim, new Vector2(1f - age, 1f), color with { A = 0 });
            Set(i * 4 + 1, here + half, new Vector2(1f - age, 1f), color);
            Set(i * 4 + 2, here - half, new Vector2(1f - age, 0f), color);
            Set(i * 4 + 3, here - half - side * SoftRim, new Vector2(1f - age, 0f), color with { A = 0 });
            if (i == 0) continue;
            for (int strip = 0; strip < 3; strip++)
            {
                int first = (i - 1) * 4 + strip;
                ReadOnlySpan<int> order = [first, first + 1, first + 5, first, first + 5, first + 4];
                order.CopyTo(mesh.Indices[((i - 1) * 18 + strip * 6)..]);
            }
        }
        mesh.Emit(list, Matrix4x4.Identity, Material, Material.Tint, Host.Service<SpriteLibrary>());

        void Set(int corner, Vector2 place, Vector2 texture, Color color)
        {
            mesh.Vertices[corner] = new Vector3(place, 0f);
            mesh.TextureCoordinates[corner] = texture;
            mesh.Colors[corner] = color;
        }

        Vector2 Place(int index) => index < points.Count ? points[index].Place : head;
    }

    private readonly record struct Point(Vector2 Place, float Time);
}
