namespace Zonkle.Game.App.Map;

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

    /// <summary>How far along the way each level lies, and how far the raft beside it.</summary>
    private readonly Dictionary<Node, float> places = [];
    private readonly Dictionary<Node, float> moorings = [];

    private readonly List<(float Distance, SpriteRenderer Sprite)> floats = [];
    private Spline way = null!;

    public override void OnStart()
    {
        way = Node.Require<Spline>();
        float start = 0f;
        Node? last = null;
        foreach (MetaMapNode node in levels.GetAllBelow<MetaMapNode>())
        {
            float end = FindOnWay(node.Node.Position, start);
            if (last is not null)
            {
                PutFloats(start + gap, end - gap);
                // Where levels lie close together the raft keeps clear of both.
                moorings[last] = start + MathF.Min(mooring, (end - start) * 0.5f);
            }
            places[node.Node] = start = end;
            moorings[node.Node] = end + mooring;
            last = node.Node;
        }
        PutFloats(start + gap, way.Length);
    }

    /// <summary>How far along the way the raft lies when the player is at a level, or waits before a gate.</summary>
    public float MooringOf(Node place) => moorings.TryGetValue(place, out float distance) ? distance : FindOnWay(place.Position, 0f) - mooring;

    /// <summary>A point of the way, in the map's own measures.</summary>
    public Vector3 PointAt(float distance) => Node.Parent!.ToLocalPoint(way.PointAtDistance(distance));

    /// <summary>Lights the floats up to the level at which a raft in this place is moored.</summary>
    public void LightUpBehind(float raft)
    {
        foreach ((float distance, SpriteRenderer sprite) in floats)
            sprite.Sprite = distance <= raft - mooring ? "trail-float" : "trail-float-ahead";
    }

    private void PutFloats(float from, float to)
    {
        int count = (int)((to - from) / spacing);
        for (int i = 0; i <= count; i++)
        {
            Node floater = Host.Scenes.Create("Float", Node);
            float distance = float.Lerp(from, to, (float)i / count);
            floater.Position = way.PointAtDistance(distance) with { Z = Node.Position.Z };
            floats.Add((distance, floater.Add<SpriteRenderer>()));
        }
    }

    /// <summary>The place of the way that is nearest to a level, beyond the last one.</summary>
    private float FindOnWay(Vector3 place, float from)
    {
        float best = from;
        float smallest = float.MaxValue;
        for (float distance = from; distance <= way.Length; distance += SearchStep)
        {
            Vector3 point = way.PointAtDistance(distance);
            float away = Vector2.DistanceSquared(new Vector2(point.X, point.Y), new Vector2(place.X, place.Y));
            if (away >= smallest) continue;
            smallest = away;
            best = distance;
        }
        return best;
    }
}
