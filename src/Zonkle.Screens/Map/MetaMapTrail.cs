using Zonkle.Engine.Shapes;
using Zonkle.Engine.Splines;

namespace Zonkle.Screens.Map;

/// <summary>The way along the water, with floats from level to level: they light up as far as the player has come.</summary>
[ExecutionOrder(MapOrder.Nodes + 1)]
public sealed class MetaMapTrail : Component
{
    /// <summary>Units of the way between two looks for a level on it.</summary>
    private const float SearchStep = 0.05f;

    /// <summary>Sides of a level that are looked at for the raft.</summary>
    private const int BerthsTried = 24;

    /// <summary>What the raft covers, with Orvik.</summary>
    private static readonly Vector2 RaftSize = new(1.9f, 2.1f);

    /// <summary>The nodes of the levels, in the order of the way.</summary>
    public Node levels = null!;

    public Node gates = null!;

    /// <summary>Units from float to float, and from a level to the first one.</summary>
    [Within(0.1, 5)] public float spacing = 0.29f;
    [Within(0, 5)] public float gap = 0.75f;

    /// <summary>Units before a gate at which the raft waits.</summary>
    [Within(0, 5)] public float gateDistance = 2.2f;

    /// <summary>Units from the rim of a level to the middle of the raft beside it, and from the map's middle as far as narrow windows show it.</summary>
    [Within(0, 5)] public float berthGap = 1.22f;
    [Within(0, 20)] public float berthEdge = 4.4f;

    /// <summary>The lowest that the raft's middle may lie on the map: further down a window may cut the raft off.</summary>
    [Within(0, 20)] public float berthFloor = 8.6f;

    /// <summary>From where the raft is moored to its middle, with Orvik.</summary>
    public Vector3 raftMiddle = new(0f, 0.8f, 0f);

    /// <summary>How far along the way each level lies.</summary>
    private readonly Dictionary<Node, float> _places = [];

    private readonly List<(float Distance, SpriteRenderer Sprite)> _floats = [];

    /// <summary>The way in steps of equal length, in the map's own measures.</summary>
    private readonly List<Vector3> _steps = [];

    private Spline _way = null!;

    public override void OnStart()
    {
        _way = Node.Require<Spline>();
        for (float distance = 0f; distance <= _way.Length; distance += SearchStep) _steps.Add(PointAt(distance));
        float start = 0f;
        foreach (MetaMapNode node in levels.GetAllBelow<MetaMapNode>())
        {
            float end = FindOnWay(node.Node, start);
            if (_places.Count > 0) PutFloats(start + gap, end - gap);
            _places[node.Node] = start = end;
        }
        PutFloats(start + gap, _way.Length);
    }

    /// <summary>How far along the way the raft is when the player is at a level, or waits before a gate.</summary>
    public float PlaceOf(Node stop) => _places.TryGetValue(stop, out float distance) ? distance : FindOnWay(stop, 0f) - gateDistance;

    /// <summary>From a level to the raft beside it, which lies where it hides least of the way, the numbers, the gates and the friends.</summary>
    public Vector3 BerthAt(Node stop)
    {
        if (!_places.TryGetValue(stop, out float distance)) return default;
        Vector3 level = PointAt(distance);
        float reach = stop.GetBelow<SphereCollider>(includeInactive: true)!.Radius + berthGap;
        IEnumerable<Vector3> signs = gates.GetAllBelow<BoxCollider>().Select(static gate => gate.Node.LocalPosition + new Vector3(gate.Center, 0f));
        IEnumerable<Vector3> numbers = levels.GetAllBelow<MetaMapNode>().Select(level => Node.Parent!.ToLocalPoint(level.textMesh.Node.Position));
        Vector3[] allFriends = [.. levels.GetAllBelow<MetaMapNode>().Select(level => Node.Parent!.ToLocalPoint(level.friends.Node.Position))];
        MetaMapFriendStack friends = stop.Require<MetaMapNode>().friends;
        IEnumerable<Vector3> pictures = new[] { friends.Node.Position, friends.LastPlace }.Select(Node.Parent!.ToLocalPoint);
        Vector3[] inTheWay = [.. _steps, .. numbers, .. pictures, .. signs.SelectMany(static sign => Enumerable.Range(-2, 5).Select(x => sign + new Vector3(x, 0.5f, 0f)))];
        return Enumerable.Range(0, BerthsTried)
            .Select(i => reach * new Vector3(MathF.Cos(MathF.Tau * i / BerthsTried), MathF.Sin(MathF.Tau * i / BerthsTried), 0f))
            .Where(side => MathF.Abs(level.X + side.X) <= berthEdge && level.Y + side.Y >= berthFloor)
            .Where(side => !allFriends.Any(friend => Hides(level + side, friend)))
            // If a level at the very edge has no free side, the raft lies above it.
            .DefaultIfEmpty(reach * Vector3.UnitY)
            // Preferably above the level, where the player looks next.
            .MaxBy(side => inTheWay.Min(thing => Away(thing, level + side)) + 0.4f * side.Y) - raftMiddle;
    }

    /// <summary>A point of the way, in the map's own measures.</summary>
    public Vector3 PointAt(float distance) => Node.Parent!.ToLocalPoint(_way.PointAtDistance(distance));

    /// <summary>Lights the floats behind a raft in this place.</summary>
    public void LightUpBehind(float raft)
    {
        foreach ((float distance, SpriteRenderer sprite) in _floats)
            sprite.Sprite = distance <= raft ? "trail-float" : "trail-float-ahead";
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
            if (Away(_steps[i], wanted) < Away(_steps[best], wanted)) best = i;
        return best * SearchStep;
    }

    private static bool Hides(Vector3 raft, Vector3 thing) => Bounds.Around(new Vector2(raft.X, raft.Y), RaftSize).Contains(new Vector2(thing.X, thing.Y));

    private static float Away(Vector3 one, Vector3 other) => Vector2.DistanceSquared(new Vector2(one.X, one.Y), new Vector2(other.X, other.Y));
}
