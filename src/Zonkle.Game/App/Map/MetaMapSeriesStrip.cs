namespace Zonkle.Game.App.Map;

/// <summary>Beside the rival of a series: a ball for each board won on the way to him.</summary>
public sealed class MetaMapSeriesStrip : Component
{
    public SpriteRenderer strip = null!;
    public Node[] balls = [];

    private MetaMapNode node = null!;
    private List<string> series = [];

    private static LevelManager Levels => SharedManagers.levelManager;

    public override void OnStart()
    {
        node = Node.Require<MetaMapNode>();
        series = Levels.GetAllLevelsInSeries(node.levelSceneName);
        strip.Node.SetActive(series.Count > 0);
        bool isWon = series.Count > 0 && Levels.HasCompletedLevel(series[^1]);
        // A lost run of the series begins anew.
        int done = isWon ? series.Count : PersistedDataManager.instance.GetBossBattleCurrentSeriesIndex();
        for (int i = 0; i < balls.Length; i++) balls[i].SetActive(i < done);
    }

    public override void OnUpdate()
    {
        if (series.Count == 0) return;
        strip.Sprite = node.isLocked ? "node-strip-locked" : Levels.HasCompletedLevel(series[^1]) ? "node-strip-won" : "node-strip-open";
    }
}
