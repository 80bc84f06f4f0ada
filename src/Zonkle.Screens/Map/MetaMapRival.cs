using Zonkle.Progress.Save;

namespace Zonkle.Screens.Map;

/// <summary>What the map tells of a duel, which earns no stars: whether it is won, and the boards won on the way to it.</summary>
public sealed class MetaMapRival : Component
{
    public Node wonMark = null!;

    /// <summary>Lies beside the rival of a series, with a ball for each board before him.</summary>
    public SpriteRenderer strip = null!;
    public Node[] balls = [];

    private MetaMapNode _node = null!;
    private bool _isWon;

    public override void OnStart()
    {
        LevelManager levels = SharedManagers.levelManager;
        _node = Node.Require<MetaMapNode>();
        _isWon = levels.HasCompletedLevel(levels.GetFinalLevelInSeries(_node.levelSceneName) ?? _node.levelSceneName);
        wonMark.SetActive(_isWon);
        strip.Node.SetActive(levels.GetAllLevelsInSeries(_node.levelSceneName).Count > 1);
        // A lost run of the series begins anew.
        int done = _isWon ? balls.Length : PersistedDataManager.instance.GetBossBattleCurrentSeriesIndex();
        for (int i = 0; i < balls.Length; i++) balls[i].SetActive(i < done);
    }

    public override void OnUpdate() => strip.Sprite = _node.isLocked ? "node-strip-locked" : _isWon ? "node-strip-won" : "node-strip-open";
}
