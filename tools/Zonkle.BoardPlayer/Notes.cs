using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Duels;
using Zonkle.Progress;

namespace Zonkle.BoardPlayer;

/// <summary>Taken while a game is played: what its shots did, and how it ended.</summary>
internal sealed class Notes
{
    private const float LongShot = 12f;
    private const int WeakShot = 2;
    private const float WindowTop = 10f;

    private readonly BoardManager _board = Managers.boardManager;
    private readonly BossBattleManager _duel = Managers.bossBattleManager;
    private readonly HashSet<string> _unhit = [];

    private int _longShots, _weakShots, _highShots;
    private float _secondsInShots, _longestShot;
    private int _lit;

    // The present shot
    private float _shotAt, _highest;
    private int _litInShot;

    // When the last target was hit
    private float _feverAt;
    private int _ballsAtFever, _scoreAtFever;

    public Notes()
    {
        Managers.feverManager.OnFeverModeChanged += _ => NoteFever();
        Managers.pegManager.OnPegTouched += (peg, _) => NotePeg(peg);
        _board.OnStateChanged += state =>
        {
            if (state == BoardManager.State.ShotComplete && _feverAt == 0f && !_duel.isBossControllingShooter) NoteEndOfShot();
        };
        // Before the last level of a series there is no finale: the next one follows at once.
        bool isFollowed = SharedManagers.levelManager.isNonFinalLevelInSeries();
        Managers.objectivesManager.OnAllObjectivesSatisfied += () =>
        {
            IsNextDue = isFollowed;
            _ballsAtFever = _board.ballCount;
        };
    }

    public float Seconds { get; private set; }

    public int Shots { get; private set; }

    /// <summary>The level is won, and the next one of its series begins.</summary>
    public bool IsNextDue { get; private set; }

    /// <summary>A frame has passed.</summary>
    public void Advance(float seconds)
    {
        Seconds += seconds;
        foreach (Ball ball in _board.GetBallList()) _highest = Math.Max(_highest, ball.Node.Position.Y);
    }

    /// <summary>The pegs that there are before the first shot.</summary>
    public void NoteTargets() => _unhit.UnionWith(Managers.pegManager.allPegsAndBricks.Where(static peg => !peg.isIndestructible).Select(NameOf));

    /// <summary>The next pegs belong to a new shot: some powers strike as it leaves.</summary>
    public void BeginShot() => _litInShot = 0;

    /// <summary>The shot has left the cannon.</summary>
    public void NoteShot()
    {
        Shots++;
        _shotAt = Seconds;
        _highest = 0f;
    }

    public PlayedGame Sum()
    {
        int shotsBeforeFever = Math.Max(1, _feverAt > 0f ? Shots - 1 : Shots);
        return new PlayedGame
        {
            Shots = shotsBeforeFever,
            Stars = CountStars(),
            Score = Managers.playerScoreManager.runningTotalScore,
            ScoreAtFever = _scoreAtFever,
            BoatPoints = Managers.playerScoreManager.feverPoints,
            BallsLeft = _ballsAtFever,
            ShotSeconds = _secondsInShots / shotsBeforeFever,
            LongShots = (float)_longShots / shotsBeforeFever,
            LongestShot = _longestShot,
            WeakShots = (float)_weakShots / shotsBeforeFever,
            HighShots = (float)_highShots / shotsBeforeFever,
            PegsPerShot = (float)_lit / Math.Max(1, Shots),
            FinaleSeconds = _feverAt > 0f ? Seconds - _feverAt : 0f,
            Unhit = [.. _unhit],
            TargetsLeft = CountTargetsLeft(),
            LeftOver = [.. Managers.pegManager.redPegsAndBricks.Where(static peg => !peg.IsTouched()).Select(NameOf)],
        };
    }

    /// <summary>How many things are left to do; a duel is one.</summary>
    public static int CountTargetsLeft() =>
        !Managers.bossBattleManager.isBossBattleActive && Managers.objectivesManager.GetPrimaryObjective() is { } objective
            ? objective.GetGoalValue() - objective.GetCurrentValue()
            : 1;

    private int CountStars()
    {
        int reached = Managers.playerScoreManager.GetStarsReached();
        if (IsNextDue) return 1;
        // Whoever wins a duel gets one star at least.
        if (_duel.isBossBattleActive) return _duel.hasPlayerWon ? Math.Max(1, reached) : 0;
        return Managers.objectivesManager.AreAllObjectivesSatisfied() ? reached : 0;
    }

    private void NoteFever()
    {
        _ballsAtFever = Math.Max(_ballsAtFever, _board.ballCount);
        if (_feverAt > 0f) return;
        _feverAt = Seconds;
        _scoreAtFever = Managers.playerScoreManager.runningTotalScore;
    }

    private void NotePeg(Peg peg)
    {
        _unhit.Remove(NameOf(peg));
        if (_feverAt > 0f) return;
        _lit++;
        _litInShot++;
    }

    private void NoteEndOfShot()
    {
        float duration = Seconds - _shotAt;
        _secondsInShots += duration;
        _longestShot = Math.Max(_longestShot, duration);
        if (duration > LongShot) _longShots++;
        if (_litInShot <= WeakShot) _weakShots++;
        if (_highest > WindowTop) _highShots++;
    }

    private static string NameOf(Peg peg) => $"{peg.Node.Parent?.Name}/{peg.Node.Name}";
}
