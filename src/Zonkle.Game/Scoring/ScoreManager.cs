using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Scoring;

/// <summary>
/// One side's score. A ball's score is the sum of its pegs' values times their number, so it grows with every peg;
/// orange pegs move the multiplier up its ladder; scores of one ball earn free balls.
/// Only an enabled manager scores: that is how a duel hands the counting over.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class ScoreManager : ZonkleSerializableManager, ABTestable
{
    public const int MinStarThreshold = 0;
    public const int StarThresholdRoundUpValue = 1000;
    public const int MinFreeBallThreshold = 0;
    public const int FreeBallThresholdRoundUpValue = 1000;
    public const int MinStarThresholdInitialGap = 1000;
    public const int DefaultStarThreshold1 = 100000;
    public const int DefaultStarThreshold2 = 200000;
    public const int DefaultStarThreshold3 = 300000;

    // Settings

    public int PegScoreDefault = 10;
    public int PegScoreDefaultFever = 1000;
    public int PegScoreRed = 100;
    public int PegScorePurple = 500;
    public int PegScorePurpleFever = 10000;

    /// <summary>Factor for the value of pegs that a bonus shot of the finale touches.</summary>
    public float pegScoreFeverBallMultiplier = 0.1f;

    /// <summary>False for the boss's.</summary>
    public bool isPlayerScoreManager = true;

    /// <summary>The multiplier from the n-th orange peg on; 0 leaves it as it was.</summary>
    public List<int> multiplierThresholds = [];

    /// <summary>Scores of one ball that each earn a free ball, in rising order.</summary>
    public List<int> freeBallThresholds = [];

    public int starThreshold1 = DefaultStarThreshold1;
    public int starThreshold2 = DefaultStarThreshold2;
    public int starThreshold3 = DefaultStarThreshold3;

    /// <summary>The most that minigames can add on one level.</summary>
    public int maxMinigamePoints = 10000;

    /// <summary>No floating texts.</summary>
    public bool suppressGameText;

    /// <summary>From the peg to its floating score.</summary>
    public Vector3 scoreTextOffset = new(0f, 0f, -0.1f);

    // State

    private int _multiplier = 1;
    private int _multiplierIndex;
    private int _freeBallIndex;
    private int _accumulatedPegCount;
    private int _score;
    private int _totalStylePoints;
    private string? _detailedScoreInfoPrefix;

    /// <summary>Entry n is the score for star n; the last is there twice, for the star meter.</summary>
    public int[] starThresholds { get; private set; } = [];

    /// <summary>The sum of the values of the pegs that the current ball touched.</summary>
    public int scorePerPeg { get; private set; }

    public int accumulatedBallScore { get; private set; }

    public int scoredPegCount { get; private set; }

    public int ballScore { get; private set; }

    public int ballStylePoints { get; private set; }

    public int feverPoints { get; private set; }

    public int minigamePoints { get; private set; }

    /// <summary>The level's total.</summary>
    public int runningTotalScore { get; private set; }

    public int score
    {
        get => _score;
        set => _score = runningTotalScore = value;
    }

    public event Action? OnMultiplierChanged;

    public event Action? OnMinigamePointsChanged;

    public override SerializableManagerType serializableType =>
        isPlayerScoreManager ? SerializableManagerType.PlayerScoreManager : SerializableManagerType.BossScoreManager;

    private static ScoreUIController Display => Managers.objectRegistry.scoreUI;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        InitStarThresholds();
        if (GameDataTunables.IsGameDataTunablesEnabled())
        {
            GameDataTunables.GetLevelScoreThreshold(Managers.boardManager.levelDescriptiveName, out int? firstStar);
            if (firstStar is { } threshold) starThresholds[1] = threshold;
        }
        _levelStarThresholds = [.. starThresholds];
        _levelFreeBallThresholds = [.. freeBallThresholds];
        SharedManagers.abTestManager.RegisterTestable(this);
    }

    public override void OnEnable()
    {
        Managers.pegManager.OnPegTouched += OnPegTouched;
        Managers.pegManager.OnPegRemoved += OnPegRemoved;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Display.UpdateUI(true);
        _detailedScoreInfoPrefix = !Preferences.GetPreference("Detailed score info logs") ? null
            : !Managers.bossBattleManager.isBossBattleActive ? "SCORE INFO: "
            : isPlayerScoreManager ? "SCORE INFO(Player): " : "SCORE INFO(Boss): ";
    }

    public override void OnDisable()
    {
        Managers.pegManager.OnPegTouched -= OnPegTouched;
        Managers.pegManager.OnPegRemoved -= OnPegRemoved;
        Managers.boardManager.OnStateChanged -= OnBoardStateChanged;
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    // Duels

    /// <summary>Adds a score manager for the boss, which counts by the same rules.</summary>
    public ScoreManager AddForBoss() => Node.Add<ScoreManager>(boss =>
    {
        boss.isPlayerScoreManager = false;
        boss.PegScoreDefault = PegScoreDefault;
        boss.PegScoreRed = PegScoreRed;
        boss.PegScorePurple = PegScorePurple;
        boss.multiplierThresholds = multiplierThresholds;
        boss.freeBallThresholds = [.. _levelFreeBallThresholds];
        boss.suppressGameText = suppressGameText;
        boss.scoreTextOffset = scoreTextOffset;
    });

    /// <summary>The orange pegs of both sides move one ladder.</summary>
    public void FollowLadder(ScoreManager other) => (_multiplier, _multiplierIndex) = (other._multiplier, other._multiplierIndex);

    // Points

    public void AddStylePoints(int points)
    {
        runningTotalScore += points;
        ballStylePoints += points;
        _totalStylePoints += points;
        Display.UpdateUI(false);
        LogPoints("STYLE", points, "totalStylePoints", _totalStylePoints);
    }

    public void AddFeverPoints(int points)
    {
        feverPoints += points;
        ballScore += points;
        _score += points;
        runningTotalScore += points;
        Display.UpdateUI(false);
        LogPoints("FEVER", points, "totalFeverPoints", feverPoints);
    }

    public void AddMinigamePoints(int points)
    {
        if (minigamePoints >= maxMinigamePoints) return;
        points = Math.Min(points, maxMinigamePoints - minigamePoints);
        minigamePoints += points;
        runningTotalScore += points;
        Display.UpdateUI(false);
        OnMinigamePointsChanged.Raise();
        LogPoints("MINIGAME", points, "totalMinigamePoints", minigamePoints);
    }

    /// <summary>Starts a new score for the ball. Free balls that the old one has earned can't be earned again.</summary>
    public void ResetBallScore()
    {
        accumulatedBallScore = 0;
        _accumulatedPegCount = 0;
        ballStylePoints = 0;
        scoredPegCount = 0;
        ballScore = 0;
        scorePerPeg = 0;
        _score = runningTotalScore;
    }

    public int GetMultiplier() => _multiplier;

    public int GetMultiplierIndex() => _multiplierIndex;

    public IReadOnlyList<int> GetMultiplierThresholds() => multiplierThresholds;

    /// <summary>Orange pegs since the multiplier's last step.</summary>
    public int GetPegCountSinceLastMultiplier()
    {
        if (_multiplierIndex < 1) return 0;
        for (int index = Math.Min(_multiplierIndex, multiplierThresholds.Count - 1); index >= 1; index--)
            if (multiplierThresholds[index] >= 1) return _multiplierIndex - index;
        return _multiplierIndex;
    }

    /// <summary>How many stars the total has earned, 0 to 3.</summary>
    public int GetStarsReached()
    {
        int stars = 0;
        while (stars < 3 && runningTotalScore >= starThresholds[stars + 1]) stars++;
        return stars;
    }

    // Handlers

    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        MoveUpTheLadder();
        int value = ValueOf(peg, toucher);
        scorePerPeg += value;
        _accumulatedPegCount++;
        // Pegs that crumbled while the ball was still in play gain from this peg, too.
        ballScore += value * scoredPegCount;
        int newBallScore = scorePerPeg * _accumulatedPegCount;
        int gain = newBallScore - accumulatedBallScore;
        runningTotalScore += gain;
        accumulatedBallScore = newBallScore;
        LogPeg(peg, value, gain);

        CheckForFreeBall();
        if (!suppressGameText) Display.ActivateScoreText(value, peg.Node.Position + scoreTextOffset, peg.type == Peg.Type.Purple);
        Display.UpdateUI(false);
    }

    private void OnPegRemoved(Peg peg)
    {
        // A key takes away bricks that never score.
        if (peg.isIndestructible) return;
        scoredPegCount++;
        ballScore += scorePerPeg;
        Display.UpdateUI(false);
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state == BoardManager.State.ReadyToShoot)
        {
            ResetBallScore();
            _freeBallIndex = 0;
        }
        Display.UpdateUI(false);
    }

    /// <summary>The step comes before the peg is valued: the peg that reaches it already scores more.</summary>
    private void MoveUpTheLadder()
    {
        if (Managers.curatedRandomnessManager.refillPegs) return;
        _multiplierIndex = Managers.pegManager.actualInitialRedPegsCount - Managers.pegManager.GetNumberOfRedPegsLeft();
        if (_multiplierIndex >= multiplierThresholds.Count || multiplierThresholds[_multiplierIndex] < 1) return;
        _multiplier = multiplierThresholds[_multiplierIndex];
        OnMultiplierChanged.Raise();
    }

    private int ValueOf(Peg peg, PhysShape? toucher)
    {
        if (Managers.feverManager.IsFeverModeActive())
        {
            int fever = peg.type == Peg.Type.Purple ? PegScorePurpleFever : PegScoreDefaultFever;
            return toucher?.GetUserData() is Ball { isFeverBall: true } ? (int)(fever * pegScoreFeverBallMultiplier) : fever;
        }
        return _multiplier * peg.type switch
        {
            Peg.Type.Purple => PegScorePurple,
            Peg.Type.Red => PegScoreRed,
            _ => PegScoreDefault,
        };
    }

    private void CheckForFreeBall()
    {
        if (Managers.feverManager.IsFeverModeActive() || _freeBallIndex < 0 || _freeBallIndex >= freeBallThresholds.Count) return;
        int threshold = freeBallThresholds[_freeBallIndex];
        if (accumulatedBallScore < threshold) return;
        Managers.boardManager.GrantFreeBall(true, null, BoardManager.ScoreBonus, threshold);
        if (++_freeBallIndex >= freeBallThresholds.Count) _freeBallIndex = -1;
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(runningTotalScore);
        writer.Write(_multiplier);
        writer.Write(_multiplierIndex);
        writer.Write(_freeBallIndex);
    }

    public override void Deserialize(BinaryReader reader)
    {
        runningTotalScore = reader.ReadInt32();
        _multiplier = reader.ReadInt32();
        _multiplierIndex = reader.ReadInt32();
        _freeBallIndex = reader.ReadInt32();
        (isPlayerScoreManager ? Managers.objectRegistry.playerScoreUI : Managers.objectRegistry.bossScoreUI)?.UpdateUI(false);
    }

    // Log

    private void LogPoints(string kind, int points, string totalName, int total)
    {
        if (_detailedScoreInfoPrefix is null) return;
        ZDebug.Log($"{_detailedScoreInfoPrefix}{kind} points {points}, {totalName} {total}, runningTotalScore {runningTotalScore}");
    }

    private void LogPeg(Peg peg, int value, int gain)
    {
        if (_detailedScoreInfoPrefix is null) return;
        string fever = Managers.feverManager.IsFeverModeActive() ? " Fever" : "";
        ZDebug.Log($"{_detailedScoreInfoPrefix}PEG points {gain}, accumulatedBallScore {accumulatedBallScore}, runningTotalScore {runningTotalScore}\n" +
            $"pegType {peg.type}{fever}, scorePerPeg {scorePerPeg}, pegScore {value}, multiplier {_multiplier}, accumulatedPegCount {_accumulatedPegCount}");
    }
}
