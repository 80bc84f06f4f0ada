using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Elements;

/// <summary>
/// The row of boats that takes the bucket's place in the finale. Every ball that falls below a line scores the points
/// of the boat it falls into.
/// </summary>
public sealed class BonusBuckets : Component
{
    private const float SlideDistance = 2f;
    private const float SlideTime = 1f;
    private const float FireworksDelay = 0.5f;
    private const string DipTween = "dip";

    private readonly List<float> _bumperXPositions = [];
    private readonly List<BonusBucketBack> _bonusBucketBacks = [];
    private float _bucketYPosition = float.MinValue;

    // Settings

    /// <summary>The boats, left to right, at the height of the row.</summary>
    public Node[] boats = [];

    /// <summary>How far a boat dips when a ball lands in it, and in how many seconds it is back.</summary>
    public float dipAmount = 0.3f;

    [Within(0.01, 5)]
    public float dipTime = 0.7f;

    /// <summary>The sails, one for each boat.</summary>
    public Node[] backs = [];

    /// <summary>How far a lit sail rises, and in how many seconds.</summary>
    public float twompPopupAmount = 0.35f;

    [Within(0.01, 5)]
    public float twompPopupTime = 0.6f;

    /// <summary>The dividers, left to right; the outer ones stand at the walls.</summary>
    public BonusBucketBumper[] bumpers = [];

    public TextRenderer[] bucketTextMeshes = [];
    public int UltraExtremeBonus = 50000;
    public int UltraExtremeBonusEggObjective = 50000;
    public int[] BucketBonusPoints = [5000, 25000, 50000, 25000, 5000];
    public int[] BucketBonusPointsEggObjective = [5000, 25000, 50000, 25000, 5000];

    /// <summary>Balls score below it.</summary>
    public Node verticalCutoff = null!;

    public float effectZOffset = -1f;

    public event Action<Ball, int>? OnBallEntersBucket;

    // Life cycle

    public override void OnStart()
    {
        foreach (BonusBucketBumper bumper in bumpers) _bumperXPositions.Add(bumper.Node.Position.X);
        _bumperXPositions.Sort();
        foreach (Node back in backs) _bonusBucketBacks.Add(new BonusBucketBack(back, twompPopupAmount, twompPopupTime));
        Node.SetActive(false);
    }

    public override void OnUpdate()
    {
        foreach (Ball ball in Managers.boardManager.GetBallList())
        {
            if (ball.Node.Position.Y >= _bucketYPosition) continue;
            Score(ball);
            return;
        }
    }

    // Actions

    /// <summary>The row sails in. Balls score from now on; the dividers stand when it has arrived.</summary>
    public void Activate()
    {
        Node.SetActive(true);
        Vector3 place = Node.Position;
        UpdateBonusText();
        _bucketYPosition = verticalCutoff.Position.Y;
        Node.Position = place - new Vector3(0f, SlideDistance, 0f);
        Node.TweenMoveTo(place, SlideTime).InWorld().OnComplete(() =>
        {
            Node.Position = place;
            for (int i = 0; i < bumpers.Length; i++) bumpers[i].Init(BackAt(i - 1), BackAt(i));
        });
    }

    public void UpdateBonusText()
    {
        for (int i = 0; i < bucketTextMeshes.Length; i++)
            bucketTextMeshes[i].Text = ScoreUIController.FormatScoreString(GetFeverPointsAt(i));
    }

    public int GetFeverPointsAt(int bucketIndex)
    {
        FeverManager fever = Managers.feverManager;
        bool isEggLevel = fever.feverStyle == FeverManager.Style.EggOrThingObjective;
        if (fever.feverMode == FeverManager.Mode.UltraExtreme) return isEggLevel ? UltraExtremeBonusEggObjective : UltraExtremeBonus;
        return (isEggLevel ? BucketBonusPointsEggObjective : BucketBonusPoints)[bucketIndex];
    }

    public void TriggerVisualsForBucket(int bucketIndex)
    {
        if (GetBackObjectForIndex(bucketIndex) is not { } back) return;
        Vector3 place = back.Position;
        var effectPlace = new Vector3(place.X, bumpers[0].Node.Position.Y, place.Z + effectZOffset);
        this.InvokeAsync(FireworksDelay, () =>
            Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.FeverFireworksEffect, effectPlace));
    }

    /// <summary>The sail nearest to the middle of a boat.</summary>
    public Node? GetBackObjectForIndex(int bucketIndex)
    {
        float middle = (_bumperXPositions[bucketIndex] + _bumperXPositions[bucketIndex + 1]) * 0.5f;
        return backs.MinBy(back => MathF.Abs(back.Position.X - middle));
    }

    private void Score(Ball ball)
    {
        int bucket = BucketAt(ball.Node.Position.X);
        int points = GetFeverPointsAt(bucket);
        Managers.soundManager.BallInBoat(boats[bucket]);
        Dip(boats[bucket]);
        TriggerVisualsForBucket(bucket);
        OnBallEntersBucket.Raise(ball, points);
        Managers.scoreManager.AddFeverPoints(points);
        Managers.boardManager.BallFinished(ball);
    }

    private void Dip(Node boat)
    {
        boat.StopTweens(DipTween);
        boat.LocalPosition = boat.LocalPosition with { Y = 0f };
        boat.TweenPunchPosition(new Vector3(0f, -dipAmount, 0f), dipTime).Named(DipTween);
    }

    /// <summary>The boat at a place; a ball beyond the outer dividers belongs to the outer boat.</summary>
    private int BucketAt(float x)
    {
        int bucket = 0;
        while (bucket < _bumperXPositions.Count - 2 && x >= _bumperXPositions[bucket + 1]) bucket++;
        return bucket;
    }

    private BonusBucketBack? BackAt(int index) => index >= 0 && index < _bonusBucketBacks.Count ? _bonusBucketBacks[index] : null;
}
