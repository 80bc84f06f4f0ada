namespace Zonkle.Game.App.Map;

/// <summary>What the map tells of a duel, which earns no stars: whether it is won, and the boards won on the way to it.</summary>
public sealed class MetaMapRival : Component
{
    public Node wonMark = null!;

    /// <summary>Lies beside the rival of a series, with a ball for each board before him.</summary>
    public SpriteRenderer strip = null!;
    public Node[] balls = [];

    private MetaMapNode node = null!;
    private bool isWon;

    public override void OnStart()
    {
        LevelManager levels = SharedManagers.levelManager;
        node = Node.Require<MetaMapNode>();
        isWon = levels.HasCompletedLevel(levels.GetFinalLevelInSeries(node.levelSceneName) ?? node.levelSceneName);
        wonMark.SetActive(isWon);
        strip.Node.SetActive(levels.GetAllLevelsInSeries(node.levelSceneName).Count > 1);
        // A lost run of the series begins anew.
        int done = isWon ? balls.Length : PersistedDataManager.instance.GetBossBattleCurrentSeriesIndex();
        for (int i = 0; i < balls.Length; i++) balls[i].SetActive(i < done);
    }

    public override void OnUpdate() => strip.Sprite = node.isLocked ? "node-strip-locked" : isWon ? "node-strip-won" : "node-strip-open";
}
