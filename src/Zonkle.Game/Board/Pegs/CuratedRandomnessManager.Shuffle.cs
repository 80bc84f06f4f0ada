using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Board.Pegs;

/// <summary>The shuffle: an announcement, a shake with changing colours, then some blue pegs and obstacles drop.</summary>
public sealed partial class CuratedRandomnessManager
{
    private const string SpawnMarkerTag = "curated_randomness_spawn_marker";
    private const string ShuffleTimeStringID = "CuratedRandomnessShuffleTime";

    /// <summary>With this many balls or fewer a shuffle isn't announced: the same place tells how many balls are left.</summary>
    private const int BallsWithoutBanner = 3;

    // Settings

    /// <summary>Seconds of the shake, in which the colours change.</summary>
    [Within(0, 10)]
    public float shuffleShakeTime = 0.6f;

    public Vector3 shuffleShakeAmount = new(0.12f, 0.12f, 0f);

    /// <summary>How often the colours change.</summary>
    [Within(1, 50)]
    public int shuffleShifts = 3;

    /// <summary>Blue pegs that drop.</summary>
    [Within(0, 999)]
    public int shuffleMinDropPegs;

    [Within(0, 999)]
    public int shuffleMaxDropPegs;

    public Vector3 shuffleTextPosition;

    /// <summary>The obstacles that may lie on the level's markers, all equally likely.</summary>
    public Template[] obstaclePrefabs = [];

    [Within(0, 99)]
    public int minObstacles;

    [Within(0, 99)]
    public int maxObstacles;

    /// <summary>The chance of each obstacle to drop in a shuffle.</summary>
    [Within(0, 1)]
    public float obstacleDropChance = 0.5f;

    /// <summary>The chance of each missing obstacle to come in a shuffle; at the start all come.</summary>
    [Within(0, 1)]
    public float obstacleSpawnChance = 0.5f;

    // State

    private readonly List<Node> _obstacles = [];
    private List<Node> _spawnPoints = [];

    private IEnumerator<Wait> DoShuffleMoment()
    {
        RefillPegs(false);
        Node[] mayDrop = [.. _obstacles];
        yield return UntilAllHaveLanded;

        Managers.soundManager.CuratedRandomnessDisplayText();
        yield return Wait.Seconds(ShowBanner());

        Host.Service<Painter>().MainCamera!.Node.Tween(new TweenSettings { Kind = TweenKind.Shake, To = shuffleShakeAmount, Seconds = shuffleShakeTime });
        for (int shift = 0; shift < shuffleShifts; shift++)
        {
            RefillPegs(true);
            Managers.soundManager.CuratedRandomnessShufflePegs();
            yield return Wait.Seconds(shuffleShakeTime / shuffleShifts);
        }
        RefillObstacles(obstacleSpawnChance);
        yield return UntilAllHaveLanded;

        MoveObstacles();
        DropBluePegs();
        foreach (Node obstacle in mayDrop)
            if (Random.Value < obstacleDropChance) DropObstacle(obstacle);
        Managers.soundManager.CuratedRandomnessDropPegs();
        Managers.pegManager.SelectSecretPeg(true);
        // The next shot doesn't wait for both.
        yield return Wait.Until(() => !_droppedPegs.IsLocked() || !_droppedObstacles.IsLocked());
    }

    /// <summary>Shows the announcement if there is room for it, and returns the seconds until the shake.</summary>
    private float ShowBanner()
    {
        float displayTime = Managers.objectRegistry.scoreUI.scoreDisplayTime;
        if (Managers.boardManager.ballCount > BallsWithoutBanner)
            Managers.gameTextManager.Announce(
                SharedManagers.localizationManager.GetLocalizedString(ShuffleTimeStringID), shuffleTextPosition, displayTime, ObjectPoolManager.PoolType.GameText_LastBall);
        return 0.5f * displayTime;
    }

    private void DropBluePegs()
    {
        List<Peg> bluePegs = [.. Managers.pegManager.defaultPegsAndBricks];
        int count = Math.Min(bluePegs.Count, Random.Range(shuffleMinDropPegs, shuffleMaxDropPegs + 1));
        for (int i = 0; i < count; i++) DropPeg(TakeAny(bluePegs));
    }

    // Obstacles

    private void PlaceObstacles()
    {
        _spawnPoints = Host.Scenes.FindAllByTag(SpawnMarkerTag);
        maxObstacles = Math.Min(_spawnPoints.Count, maxObstacles);
        minObstacles = Math.Min(maxObstacles, minObstacles);
        RefillObstacles(1f);
    }

    private void RefillObstacles(float chance)
    {
        int wanted = Random.Range(Math.Max(minObstacles, _obstacles.Count), maxObstacles + 1);
        for (int missing = wanted - _obstacles.Count; missing > 0; missing--)
            if (chance >= 1f || Random.Value < chance) SpawnObstacle();
    }

    private void SpawnObstacle()
    {
        List<Node> free = _spawnPoints.FindAll(static marker => marker.Children.Count == 0);
        if (free.Count == 0 || obstaclePrefabs.Length == 0) return;
        Node obstacle = obstaclePrefabs[Random.Range(0, obstaclePrefabs.Length)].Instantiate();
        _obstacles.Add(obstacle);
        PutOnMarker(obstacle, TakeAny(free));
        FlyIn(obstacle);
    }

    private void MoveObstacles()
    {
        List<Node> markers = [.. _spawnPoints];
        foreach (Node obstacle in _obstacles) PutOnMarker(obstacle, TakeAny(markers));
    }

    private static void PutOnMarker(Node obstacle, Node marker)
    {
        obstacle.SetParent(marker);
        obstacle.LocalPosition = Vector3.Zero;
        obstacle.LocalRotation = Quaternion.Identity;
        obstacle.LocalScale = Vector3.One;
        obstacle.Get<ZonklePhysicsComponent>()?.MarkDirty();
    }

    private void DropObstacle(Node obstacle) => Drop(obstacle, _droppedObstacles, () =>
    {
        _obstacles.Remove(obstacle);
        Host.Destroy(obstacle);
    });
}
