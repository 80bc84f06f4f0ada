namespace Zonkle.Game.App.Map;

/// <summary>
/// Puts the levels of the list on the map, each number in its place on the water. The map ends a little above the last
/// one, under clouds: whoever adds a level to the list adds a piece of the journey.
/// </summary>
[ExecutionOrder(MapOrder.Levels)]
public sealed class MetaMapLevels : Component
{
    public Template nodeTemplate = null!;
    public Template bossNodeTemplate = null!;

    /// <summary>The first is the very first level's, outside the list; then one for each number. A series has one place.</summary>
    public Vector3[] places = [];

    /// <summary>Covers the whole map; its lower edge stays.</summary>
    public BoxCollider ground = null!;

    public FinalStageFX wayAhead = null!;

    public override void OnCreate()
    {
        LevelManager levels = SharedManagers.levelManager;
        Place(LevelManager.FirstLevelTutorial, 0, MetaMapNodeType.OrangePeg, alwaysUnlocked: true);
        int last = 0;
        for (int i = 0; i < levels.levelNames.Count; i++)
        {
            int place = levels.CalculateLevelNumber(i) + 1;
            if (place == last) continue;
            LevelInfo level = levels.GetLevelInfo(i);
            if (place >= places.Length)
            {
                ZDebug.LogError($"The map has no place for '{level.sceneName}': add one to templates/map/levels.json.");
                break;
            }
            bool isDuel = level.isBossLevel || levels.GetAllLevelsInSeries(level.sceneName).Exists(levels.IsBossLevel);
            Place(level.sceneName, place, isDuel ? MetaMapNodeType.BossBattle : level.nodeType);
            last = place;
        }
        EndAbove(places[last].Y);
    }

    private void Place(string sceneName, int place, MetaMapNodeType type, bool alwaysUnlocked = false)
    {
        Template template = type == MetaMapNodeType.BossBattle ? bossNodeTemplate : nodeTemplate;
        template.Instantiate(Node, places[place], setUp: top =>
        {
            top.Name = sceneName;
            var node = top.Require<MetaMapNode>();
            (node.levelSceneName, node.text, node.nodeType, node.alwaysUnlocked) = (sceneName, $"{place}", type, alwaysUnlocked);
        });
    }

    private void EndAbove(float lastLevel)
    {
        wayAhead.minimumY = lastLevel;
        float bottom = ground.Center.Y - ground.Size.Y * 0.5f;
        float height = lastLevel + wayAhead.offsetY - bottom;
        ground.Size = ground.Size with { Y = height };
        ground.Center = ground.Center with { Y = bottom + height * 0.5f };
    }
}
