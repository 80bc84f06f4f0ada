namespace Zonkle.Screens.Map;

/// <summary>The way along the water, with floats from level to level: they light up as far as the player has come.</summary>
[ExecutionOrder(MapOrder.Nodes + 1)]
public sealed class MetaMapTrail : Component
{
    /// <summary>Units of the way between two looks for a level on it.</summary>
    private const float SearchStep = 0.05f;

    /// <summary>The nodes of the levels, in the order of the way.</summary>
    public Node levels = null!;

    /// <summary>Units from float to float, and from a level to the first one.</summary>
    [Within(0.1, 5)] public float spacing = 0.29f;
    [Within(0, 5)] public float gap = 0.75f;

    /// <summary>Units beyond its level at which the raft lies.</summary>
    [Within(0, 5)] public float mooring = 1.67f;

    /// <summary>How far along the way the raft lies at each level.</summary>
    private readonly Dictionary<Node, float> _moorings = [];

    private readonly List<(float Distance, SpriteRenderer Sprite)> _floats = [];

    /// <summary>The way in steps of equal length, in the map's own measures.</summary>
    private readonly List<Vector3> _steps = [];

    private Spline _way = null!;

    public override void OnStart()
    {
        _way = Node.Require<Spline>();
        for (float distance = 0f; distance <= _way.Length; distance += SearchStep) _steps.Add(PointAt(distance));
        float start = 0f;
        Node? last = null;
        foreach (MetaMapNode node in levels.GetAllBelow<MetaMapNode>())
        {
            float end = FindOnWay(node.Node, start);
            if (last is not null)
            {
                PutFloats(start + gap, end - gap);
                // Where levels lie close together the raft keeps clear of both.
                _moorings[last] = start + MathF.Min(mooring, (end - start) * 0.5f);
            }
            _moorings[node.Node] = end + mooring;
            (start, last) = (end, node.Node);
        }
        PutFloats(start + gap, _way.Length);
    }

    /// <summary>How far along the way the raft lies when the player is at a level, or waits before a gate.</summary>
    public float MooringOf(Node place) => _moorings.TryGetValue(place, out float distance) ? distance : FindOnWay(place, 0f) - mooring;

    /// <summary>A point of the way, in the map's own measures.</summary>
    public Vector3 PointAt(float distance) => Node.Parent!.ToLocalPoint(_way.PointAtDistance(distance));

    /// <summary>Lights the floats up to the level at which a raft in this place is moored.</summary>
    public void LightUpBehind(float raft)
    {
        foreach ((float distance, SpriteRenderer sprite) in _floats)
            sprite.Sprite = distance <= raft - mooring ? "trail-float" : "trail-float-ahead";
    }

    private void PutFloats(float from, float to)
    {
        int count = (int)((to - from) / spacing);
        for (int i = 0; i <= count; i++)
        {
            Node floater = Host.Scenes.Create("Float", Node);
            float distance = float.Lerp(from, to, (float)i / count);
            floater.Position = _way.PointAtDistance(distance) with { Z = Node.Position.Z };
            _floats.Add((distance, floater.Add<SpriteRenderer>()));
        }
    }

    /// <summary>The place of the way that is nearest to something, beyond another one.</summary>
    private float FindOnWay(Node place, float from)
    {
        Vector3 wanted = Node.Parent!.ToLocalPoint(place.Position);
        int first = (int)MathF.Ceiling(from / SearchStep), best = first;
        for (int i = first; i < _steps.Count; i++)
            if (Away(i) < Away(best)) best = i;
        return best * SearchStep;

        float Away(int step) => Vector2.DistanceSquared(new Vector2(_steps[step].X, _steps[step].Y), new Vector2(wanted.X, wanted.Y));
    }
}
