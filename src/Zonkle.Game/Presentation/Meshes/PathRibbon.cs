/*
 * Turns a list of path points into the vertices, colours, texture coordinates and triangles of one
 * mesh. Build first thins the path into _points and _corners, sizes the mesh from their counts,
 * then walks the segments once, writing forwards through _next and _nextIndex. An ordinary step
 * lays a pair and hands it to FinishSegment, which repairs both edges before it writes two
 * triangles; a sharp turn goes through AddCorner instead. Repairs read positions back from the
 * mesh and may change earlier corners and triangles, so the order of steps matters. The instance
 * holds this state, so it can fill one mesh at a time.
 */
using Zonkle.Physics;

namespace Zonkle.Game.Presentation.Meshes;

/// <summary>
/// Lays a ribbon of constant width along a bouncing path. Two things would tear or fold it: at a sharp turn the outer
/// side gets a block that fills the corner, and on the inner side of a tight curve, where the edge would run
/// backwards, corners of the mesh are gathered in one point. Every pair of mesh corners is written left first.
/// </summary>
internal sealed class PathRibbon
{
    private const float Angle90 = MathF.PI / 2f;
    private const float Angle270 = 3f * MathF.PI / 2f;
    private const float MinDistBetweenPts = 0.01f;
    private const float ShortestDirection = 1e-5f;

    private static readonly Color WhiteAlpha = new(255, 255, 255, 0);

    private readonly List<Vector2> _points = [];
    private readonly List<Corner> _corners = [];
    private Mesh _mesh = null!;
    private float _width;
    private float _height;

    // Next free corner and index of the mesh
    private int _next;
    private int _nextIndex;

    // What both edges know of repaired folds
    private int _collapsedTriangle;
    /// <summary>
    /// The mesh corner last moved to a crossing, or -1. Both edges share it, and comparing it with
    /// an edge's own old corner tells them apart: left corners have even numbers and right ones
    /// odd, as each step adds 2 or 8.
    /// </summary>
    private int _previousIntersection;

    /// <summary>A sharp turn, by its place among the kept points.</summary>
    private readonly record struct Corner(int PathIndex, Vector2 Outer, bool IsOnRightSide);

    /// <summary>One edge of the ribbon while it is laid.</summary>
    private struct Edge(bool isRight)
    {
        public readonly bool IsRight = isRight;
        public Vector2 Previous;

        /// <summary>Mesh corners are being gathered in that of <see cref="CornerIndex"/>.</summary>
        public bool IsSnapping;
        /// <summary>
        /// Also bounds how far back FixFoldsBeforeCorner may gather. Here 0 stands for none, which
        /// is why FixFolds asks for more than 0.
        /// </summary>
        public int CornerIndex;
        /// <summary>
        /// Newest corner that this edge passed without a fold, or -1 before the first;
        /// ReopenTriangle spans its triangle from here.
        /// </summary>
        public int LastUnchanged = -1;
    }

    public void Build(in PathMeshCreationParams settings, Mesh mesh)
    {
        _mesh = mesh;
        _width = settings.width;
        // Texture positions are divided by the height, and the shifted ones in FixFolds by the
        // width, so neither may be zero.
        _height = settings.height;
        FindCornersAndOptimizePath(settings.path);

        int start = settings.startIndex;
        // Both indices count kept points, not those of the caller's list. Thinning may leave
        // fewer, so the end is cut to the last one; a start at or behind it gives an empty mesh.
        int stop = Math.Min(settings.stopIndex, _points.Count - 1);
        int segments = Math.Max(0, stop - start);
        if (segments == 0)
        {
            mesh.Clear();
            return;
        }
        // An ordinary step writes 2 corners and 6 indices, the first pair adds 2 corners, and a
        // sharp turn writes 8 and 12. Ten segments with one turn thus need 28 corners and 66
        // indices.
        mesh.SetSize(2 * segments + 2 + 6 * _corners.Count, 6 * (segments + _corners.Count));
        // Sharp turns beyond the end leave their share of the mesh unused.
        mesh.Vertices.Clear();
        // Index slots that stay unused are then all 0 and make triangles without area, instead of
        // showing remains of the last ribbon.
        mesh.Indices.Clear();

        _next = _nextIndex = 0;
        _collapsedTriangle = _previousIntersection = -1;
        int fade = Math.Min(settings.fadeEndVertices, stop);
        int corner = 0;
        float texture = settings.initialYTextureOffset;
        bool wasCorner = false;
        Color previousColor = Color.White;
        Vector2 previous = default;
        Vector2 current = _points[start];
        var left = new Edge(false);
        var right = new Edge(true);

        for (int i = start; i < stop; i++)
        {
            Vector2 next = _points[i + 1];
            // With a fade of 4 and a stop of 10, steps 7, 8 and 9 get an alpha of 127, 63 and 0. A
            // fade of 0 never gets here, so nothing is divided by zero.
            bool isFading = i > stop - fade;
            Color color = Color.White with { A = isFading ? (byte)((stop - i - 1) / (float)fade * 255f) : (byte)255 };
            float length;
            // The turns are in path order, so one cursor is enough. AddCorner reads the pair laid
            // before it, hence the need for at least two mesh corners.
            if (corner < _corners.Count && _corners[corner].PathIndex == i && _next >= 2)
            {
                length = AddCorner(_corners[corner], current, next, ref texture, previousColor, color, ref left, ref right);
                wasCorner = true;
                corner++;
            }
            else
            {
                bool nextIsCorner = corner < _corners.Count && _corners[corner].PathIndex == i + 1;
                // A mitred pair stands at current, but before a sharp turn the pair goes straight
                // across at next, so that the ribbon ends exactly where AddCorner takes over.
                // After a turn there is nothing to mitre with, so the pair at current is square to
                // the segment just left.
                if (i == 0 || nextIsCorner) length = AddPair(current, next, texture);
                else if (i >= segments || wasCorner) length = AddPair(previous, current, texture);
                else length = AddMiteredPair(previous, current, next, texture);
                wasCorner = false;
                FinishSegment(i, previous, current, next, nextIsCorner, ref left, ref right);
                if (isFading) mesh.Colors[_next - 2] = mesh.Colors[_next - 1] = color;
            }
            texture += length / _height;
            previous = current;
            current = next;
            previousColor = color;
        }
    }

    // The path

    /// <summary>Keeps the points that matter and finds the turns of more than a right angle.</summary>
    private void FindCornersAndOptimizePath(List<DromVector2> path)
    {
        _points.Clear();
        _corners.Clear();
        int count = path.Count;
        // The path needs at least one point; a single one leaves no segments, and Build clears the
        // mesh.
        Vector2 last = Point(path, 0);
        _points.Add(last);
        for (int i = 1; i < count - 1; i++)
        {
            Vector2 here = Point(path, i);
            Vector2 next = Point(path, i + 1);
            // A ball that touches something can stand still for a step: of equal points only the last shows the way onwards.
            if (IsSame(here, last) || IsSame(here, next)) continue;
            // Both directions point away from here, so going straight on measures π and turning
            // right back measures 0. Sharp therefore means an angle below a right angle.
            Vector2 back = Direction(last - here);
            Vector2 onward = Direction(next - here);
            bool isCorner = IsSharp(back, onward);
            if (!isCorner && Vector2.Distance(next, here) < MinDistBetweenPts && i + 2 < count - 1)
            {
                // Too short a step to show where the path goes: the one after it tells.
                onward = Direction(Point(path, i + 2) - here);
                isCorner = IsSharp(back, onward);
                // The turn now stands at this point, so the near one after it is skipped and can't
                // count as a second turn.
                if (isCorner) i++;
            }
            // The count before adding is the index this point is about to get. The outer tip lies
            // half a width away from the bisector of the turn: a ball going right that turns back
            // up and left has it on its right side. Turns are kept however near the last point is;
            // other points that near are dropped.
            if (isCorner)
                _corners.Add(new Corner(_points.Count, here - _width / 2f * Direction(back + onward), MeshUtil.GetAngle(back, onward) < 0f));
            else if (Vector2.Distance(here, last) <= MinDistBetweenPts) continue;
            _points.Add(here);
            last = here;
        }
        Vector2 end = Point(path, count - 1);
        if (!IsSame(end, last)) _points.Add(end);

        static bool IsSame(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < ShortestDirection * ShortestDirection;

        static bool IsSharp(Vector2 back, Vector2 onward) => MathF.Abs(MeshUtil.GetAngle(back, onward)) < Angle90;
    }

    // Pairs of mesh corners

    /// <summary>A pair across the end of a segment; the very first one also gets a transparent pair at its start.</summary>
    private float AddPair(Vector2 from, Vector2 to, float texture)
    {
        Vector2 way = to - from;
        float length = way.Length();
        // Points to the left of the way. Neighbouring kept points never coincide, so the length
        // between them isn't zero.
        Vector2 side = new Vector2(-way.Y, way.X) * (_width / 2f / length);
        if (_next == 0) AddPairAt(from, side, texture - length / _height, WhiteAlpha);
        AddPairAt(to, side, texture, Color.White);
        return length;
    }

    /// <summary>A pair across a joint, halfway between its two directions.</summary>
    private float AddMiteredPair(Vector2 previous, Vector2 current, Vector2 next, float texture)
    {
        float length = Vector2.Distance(next, current);
        Vector2 onward = (next - current) / length;
        Vector2 back = Direction(previous - current);
        float angle = AngleBetween(back, onward);
        // Going straight on, the two directions cancel out and give no bisector, so the left
        // normal is taken. Otherwise the sign turns the bisector to the left: right then up gives
        // an angle of -π/2 and a side that points up and left.
        Vector2 side = MathF.Abs(MathF.Abs(angle) - MathF.PI) < 0.001f
            ? new Vector2(-onward.Y, onward.X)
            : Direction(onward + back) * (angle < 0f ? 1f : -1f);
        AddPairAt(current, side * (_width / 2f), texture, Color.White);
        return length;
    }

    private void AddPairAt(Vector2 center, Vector2 side, float texture, Color color)
    {
        Set(_next++, center + side, new Vector2(0f, texture), color);
        Set(_next++, center - side, new Vector2(1f, texture), color);
    }

    /// <summary>Joins the new pair to the one before.</summary>
    private void FinishSegment(int index, Vector2 previous, Vector2 current, Vector2 next, bool nextIsCorner, ref Edge left, ref Edge right)
    {
        int newLeft = _next - 2, newRight = _next - 1;
        int oldLeft = _next - 4, oldRight = _next - 3;
        Vector2 leftPoint = PointAt(newLeft);
        Vector2 rightPoint = PointAt(newRight);
        if (_next == 4)
        {
            left.Previous = PointAt(oldLeft);
            right.Previous = PointAt(oldRight);
        }
        // A fold can only show once there is a segment before this one, which takes three pairs.
        if (_next >= 6)
        {
            leftPoint = FixFolds(ref left, oldLeft, newLeft, leftPoint, index, previous, current, next, nextIsCorner);
            rightPoint = FixFolds(ref right, oldRight, newRight, rightPoint, index, previous, current, next, nextIsCorner);
        }
        if (_next >= 4)
        {
            // The diagonal of the quad changes when the right corner was moved to a crossing. Its
            // first triangle then joins both right corners, and that is the one ReopenTriangle
            // rewrites for the right edge.
            if (_previousIntersection == newRight)
            {
                AddTriangle(oldRight, oldLeft, newRight);
                AddTriangle(oldLeft, newLeft, newRight);
            }
            else
            {
                AddTriangle(oldRight, oldLeft, newLeft);
                AddTriangle(oldRight, newLeft, newRight);
            }
        }
        left.Previous = leftPoint;
        right.Previous = rightPoint;
    }

    /// <summary>Fills the outer side of a sharp turn and starts the ribbon anew behind it.</summary>
    private float AddCorner(Corner corner, Vector2 current, Vector2 next, ref float texture, Color previousColor, Color color, ref Edge left, ref Edge right)
    {
        Vector2 way = next - current;
        float length = way.Length();
        Vector2 side = new Vector2(-way.Y, way.X) * (_width / 2f / length);
        // The outer corner of the pair that ended at the turn. FixFolds leaves that pair in place,
        // so the block joins it without a gap.
        Vector2 incoming = PointAt(corner.IsOnRightSide ? _next - 1 : _next - 2);
        Vector2 outgoing = corner.IsOnRightSide ? current - side : current + side;
        float u = corner.IsOnRightSide ? 1f : 0f;
        float before = _mesh.TextureCoordinates[_next - 1].Y;
        // The texture moves on by the straight distance across the block: a full reversal with
        // width 1 and height 2 adds 0.5.
        float turned = Vector2.Distance(outgoing, incoming) / _height;

        int first = _next;
        Set(_next++, current, new Vector2(0.5f, before + turned / 2f), previousColor);
        Set(_next++, incoming, new Vector2(u, before), previousColor);
        Set(_next++, corner.Outer, new Vector2(u, before + turned / 2f), previousColor);
        Set(_next++, outgoing, new Vector2(u, before + turned / 2f), previousColor);
        AddPairAt(current, side, before + turned, previousColor);
        AddPairAt(next, side, texture + turned, color);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first, first + 2, first + 3);
        AddTriangle(first + 4, first + 6, first + 5);
        AddTriangle(first + 5, first + 6, first + 7);

        texture += turned;
        // Keeps later gathering on this side of the turn; otherwise it could walk back into the
        // corners of the filling block.
        left.CornerIndex = first + 6;
        right.CornerIndex = first + 7;
        left.Previous = next + side;
        right.Previous = next - side;
        return length;
    }

    // Folds

    /// <summary>Whether an edge runs against the middle of the ribbon.</summary>
    private static bool DetectFold(Vector2 center1, Vector2 center2, Vector2 edge1, Vector2 edge2)
    {
        float angle = MathF.Abs(MeshUtil.GetAngle(Direction(center2 - center1), Direction(edge2 - edge1)));
        return angle is > Angle90 and < Angle270;
    }

    /// <summary>Keeps a new mesh corner from running backwards, and returns where it ends up.</summary>
    private Vector2 FixFolds(ref Edge edge, int oldCorner, int newCorner, Vector2 point, int index, Vector2 previous, Vector2 current, Vector2 next, bool nextIsCorner)
    {
        // While gathering, the edge really starts at the gathered corner, so the new one is
        // measured from there.
        if (!DetectFold(previous, current, edge.IsSnapping ? PointAt(edge.CornerIndex) : edge.Previous, point))
        {
            if (edge.IsSnapping) edge.CornerIndex = newCorner;
            edge.IsSnapping = false;
            if (_previousIntersection == oldCorner && _collapsedTriangle >= 0 && edge.LastUnchanged >= 0)
            {
                // Seen from the last good corner the edge still runs backwards, so the triangle
                // stays closed and that corner stays the reference.
                if (DetectFold(previous, current, PointAt(edge.LastUnchanged), point)) return point;
                ReopenTriangle(edge, oldCorner, newCorner);
            }
            edge.LastUnchanged = newCorner;
            return point;
        }
        // AddCorner builds on this pair, so it must not move.
        if (nextIsCorner)
        {
            edge.CornerIndex = newCorner;
            return point;
        }

        // Where the triangle on this edge will start: FinishSegment writes its two only after the
        // repairs, the left one first.
        int triangle = _nextIndex + (edge.IsRight ? 3 : 0);
        Vector2 meeting = default;
        bool doesCross = MeshUtil.Test2DSegmentSegment(ref meeting, current, point, previous, edge.Previous);
        if ((edge.IsSnapping && edge.CornerIndex > 0) || _previousIntersection == oldCorner)
        {
            if (doesCross || _previousIntersection == oldCorner)
            {
                // Parallel lines meet nowhere: the corner stays where it is.
                if (!doesCross && !MeshUtil.LineLineIntersection(ref meeting, edge.Previous, previous, point, current)) meeting = point;
                float distance = Vector2.Distance(meeting, current);
                // The texture follows the shift, with 0.5 as the middle. With width 2 and a
                // crossing 0.5 from the middle, the right edge gets 0.75 and the left 0.25.
                MoveCorner(newCorner, meeting, edge.IsRight ? MathF.Min(distance / _width + 0.5f, 1f) : MathF.Min((_width / 2f - distance) / _width, 0.5f));
                _previousIntersection = edge.CornerIndex = newCorner;
            }
            else
            {
                meeting = PointAt(edge.CornerIndex);
                MoveCorner(newCorner, meeting, _mesh.TextureCoordinates[edge.CornerIndex].X);
            }
            _collapsedTriangle = triangle;
            return meeting;
        }
        // The first fold of an edge is only repaired if the two joints really cross; the repair
        // also needs the point two before this one.
        if (!doesCross || index < 2 || Vector2.Distance(point, edge.Previous) <= MinDistBetweenPts)
        {
            edge.CornerIndex = newCorner;
            return point;
        }

        // The meeting point is where the edge line of the segment before the last crosses that of
        // the segment ahead, as if the tight curve between them were one plain corner.
        Vector2 back = Direction(_points[index - 2] - previous);
        Vector2 onward = Direction(next - current);
        Vector2 side = new Vector2(-onward.Y, onward.X) * (edge.IsRight ? -_width / 2f : _width / 2f);
        if (!MeshUtil.LineLineIntersection(ref meeting, edge.Previous, edge.Previous + back, current + side, next + side)) meeting = point;
        float u = _mesh.TextureCoordinates[newCorner].X;
        FixFoldsBeforeCorner(index, oldCorner, edge.CornerIndex, u, point, next, meeting);
        MoveCorner(newCorner, meeting, u);
        edge.IsSnapping = true;
        // The old corner was just moved to the meeting point, so later corners can be gathered in
        // it.
        edge.CornerIndex = oldCorner;
        _collapsedTriangle = triangle;
        return meeting;
    }

    /// <summary>Gathers the mesh corners that already ran backwards in the same point.</summary>
    private void FixFoldsBeforeCorner(int index, int oldCorner, int lastCorner, float u, Vector2 point, Vector2 next, Vector2 meeting)
    {
        Vector2 onward = Direction(_points[index + 1] - _points[index]);
        int first = oldCorner;
        // Walks back along one edge, two mesh corners for each path point, while the corners run
        // backwards and the path has turned by less than a right angle.
        for (int i = index; first > lastCorner && first >= 2 && i > 1; i--, first -= 2)
        {
            if (!DetectFold(_points[i], next, PointAt(first), point)) break;
            float angle = MathF.Abs(AngleBetween(Direction(_points[i - 1] - _points[i]), onward));
            if (angle is <= Angle90 or >= Angle270) break;
        }
        // The corner where the walk stopped moves too, so at least the old corner does.
        for (int corner = first; corner <= oldCorner; corner += 2) MoveCorner(corner, meeting, u);
    }

    /// <summary>A triangle that lost its area in a fold takes part again once the edge runs on.</summary>
    private void ReopenTriangle(in Edge edge, int oldCorner, int newCorner)
    {
        Span<int> indices = _mesh.Indices;
        int triangle = _collapsedTriangle;
        int step = edge.IsRight ? -1 : 1;
        // The right edge fills the first triangle of its quad from the last slot down: if 15 was
        // noted, slots 14, 13 and 12 are written. This mirrored order makes both edges' triangles
        // face the same way.
        if (edge.IsRight) triangle--;
        if (triangle + 2 * step < 0) return;
        indices[triangle] = edge.LastUnchanged;
        indices[triangle + step] = oldCorner;
        indices[triangle + 2 * step] = newCorner;
        _collapsedTriangle = -1;
    }

    // The mesh

    private void Set(int corner, Vector2 place, Vector2 texture, Color color)
    {
        _mesh.Vertices[corner] = new Vector3(place, 0f);
        _mesh.TextureCoordinates[corner] = texture;
        _mesh.Colors[corner] = color;
    }

    private void MoveCorner(int corner, Vector2 place, float u)
    {
        _mesh.Vertices[corner] = new Vector3(place, 0f);
        _mesh.TextureCoordinates[corner].X = u;
    }

    private void AddTriangle(int a, int b, int c)
    {
        Span<int> triangle = _mesh.Indices.Slice(_nextIndex, 3);
        triangle[0] = a;
        triangle[1] = b;
        triangle[2] = c;
        _nextIndex += 3;
    }

    private Vector2 PointAt(int corner) => new(_mesh.Vertices[corner].X, _mesh.Vertices[corner].Y);

    private static Vector2 Point(List<DromVector2> path, int index) => new(path[index].x, path[index].y);

    private static Vector2 Direction(Vector2 way)
    {
        float length = way.Length();
        // A way too short to have a direction gives zero, which avoids dividing by almost nothing.
        return length <= ShortestDirection ? Vector2.Zero : way / length;
    }

    /// <summary>
    /// Signed from back to onward, positive counter-clockwise; a straight path gives π or -π, so
    /// callers compare the absolute value.
    /// </summary>
    private static float AngleBetween(Vector2 back, Vector2 onward) =>
        MathF.Atan2(onward.Y * back.X - onward.X * back.Y, Vector2.Dot(onward, back));
}
