using Zonkle.Physics;

namespace Zonkle.Game.Presentation.Meshes;

/// <summary>
/// Builds flat meshes in the board's plane, for guides, meters and arcs, and answers small questions of plane geometry.
/// A mesh that is handed in is refilled, so that guides redrawn every frame allocate nothing.
/// </summary>
public static partial class MeshUtil
{
    public const int DefaultNumQuads = 6;
    public const float DEG_TO_RAD = MathF.PI / 180f;

    /// <summary>Below this length a direction counts as none.</summary>
    private const float ShortestDirection = 1e-5f;

    /// <summary>Shows another mesh at a node.</summary>
    public static void ReplaceMesh(Node obj, Mesh mesh) => obj.Require<MeshRenderer>().Mesh = mesh;

    public static void SetMeshColor(Mesh mesh, Color color) => mesh.Colors.Fill(color);

    // Ribbons

    /// <summary>A ribbon along an arc; angles in radians, counter-clockwise.</summary>
    public static Mesh CreateCircularCurveMesh(
        float radianExtent, float radianStart, Vector3 circleCenter, float radius, float thickness, Node obj, int numQuads = DefaultNumQuads) =>
        CreateCircularCurveMesh(radianExtent, radianStart, circleCenter, radius, thickness, obj, numQuads, Vector2.Zero, Vector2.One);

    /// <inheritdoc cref="CreateCircularCurveMesh(float, float, Vector3, float, float, Node, int)"/>
    public static Mesh CreateCircularCurveMesh(
        float radianExtent, float radianStart, Vector3 circleCenter, float radius, float thickness, Node obj, int numQuads, Vector2 minUV, Vector2 maxUV)
    {
        var points = new Vector3[numQuads + 1];
        for (int i = 0; i <= numQuads; i++)
        {
            float angle = radianExtent / numQuads * i + radianStart;
            points[i] = new Vector3(MathF.Cos(angle) * radius + circleCenter.X, MathF.Sin(angle) * radius + circleCenter.Y, 0f);
        }
        return CreateMeshAlongPath(points, thickness, obj, minUV, maxUV);
    }

    /// <summary>
    /// A ribbon along points of the world, in the measures of the node that will show it. A node with a sprite shows
    /// the whole sprite on it.
    /// </summary>
    public static Mesh CreateMeshAlongPath(ReadOnlySpan<Vector3> path, float thickness, Node obj, Vector2 minUV, Vector2 maxUV)
    {
        var mesh = new Mesh();
        int count = path.Length;
        if (count <= 1) return mesh;
        if (obj.Get<SpriteRenderer>() is { Sprite.Length: > 0 }) (minUV, maxUV) = (Vector2.Zero, Vector2.One);

        mesh.SetSize(2 * count, 6 * (count - 1));
        mesh.Colors.Fill(Color.White);
        Vector3 first = Side(path[1] - path[0]) * (thickness / 2f);
        SetCorner(mesh, 0, path[0] + first, new Vector2(0f, 1f));
        SetCorner(mesh, 1, path[0] - first, new Vector2(0f, 0f));
        for (int i = 0; i < count - 1; i++)
        {
            Vector3 here = path[i], next = path[i + 1];
            // The joint is cut halfway between the two directions that meet there.
            Vector3 along = i < count - 2 ? path[i + 2] - here : 2f * (next - here);
            Vector3 side = Side(along) * (thickness / 2f);
            float u = (float)(i + 1) / (count - 1);
            int corner = 2 * (i + 1);
            SetCorner(mesh, corner, next - side, new Vector2(u, 0f));
            SetCorner(mesh, corner + 1, next + side, new Vector2(u, 1f));
            Span<int> indices = mesh.Indices.Slice(6 * i, 6);
            if (i == 0) SetIndices(indices, 0, 1, 2, 0, 2, 3);
            else SetIndices(indices, corner - 1, corner - 2, corner, corner - 1, corner, corner + 1);
        }

        float depth = obj.Position.Z;
        Matrix4x4.Invert(obj.ToWorld, out Matrix4x4 toLocal);
        foreach (ref Vector3 vertex in mesh.Vertices) vertex = Vector3.Transform(vertex with { Z = depth }, toLocal);
        foreach (ref Vector2 point in mesh.TextureCoordinates) point = minUV + (maxUV - minUV) * point;
        return mesh;
    }

    // Guides

    /// <summary>A transformed copy of a quad for each rectangle.</summary>
    public static Mesh CreateMeshFromRectangles(Mesh refMesh, ReadOnlySpan<RectangleParams> rectangles, Mesh mesh)
    {
        mesh.SetSize(4 * rectangles.Length, 6 * rectangles.Length);
        for (int i = 0; i < rectangles.Length; i++)
        {
            int corner = 4 * i;
            for (int j = 0; j < 4; j++)
            {
                mesh.Vertices[corner + j] = Vector3.Transform(refMesh.Vertices[j], rectangles[i].matrix);
                mesh.Colors[corner + j] = rectangles[i].color;
                mesh.TextureCoordinates[corner + j] = refMesh.TextureCoordinates[j];
            }
            SetIndices(mesh.Indices.Slice(6 * i, 6), corner, corner + 1, corner + 3, corner, corner + 2, corner + 1);
        }
        return mesh;
    }

    public static Mesh CreateTrapezoidMesh(
        DromVector2 startPoint, DromVector2 direction, float distance, float startWidth, float endWidth, Color startColor, Color endColor, Mesh mesh)
    {
        mesh.SetSize(4, 6);
        DromVector2 side = direction.Perp();
        DromVector2 endPoint = startPoint + direction * distance;
        SetCorner(mesh, 0, startPoint + side * (startWidth / 2f), startColor, new Vector2(0f, 0f));
        SetCorner(mesh, 1, startPoint - side * (startWidth / 2f), startColor, new Vector2(1f, 0f));
        SetCorner(mesh, 2, endPoint + side * (endWidth / 2f), endColor, new Vector2(0f, 1f));
        SetCorner(mesh, 3, endPoint - side * (endWidth / 2f), endColor, new Vector2(1f, 1f));
        SetIndices(mesh.Indices, 0, 1, 3, 0, 2, 3);
        return mesh;
    }

    /// <summary>
    /// A strip between two paths that fades from one colour to the other over its length. The shorter path goes on
    /// straight until both are as long as the strip.
    /// </summary>
    public static Mesh CreateMeshFromTwoPaths(
        IReadOnlyList<DromVector2> leftPath, IReadOnlyList<DromVector2> rightPath, Color startColor, Color endColor,
        Vector2 uvTopLeft, Vector2 uvTopRight, Vector2 uvBottomLeft, Vector2 uvBottomRight, float extraWidth, float totalLength, Mesh mesh)
    {
        int leftCount = leftPath.Count, rightCount = rightPath.Count;
        if (leftCount < 2 || rightCount < 2)
        {
            mesh.Clear();
            return mesh;
        }
        int count = Math.Max(leftCount, rightCount);
        mesh.SetSize(2 * count, 6 * (count - 1));
        SetCorner(mesh, 0, leftPath[0] - Widen(leftPath[1] - leftPath[0]), startColor, uvTopLeft);
        SetCorner(mesh, 1, rightPath[0] + Widen(rightPath[1] - rightPath[0]), startColor, uvTopRight);

        IReadOnlyList<DromVector2> shorter = leftCount < rightCount ? leftPath : rightPath;
        DromVector2 anchor = shorter[^2];
        DromVector2 onward = (shorter.Count > 2 ? anchor - shorter[^3] : shorter[^1] - anchor).Normalize();
        float leftLength = 0f, rightLength = 0f, onwardLength = 0f;
        for (int index = 1; index < count; index++)
        {
            DromVector2 left = Advance(leftPath, rightPath, ref leftLength, out DromVector2 leftOffset);
            DromVector2 right = Advance(rightPath, leftPath, ref rightLength, out DromVector2 rightOffset);
            float leftPart = Math.Clamp(leftLength / totalLength, 0f, 1f);
            float rightPart = Math.Clamp(rightLength / totalLength, 0f, 1f);
            Color color = Color.Lerp(startColor, endColor, leftPart);
            int corner = 2 * index;
            SetCorner(mesh, corner, left - leftOffset, color, Vector2.Lerp(uvTopLeft, uvBottomLeft, leftPart));
            SetCorner(mesh, corner + 1, right + rightOffset, color, Vector2.Lerp(uvTopRight, uvBottomRight, rightPart));
            SetIndices(mesh.Indices.Slice(6 * (index - 1), 6), corner - 2, corner - 1, corner + 1, corner - 2, corner + 1, corner);

            DromVector2 Advance(IReadOnlyList<DromVector2> path, IReadOnlyList<DromVector2> other, ref float length, out DromVector2 offset)
            {
                if (path.Count >= other.Count || index < path.Count - 1)
                {
                    DromVector2 step = path[index] - path[index - 1];
                    length += step.Magnitude();
                    offset = Widen(step);
                    return path[index];
                }
                float rest = totalLength - length;
                float stretch = (other[index] - other[index - 1]).Magnitude();
                if (stretch >= rest || index == count - 1) stretch = rest;
                onwardLength += stretch;
                length += stretch;
                offset = Widen(onward);
                return anchor + onward * onwardLength;
            }
        }
        return mesh;

        // A repeated point has no side: it is not widened.
        DromVector2 Widen(DromVector2 along) => along.Normalize().Perp() * extraWidth;
    }

    // Geometry

    /// <summary>The signed angle from one vector to another, in radians from -π to π.</summary>
    public static float GetAngle(Vector2 A, Vector2 B) => MathF.Atan2(A.X * B.Y - A.Y * B.X, A.X * B.X + A.Y * B.Y);

    /// <summary>Where two endless lines cross, each given by two of its points; false for parallel ones.</summary>
    public static bool LineLineIntersection(ref Vector2 intersection, Vector2 ps1, Vector2 pe1, Vector2 ps2, Vector2 pe2)
    {
        float a1 = pe1.Y - ps1.Y;
        float b1 = ps1.X - pe1.X;
        float c1 = a1 * ps1.X + b1 * ps1.Y;
        float a2 = pe2.Y - ps2.Y;
        float b2 = ps2.X - pe2.X;
        float c2 = a2 * ps2.X + b2 * ps2.Y;
        float det = a1 * b2 - a2 * b1;
        if (det == 0f) return false;
        intersection = new Vector2((b2 * c1 - b1 * c2) / det, (a1 * c2 - a2 * c1) / det);
        return true;
    }

    /// <summary>Twice the area of a triangle, positive when its corners run counter-clockwise.</summary>
    public static float Signed2DTriArea(Vector2 a, Vector2 b, Vector2 c) => (a.X - c.X) * (b.Y - c.Y) - (a.Y - c.Y) * (b.X - c.X);

    /// <summary>Whether two segments cross, and where; segments that only touch don't.</summary>
    public static bool Test2DSegmentSegment(ref Vector2 p, Vector2 a, Vector2 b, Vector2 c, Vector2 d)
    {
        float a1 = Signed2DTriArea(a, b, d);
        float a2 = Signed2DTriArea(a, b, c);
        if (!(a1 * a2 < 0f)) return false;
        float a3 = Signed2DTriArea(c, d, a);
        float a4 = a3 + a2 - a1;
        if (!(a3 * a4 < 0f)) return false;
        p = a + a3 / (a3 - a4) * (b - a);
        return true;
    }

    private static Vector3 Side(Vector3 along)
    {
        float length = along.Length();
        return length <= ShortestDirection ? Vector3.Zero : new Vector3(-along.Y, along.X, 0f) / length;
    }

    private static void SetCorner(Mesh mesh, int corner, Vector3 place, Vector2 texture)
    {
        mesh.Vertices[corner] = place;
        mesh.TextureCoordinates[corner] = texture;
    }

    private static void SetCorner(Mesh mesh, int corner, DromVector2 place, Color color, Vector2 texture)
    {
        SetCorner(mesh, corner, place.ToMotraVec(), texture);
        mesh.Colors[corner] = color;
    }

    private static void SetIndices(Span<int> indices, int a, int b, int c, int d, int e, int f)
    {
        indices[0] = a;
        indices[1] = b;
        indices[2] = c;
        indices[3] = d;
        indices[4] = e;
        indices[5] = f;
    }
}
