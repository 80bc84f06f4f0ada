using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Minigames;

/// <summary>
/// Cranwicks jump out of the boats toward the cannon; whoever taps them gets points. It ends after a few that fell back.
/// </summary>
public sealed class CranwickGameManager : Component
{
    private const float GrowTime = 0.5f;

    // Settings

    /// <summary>Seconds in which cranwicks get rarer.</summary>
    [Within(1, 60)]
    public float minigameDuration = 10f;

    public Template cranwickTemplate = null!;

    /// <summary>Average seconds from one to the next, at the start and at the end.</summary>
    [Within(0.05, 10)]
    public float averageTimeToCranwickSpawnMin = 0.1f;

    [Within(0.05, 10)]
    public float averageTimeToCranwickSpawnMax = 0.3f;

    /// <summary>Seconds that a squished one stays.</summary>
    [Within(0, 10)]
    public float fadeTime = 0.5f;

    public float minCranwickScale = 0.8f;
    public float maxCranwickScale = 1.2f;

    /// <summary>World units a second.</summary>
    public float minShootSpeed = 11f;
    public float maxShootSpeed = 14f;

    /// <summary>How far from the cannon they may aim.</summary>
    public float targetRadius = 3f;

    [Within(1, 99)]
    public int missesUntilGameEnds = 3;

    public int pointsPerInteraction = 1000;

    /// <summary>Degrees a second, to either side.</summary>
    public float maxSpin = 57f;

    // State

    private float _timeInMinigame;
    private float _timeSinceCranwickSpawn;
    private int _missedCount;
    private int _cranwicksOnScreen;

    private bool IsMinigameComplete => _missedCount >= missesUntilGameEnds;

    /// <summary>No more come, and none is in the air.</summary>
    public bool CanLevelComplete() => IsMinigameComplete && _cranwicksOnScreen == 0;

    public override void OnStart()
    {
        Vector3 cannon = Managers.objectRegistry.primaryShooter.Node.Position;
        Node.Position = cannon with { Z = Node.Position.Z };
        Managers.boardManager.AllowLevelToComplete += CanLevelComplete;
    }

    public override void OnUpdate()
    {
        if (IsMinigameComplete) return;
        _timeInMinigame += Clock.Delta;
        _timeSinceCranwickSpawn += Clock.Delta;
        float average = float.Lerp(averageTimeToCranwickSpawnMin, averageTimeToCranwickSpawnMax, Math.Min(1f, _timeInMinigame / minigameDuration));
        // The longer none has come, the likelier one is.
        if (Random.Value < Clock.Delta * 0.5f * _timeSinceCranwickSpawn / average) ShootCranwick();
    }

    private void ShootCranwick()
    {
        _timeSinceCranwickSpawn = 0f;
        _cranwicksOnScreen++;
        Node[] sources = Managers.objectRegistry.bonusBuckets.backs;
        Vector3 start = sources[Random.Range(0, sources.Length)].Position with { Z = Node.Position.Z };
        Cranwick cranwick = cranwickTemplate.Instantiate<Cranwick>(Node, start);
        cranwick.Node.LocalScale *= Random.Range(minCranwickScale, maxCranwickScale);
        cranwick.Node.TweenScaleFrom(Vector3.Zero, GrowTime);
        cranwick.OnCranwickSquished += OnCranwickSquished;
        cranwick.OnCranwickMissed += OnCranwickMissed;

        Vector3 way = AimFrom(start) - start;
        cranwick.Shoot(Vector3.Normalize(way) * Random.Range(minShootSpeed, maxShootSpeed), Random.Range(-maxSpin, maxSpin));
    }

    /// <summary>Somewhere around the cannon, pulled to the middle so that it falls back into sight.</summary>
    private Vector3 AimFrom(Vector3 start)
    {
        Vector2 scatter = targetRadius * Random.InsideUnitCircle();
        float halfWidth = Host.Service<Painter>().MainCamera!.HalfExtent.X;
        return new Vector3(0.5f * Math.Clamp(start.X + scatter.X, -halfWidth, halfWidth), Node.Position.Y + scatter.Y, start.Z);
    }

    private void OnCranwickSquished(Cranwick cranwick)
    {
        _cranwicksOnScreen--;
        Managers.scoreManager.AddMinigamePoints(pointsPerInteraction);
        cranwick.InvokeAsync(fadeTime, cranwick.FadeAway);
    }

    private void OnCranwickMissed(Cranwick cranwick)
    {
        _cranwicksOnScreen--;
        _missedCount++;
    }
}
