namespace Zonkle.Game.Board.Levels;

/// <summary>
/// How the pegs of a row share its length: so many of them, or as many as fit with a gap. Round pegs stand with their
/// middles on the ends of an open row; bricks lie between its ends.
/// </summary>
internal sealed class PegSpacing
{
    private const int MostPegs = 500;

    /// <summary>The share of a peg that may overlap its neighbour, so that a row which just fits isn't refused for a rounding error.</summary>
    private const float Overlap = 0.02f;

    private readonly LevelFields _fields;
    private readonly float _inset;

    public PegSpacing(LevelFields fields, Vector2 size, bool isBrick)
    {
        _fields = fields;
        Size = size;
        IsBrick = isBrick;
        _inset = isBrick ? size.X / 2f : 0f;
        Count = fields.Count("count", 1, MostPegs);
        if (Count is null && !fields.Has("gap") && !isBrick) throw fields.Wrong("count", "say how many pegs, or how far apart with \"gap\".");
        if (Count is not null && fields.Has("gap")) throw fields.Wrong("gap", "give either \"count\" or \"gap\".");
        Gap = fields.Number("gap", 0f, 100f, 0f);
    }

    public int? Count { get; }

    /// <summary>The free room between neighbours.</summary>
    public float Gap { get; private set; }

    /// <summary>Length and thickness of a brick; of a round peg both are its diameter.</summary>
    public Vector2 Size { get; }

    public bool IsBrick { get; }

    /// <summary>Where the pegs' middles lie along an open row.</summary>
    public float[] Along(float length)
    {
        float room = length - 2f * _inset;
        if (room < -Overlap * Size.X) throw _fields.Wrong("length", $"a brick of {Size.X:0.##} doesn't fit on {length:0.##}.");
        int count = Count ?? CheckedCount(1 + (int)(room / (Size.X + Gap) + 0.001f));
        if (count == 1) return [length / 2f];
        float step = Count is null ? Size.X + Gap : Step(room, count - 1);
        float first = (length - step * (count - 1)) / 2f;
        return [.. Enumerable.Range(0, count).Select(i => first + step * i)];
    }

    /// <summary>Where the pegs lie along a closed row, from its start.</summary>
    public float[] Around(float length)
    {
        int count = Count ?? CheckedCount((int)(length / (Size.X + Gap) + 0.001f));
        if (count == 0) throw _fields.Wrong(IsBrick ? "size" : "gap", $"nothing of {Size.X:0.##} fits on a length of {length:0.##}.");
        float step = Step(length, count);
        return [.. Enumerable.Range(0, count).Select(i => step * i)];
    }

    private float Step(float room, int steps)
    {
        float step = room / steps;
        if (step < Size.X * (1f - Overlap)) throw _fields.Wrong("count", $"{Count} of {Size.X:0.##} don't fit on a length of {room:0.##}.");
        if (Count is not null) Gap = MathF.Max(0f, step - Size.X);
        return step;
    }

    private int CheckedCount(int count) =>
        count <= MostPegs ? count : throw _fields.Wrong("gap", $"that would be {count} pegs; a row holds {MostPegs} at most.");
}
