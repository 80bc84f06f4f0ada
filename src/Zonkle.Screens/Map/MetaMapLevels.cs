using Zonkle.Engine.Shapes;

namespace Zonkle.Screens.Map;

/// <summary>
/// Puts the levels of the list on the map, each number in its place on the water. The map ends a little above the last
/// one, under clouds: whoever adds a level to the list adds a piece of the journey.
/// </summary>
[ExecutionOrder(MapOrder.Levels)]
public sealed class MetaMapLevels : Component
{
    /// <summary>A landscape's share of the way.</summary>
    public sealed record Stretch
    {
        /// <summary>What lies on the levels that are locked.</summary>
        public required string cover { get; init; }

        public required Vector3[] places { get; init; }
    }

    public Template nodeTemplate = null!;
    public Template bossNodeTemplate = null!;

    /// <summary>The first place is the very first level's, outside the list; then one for each number. A series has one place.</summary>
    public Stretch[] stages = [];

    /// <summary>Covers the whole map; its lower edge stays.</summary>
    public BoxCollider ground = null!;

    public FinalStageFX wayAhead = null!;

    public override void OnCreate()
    {
        LevelManager levels = SharedManagers.levelManager;
        (Vector3 Place, string Cover)[] way = [.. stages.SelectMany(static stage => stage.places, static (stage, place) => (place, stage.cover))];
        PutNode(LevelManager.FirstLevelTutorial, 0, MetaMapNodeType.OrangePeg);
        int last = 0;
        for (int i = 0; i < levels.levelNames.Count; i++)
        {
            int number = levels.CalculateLevelNumber(i) + 1;
            if (number == last) continue;
            LevelInfo level = levels.GetLevelInfo(i);
            if (number >= way.Length)
            {
                ZDebug.LogError($"The map has no place for '{level.sceneName}': add one to templates/map/levels.json.");
                break;
            }
            bool isDuel = level.isBossLevel || levels.GetAllLevelsInSeries(level.sceneName).Exists(levels.IsBossLevel);
            PutNode(level.sceneName, number, isDuel ? MetaMapNodeType.BossBattle : level.nodeType);
            last = number;
        }
        ApplyNewMetamapBounds(way[last].Place.Y);

        void PutNode(string sceneName, int number, MetaMapNodeType type)
        {
            Template template = type == MetaMapNodeType.BossBattle ? bossNodeTemplate : nodeTemplate;
            template.Instantiate(Node, way[number].Place, setUp: top =>
            {
                top.Name = sceneName;
                var node = top.Require<MetaMapNode>();
                (node.levelSceneName, node.text, node.nodeType, node.alwaysUnlocked) = (sceneName, $"{number}", type, number == 0);
                node.cover.Sprite = way[number].Cover;
            });
        }
    }

    /// <summary>The map ends above its last level.</summary>
    private void ApplyNewMetamapBounds(float lastLevel)
    {
        wayAhead.minimumY = lastLevel;
        float bottom = ground.Center.Y - ground.Size.Y * 0.5f;
        float height = lastLevel + wayAhead.offsetY - bottom;
        ground.Size = ground.Size with { Y = height };
        ground.Center = ground.Center with { Y = bottom + height * 0.5f };
    }
}
