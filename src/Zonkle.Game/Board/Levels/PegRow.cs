using System.Text.Json.Nodes;
using Zonkle.Engine.Splines;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Board.Levels;

/// <summary>
/// A path of a level file, laid out: the component that remembers its shape and the spots of its pegs in path order.
/// Circles and ovals start at the top and run clockwise.
/// </summary>
internal sealed record PegRow(string Component, JsonObject Shape, List<PegSpot> Spots, bool IsClosed = false)
{
    /// <summary>The shapes that a level file knows, by their names there.</summary>
    public static readonly Dictionary<string, Func<LevelFields, PegSpacing, PegRow>> Shapes = new()
    {
        ["circle"] = Circle,
        ["curve"] = Curve,
        ["line"] = Line,
        ["oval"] = Oval,
        ["rectangle"] = Rectangle,
    };

    private const float Longest = 100f;
    private const float DegreesToRadians = MathF.PI / 180f;

    /// <summary>Pegs at places of their own; a third number turns a brick.</summary>
    public static PegRow Points(LevelFields fields) =>
        new(nameof(PegPath), [], [.. fields.Rows("at", 1, 2, 3).Select(row => new PegSpot(new Vector2(row[0], row[1]), row.Length > 2 ? row[2] : 0f))]);

    /// <summary>Rows from the top, each from the left; every second one may be shifted by half a step.</summary>
    public static PegRow Grid(LevelFields fields)
    {
        int columns = fields.Count("columns", 1, 50) ?? throw fields.Wrong("columns", "is missing.");
        int rows = fields.Count("rows", 1, 50) ?? throw fields.Wrong("rows", "is missing.");
        float width = fields.Number("width", 0f, Longest);
        float height = fields.Number("height", 0f, Longest);
        var offset = fields.Choice("shift", PegPathGrid.RowOffsetType.NONE);
        float stepX = columns > 1 ? width / (columns - 1) : 0f;
        float stepY = rows > 1 ? height / (rows - 1) : 0f;
        float shift = offset switch { PegPathGrid.RowOffsetType.LEFT => -0.5f, PegPathGrid.RowOffsetType.RIGHT => 0.5f, _ => 0f } * stepX;
        var spots = new List<PegSpot>();
        for (int row = 0; row < rows; row++)
            for (int column = 0; column < columns; column++)
                spots.Add(new PegSpot(new Vector2((columns > 1 ? -width / 2f : 0f) + stepX * column + row % 2 * shift, (rows > 1 ? height / 2f : 0f) - stepY * row)));
        return new PegRow(nameof(PegPathGrid),
            new JsonObject { ["length"] = width, ["height"] = height, ["distanceBetweenRows"] = stepY, ["rowOffsetType"] = offset.ToString() }, spots);
    }

    private static PegRow Line(LevelFields fields, PegSpacing spacing)
    {
        float length = fields.Number("length", 0f, Longest);
        return new PegRow(nameof(PegPathLine), new JsonObject { ["length"] = length },
            [.. spacing.Along(length).Select(at => new PegSpot(new Vector2(at - length / 2f, 0f)))]);
    }

    private static PegRow Circle(LevelFields fields, PegSpacing spacing)
    {
        float radius = fields.Number("radius", 0.1f, Longest);
        bool isClosed = ReadArc(fields, out float from, out float extent);
        float length = radius * extent * DegreesToRadians;
        // Bricks that lie end to end all the way round stretch a little to close the ring.
        bool isFull = isClosed && spacing is { Count: null, Gap: 0f };
        var spots = (isClosed ? spacing.Around(length) : spacing.Along(length)).Select(at =>
        {
            float clock = from + at / radius / DegreesToRadians;
            return new PegSpot(OnClock(clock) * radius, spacing.IsBrick ? -clock : 0f)
            {
                Bend = spacing.IsBrick && !isFull ? new JsonObject { ["ensureEvenDivisionOfCircle"] = false } : [],
            };
        });
        return new PegRow(nameof(PegPathCircle), new JsonObject { ["radius"] = radius }, [.. spots], isClosed);
    }

    private static PegRow Oval(LevelFields fields, PegSpacing spacing)
    {
        float width = fields.Number("width", 0.2f, Longest) / 2f;
        float height = fields.Number("height", 0.2f, Longest) / 2f;
        bool isClosed = ReadArc(fields, out float from, out float extent);

        // The length of the oval's line up to each quarter of a degree, to find the angle that belongs to a length.
        const float step = 0.25f;
        var lengths = new List<float> { 0f };
        for (float clock = step; clock < extent + step / 2f; clock += step)
            lengths.Add(lengths[^1] + Vector2.Distance(At(from + clock), At(from + clock - step)));

        var spots = (isClosed ? spacing.Around(lengths[^1]) : spacing.Along(lengths[^1])).Select(at =>
        {
            float clock = ClockAt(at);
            Vector2 place = At(clock);
            if (!spacing.IsBrick) return new PegSpot(place);
            float start = ClockAt(at - spacing.Size.X / 2f), end = ClockAt(at + spacing.Size.X / 2f);
            Vector2 outward = OnClock(clock) / new Vector2(width, height);
            return new PegSpot(place, MathF.Atan2(outward.Y, outward.X) / DegreesToRadians - 90f)
            {
                Bend = new JsonObject
                {
                    ["startRadians"] = (90f - end) * DegreesToRadians,
                    ["radians"] = (end - start) * DegreesToRadians,
                    ["distToOvalCenter"] = place.Length(),
                    ["vectorToCenter"] = new JsonArray(place.X / place.Length(), place.Y / place.Length(), 0f),
                },
            };
        });
        return new PegRow(nameof(PegPathOval), new JsonObject { ["ovalWidth"] = width, ["ovalHeight"] = height }, [.. spots], isClosed);

        Vector2 At(float clock) => OnClock(clock) * new Vector2(width, height);

        float ClockAt(float length)
        {
            // The first brick of a closed oval reaches back over its start.
            float round = isClosed ? MathF.Floor(length / lengths[^1]) : 0f;
            float rest = length - round * lengths[^1];
            int after = lengths.BinarySearch(rest);
            if (after < 0) after = Math.Clamp(~after, 1, lengths.Count - 1);
            else if (after == 0) after = 1;
            float part = (rest - lengths[after - 1]) / (lengths[after] - lengths[after - 1]);
            return from + round * extent + (after - 1 + part) * step;
        }
    }

    private static PegRow Curve(LevelFields fields, PegSpacing spacing)
    {
        Vector3[] points = [.. fields.Rows("through", 2, 2, 2).Select(row => new Vector3(row[0], row[1], 0f))];
        bool isClosed = fields.Flag("closed");
        for (int i = isClosed ? 0 : 1; i < points.Length; i++)
            if (points[i] == points[(i + points.Length - 1) % points.Length]) throw fields.Wrong("through", $"the place [{points[i].X}, {points[i].Y}] comes twice running.");
        var curve = new SplineCurve(points, isClosed);
        var spots = (isClosed ? spacing.Around(curve.Length) : spacing.Along(curve.Length)).Select(at =>
        {
            // The first brick of a closed curve starts where the curve does.
            float start = isClosed ? at : at - spacing.Size.X / 2f;
            if (isClosed && spacing.IsBrick) at += spacing.Size.X / 2f;
            Vector3 place = curve.PointAtDistance(at);
            if (!spacing.IsBrick) return new PegSpot(new Vector2(place.X, place.Y));
            Vector3 up = curve.UpAt(curve.ParameterAtDistance(at));
            return new PegSpot(new Vector2(place.X, place.Y), MathF.Atan2(up.Y, up.X) / DegreesToRadians - 90f)
            {
                Bend = new JsonObject { ["pathStartDistance"] = start },
            };
        });
        return new PegRow(nameof(PegPathCurve), [], [.. spots], isClosed)
        {
            Spline = new JsonObject
            {
                ["points"] = new JsonArray([.. points.Select(point => new JsonArray(point.X, point.Y))]),
                ["closed"] = isClosed,
            },
        };
    }

    /// <summary>Clockwise from the upper left corner. Every side divides evenly, with gaps no smaller than asked for.</summary>
    private static PegRow Rectangle(LevelFields fields, PegSpacing spacing)
    {
        float width = fields.Number("width", 0.1f, Longest);
        float height = fields.Number("height", 0.1f, Longest);
        if (spacing.Count is not null) throw fields.Wrong("count", "a rectangle takes \"gap\": its sides divide evenly.");
        var spots = new List<PegSpot>();
        for (int side = 0; side < 4; side++)
        {
            bool isLevel = side % 2 == 0;
            float length = isLevel ? width : height;
            float across = isLevel ? height : width;
            // Upright bricks keep clear of the level ones at the corners.
            float[] places = spacing.IsBrick
                ? spacing.Along(isLevel ? length + spacing.Size.Y : length - spacing.Size.Y).Select(at => isLevel ? at - spacing.Size.Y / 2f : at + spacing.Size.Y / 2f).ToArray()
                : Divide(length);
            float degrees = -90f * side;
            foreach (float at in places)
            {
                var place = new Vector2(at - length / 2f, across / 2f);
                spots.Add(new PegSpot(Vector2.Transform(place, Matrix3x2.CreateRotation(degrees * DegreesToRadians)), spacing.IsBrick ? degrees : 0f));
            }
        }
        return new PegRow(nameof(PegPathRectangle), new JsonObject { ["width"] = width, ["height"] = height }, spots, true);

        float[] Divide(float length)
        {
            int steps = Math.Max(1, (int)(length / (spacing.Size.X + spacing.Gap) + 0.001f));
            return [.. Enumerable.Range(0, steps).Select(i => length * i / steps)];
        }
    }

    /// <summary>The <see cref="Engine.Splines.Spline"/> that the path's node carries, for a curve.</summary>
    public JsonObject? Spline { get; private init; }

    /// <summary>Reads the part of a circle or oval that is laid, as on a clock face: 0 is the top, 90 the right.</summary>
    private static bool ReadArc(LevelFields fields, out float from, out float extent)
    {
        (from, extent) = (0f, 360f);
        if (fields.Numbers("arc", 2, 2) is not { } arc) return true;
        from = arc[0];
        extent = arc[1] - arc[0];
        return extent is > 0f and < 360f ? false : throw fields.Wrong("arc", "expected two angles in the order of a clock, less than a full turn apart.");
    }

    private static Vector2 OnClock(float degrees)
    {
        (float sin, float cos) = MathF.SinCos(degrees * DegreesToRadians);
        return new Vector2(sin, cos);
    }
}
