namespace Zonkle.Game.App.Map;

/// <summary>The floats that lead from level to level: bright as far as the player has come.</summary>
[ExecutionOrder(MapOrder.Nodes + 1)]
public sealed class MetaMapTrail : Component
{
    /// <summary>The nodes of the levels, in the order of the way.</summary>
    public Node levels = null!;

    /// <summary>Units from float to float, and from a level to the first one.</summary>
    [Within(0.1, 5)] public float spacing = 0.29f;
    [Within(0, 5)] public float gap = 0.75f;

    public override void OnStart()
    {
        List<MetaMapNode> nodes = levels.GetAllBelow<MetaMapNode>();
        var way = new SplineCurve(nodes.Select(static node => node.Node.LocalPosition));
        float start = 0f;
        for (int i = 1; i < nodes.Count; i++)
        {
            float end = DistanceOf(way, nodes[i].Node.LocalPosition, start);
            bool isOpen = !PersistedDataManager.instance.IsLevelLocked(nodes[i].levelSceneName);
            int count = (int)((end - start - 2f * gap) / spacing);
            for (int k = 0; k <= count; k++)
                Put(way.PointAtDistance(float.Lerp(start + gap, end - gap, (float)k / count)), isOpen);
            start = end;
        }
    }

    private void Put(Vector3 place, bool isOpen)
    {
        Node floater = Host.Scenes.Create("Float", Node);
        floater.LocalPosition = new Vector3(place.X, place.Y, 0f);
        floater.Add<SpriteRenderer>(sprite => sprite.Sprite = isOpen ? "trail-float" : "trail-float-ahead");
    }

    /// <summary>How far along the way a point of it lies, looking on from a distance.</summary>
    private static float DistanceOf(SplineCurve way, Vector3 point, float from)
    {
        const float step = 0.02f;
        float distance = from + step;
        while (distance < way.Length && Vector3.Distance(way.PointAtDistance(distance), point) > step) distance += step;
        return MathF.Min(distance, way.Length);
    }
}
