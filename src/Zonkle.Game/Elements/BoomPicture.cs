namespace Zonkle.Game.Elements;

/// <summary>Stretches a harbour boom's floats between its posts, wherever a level or a snapshot puts them.</summary>
public sealed class BoomPicture : Component
{
    private Vector3 _laidFrom;
    private Vector3 _laidTo;

    public Node p0 = null!;
    public Node p1 = null!;

    /// <summary>Repeats a coral and a cream float.</summary>
    public SpriteRenderer floats = null!;

    /// <summary>The length of the two.</summary>
    [Within(0.05, 5)]
    public float tileLength = 0.43f;

    public override void OnLateUpdate()
    {
        if (_laidFrom == p0.LocalPosition && _laidTo == p1.LocalPosition) return;
        (_laidFrom, _laidTo) = (p0.LocalPosition, p1.LocalPosition);
        Vector3 way = _laidTo - _laidFrom;
        Node chain = floats.Node;
        chain.LocalPosition = (_laidFrom + _laidTo) / 2f;
        chain.LocalAngle = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
        // Whole floats only: they are stretched a little instead of cut.
        float length = MathF.Max(1f, MathF.Round(way.Length() / tileLength)) * tileLength;
        floats.Size = floats.Size with { X = length };
        floats.Scale = floats.Scale with { X = way.Length() / length };
    }
}
