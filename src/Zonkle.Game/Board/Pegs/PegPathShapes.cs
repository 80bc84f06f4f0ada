namespace Zonkle.Game.Board.Pegs;

public sealed class PegPathCircle : PegPath
{
    [Within(0.01, 100)]
    public float radius = 1f;

    public override bool IsCurved => true;
}

/// <summary>A row along the <see cref="Engine.Splines.Spline"/> of the same node.</summary>
public sealed class PegPathCurve : PegPath
{
    public override bool IsCurved => true;
}

public sealed class PegPathOval : PegPath
{
    /// <summary>From the middle to the side.</summary>
    [Within(0.01, 100)]
    public float ovalWidth = 1f;

    /// <summary>From the middle to the top.</summary>
    [Within(0.01, 100)]
    public float ovalHeight = 1f;

    public override bool IsCurved => true;
}

public sealed class PegPathGrid : PegPath
{
    /// <summary>Whether every second row is shifted by half a gap, and to which side.</summary>
    public enum RowOffsetType { NONE = 0, LEFT = 1, RIGHT = 2 }

    public float distanceBetweenRows;
    public float length;
    public float height;
    public RowOffsetType rowOffsetType;
}

public sealed class PegPathLine : PegPath
{
    public float length;
}

public sealed class PegPathRectangle : PegPath
{
    public float width;
    public float height;
}
