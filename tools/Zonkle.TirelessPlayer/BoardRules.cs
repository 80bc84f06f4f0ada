/*
 * Watches one board through its events and through checks that a caller makes at set moments. Each
 * broken rule goes to QuietGame.Expect. State changes drive the bookkeeping: ShotInProgress takes
 * a snapshot, and ReadyToShoot compares the board with it. Watch keeps the shot's clock, so it
 * must run once a frame; CheckTurn and CheckRest belong to the player's turn, CheckEnd to the
 * finish. The managers are taken once, at construction, so an instance serves one board and can
 * only be built when that board exists.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Duels;
using Zonkle.Game.Elements;
using Zonkle.Game.Presentation;
using Zonkle.Live;
using Zonkle.Live.Challenges;
using Zonkle.Progress;
using Zonkle.Progress.Ui;

namespace Zonkle.TirelessPlayer;

/// <summary>What must always hold on a board: while a shot lasts, when the next one is ready, at rest, and at the end.</summary>
internal sealed class BoardRules
{
    /// <summary>
    /// Game time that the ready state must have lasted; before that, CheckRest returns without
    /// checking anything.
    /// </summary>
    public const float SecondsToRest = 3f;
    private const float LongestShot = 60f;
    /// <summary>
    /// Counted in game time since the last state change. Unlike the shot's clock, it isn't set back
    /// by a turn or by a time scale of zero, so it also catches a turn that leads nowhere.
    /// </summary>
    private const float LongestState = 300f;
    private const float LongestWaitForResult = 40f;

    /// <summary>Ruckel's cart, which is silent while it stands.</summary>
    private const string CartLoop = "mine-cart";

    /// <summary>Loops that may sound on between shots: they belong to what the cannon shows, or to Ruckel's cart.</summary>
    private static readonly string[] LoopsOfTurn = ["Play_Orvik_Super_Guide_Loop", "Play_Orvik_Slide_Guide_Loop", "Play_Gumbrel_Pre_Shot_Loop", "Play_Bat_Inhale_Loop", CartLoop];

    private readonly QuietGame _game;
    private readonly string _level;
    private readonly BoardManager _board = Managers.boardManager;
    private readonly PegManager _pegs = Managers.pegManager;
    private readonly BossBattleManager _duel = Managers.bossBattleManager;
    private readonly Vector3 _cameraPlace;
    private float _shotSeconds;
    private float _stateBegan;

    /// <summary>What the day's challenges should have counted.</summary>
    private int _orangeHit = OrangeCounted;

    private bool _isCounted;

    /// <summary>The turns of each puffer when the player fired.</summary>
    private Dictionary<TimeBomb, int> _turns = [];

    private int _setUps;
    private int _ends;
    private bool _isWon;
    private bool _isLeft;
    private string _reason = "";

    public BoardRules(QuietGame game)
    {
        _game = game;
        _level = game.Scene;
        // Camera reads _game, which must be set first. CheckRest measures against this place, so
        // the camera must already stand where it belongs between shots.
        _cameraPlace = Camera.Node.LocalPosition;
        _board.OnStateChanged += state =>
        {
            game.Note($"{state}");
            _stateBegan = game.Seconds;
            if (state == BoardManager.State.ShotInProgress) BeginShot();
            if (state == BoardManager.State.ShotComplete) Expect(_board.GetActiveBallCount() == 0, "a shot or finale lasts until its balls are gone");
            if (state == BoardManager.State.ReadyToShoot) CheckLastShot();
        };
        _board.OnShotSetup += () => _setUps++;
        // The type counts as it is at the moment of the touch. If the progress was 12 at
        // construction and three red pegs are touched, CheckChallenge expects 15.
        _pegs.OnPegTouched += (peg, _) =>
        {
            if (peg.type == Peg.Type.Red) _orangeHit++;
        };
        _board.OnPlayerChoice += choice => _isLeft |= choice is PlayerChoice.Quit or PlayerChoice.Restart;
        _board.OnLevelEnded += (isWon, reason) =>
        {
            (_isWon, _reason) = (isWon, reason);
            _ends++;
            game.Note($"ends, {(isWon ? "won" : "lost")} {reason}");
        };
    }

    /// <summary>The level isn't decided, nor left, and it goes on.</summary>
    public bool IsPlaying => IsThere && !_board.IsLevelFinished() && IsInTime;

    private float StateSeconds => _game.Seconds - _stateBegan;

    private bool IsInTime => _shotSeconds < LongestShot && StateSeconds < LongestState;

    /// <summary>
    /// The scene's name alone wouldn't tell when the same level is loaded again with another
    /// manager, so the reference is compared too.
    /// </summary>
    private bool IsThere => _game.Scene == _level && Managers.boardManager == _board;

    private bool HasResult => _game.Find<DialogFrame>() is not null;

    private bool IsQuiet => !_game.Loops.Sounding.Except([CartLoop]).Any();

    private Camera Camera => _game.Host.Service<Painter>().MainCamera!;

    private static int OrangeCounted => ChallengeManager.GetProgressForChallenge(new(ChallengeManager.ChallengeType.HitOrangePegs, 1));

    private static Shooter Cannon => Managers.objectRegistry.primaryShooter;

    /// <summary>Called in every frame.</summary>
    public void Watch()
    {
        // Rest comes before the frame is added, so during a turn the shot's clock stands at 1/60
        // second instead of growing.
        if (_board.canShoot || _game.Host.Clock.TimeScale == 0f) Rest();
        _shotSeconds += 1f / 60f;
        // The details below are put together before Expect looks at its condition, so returning
        // here spares the ordinary frames that work.
        if (IsInTime) return;
        Expect(_shotSeconds < LongestShot, "a shot or finale takes less than a minute",
            $"{_board.state}, held by {_board.shotCompleteLock}, finale {Managers.feverManager.state}, balls at {string.Join(" ", _board.GetBallList().Select(static ball => ball.Node.Position))}");
        Expect(StateSeconds < LongestState, "there is always a way on",
            $"{_board.state}, time {_game.Host.Clock.TimeScale}, lightning {SharedManagers.boostManager.IsLightningStrikeActive()}");
    }

    /// <summary>The player's turn, or somebody waits for his answer.</summary>
    public void Rest() => _shotSeconds = 0f;

    private void BeginShot()
    {
        // Only a shot that was set up takes a new snapshot. If ShotInProgress comes again without
        // a setup, the old numbers stay, and CheckLastShot counts the turns lost since they were
        // taken.
        if (_setUps > 0) _turns = Managers.timeBombManager.timeBombs.ToDictionary(static puffer => puffer, static puffer => puffer.currentTurnsRemaining);
        _setUps = 0;
    }

    /// <summary>
    /// Looks at the last shot before powers begin the next one: Vondra's cannons clear the pegs where they stand.
    /// </summary>
    private void CheckLastShot()
    {
        Expect(Managers.curatedRandomnessManager.keepsTouchedPegs || _pegs.allPegsAndBricks.All(static peg => !peg.IsTouched() || peg.isIndestructible),
            "no lit peg is left of the last shot");
        // A puffer with 5 turns at the snapshot may have 4 now; 3 would make a difference of 2 and
        // a find. One that is missing from the snapshot counts as 0 there, so it passes while it
        // has turns left.
        Expect(Managers.timeBombManager.timeBombs.All(puffer => _turns.GetValueOrDefault(puffer) - puffer.currentTurnsRemaining <= 1), "a shot costs a puffer one turn");
        // The first victory on a board may bring the first challenges.
        _isCounted = SharedManagers.challengeManager.AreChallengesAvailable();
        CheckChallenge();
    }

    /// <summary>Checks what must hold as soon as the player may fire.</summary>
    public void CheckTurn()
    {
        Expect(_setUps <= 1, "a shot is set up once");
        Expect(!Managers.feverManager.IsFeverModeActive(), "the finale ends the level");
        Expect(Managers.objectRegistry.activeShooter == Cannon, "a turn begins at the main cannon");
        Expect(Cannon.nextBall.Alive() is not null || Cannon.load is not null, "the cannon is loaded");
        int balls = _game.Host.Scenes.FindComponents<Ball>().Count;
        Expect(balls <= 1 || Cannon.load is not null, "no ball is left of the last shot", $"{balls - 1}");
        // One ball is already in the cannon, hence the minus 1, and the number of icons is the
        // upper limit: with 10 icons, a count of 4 shows 3, and a count of 15 shows 10.
        Expect(_duel.isBossBattleActive || Cannon.balls.Count(static icon => icon.ActiveSelf) == Math.Min(_board.ballCount - 1, Cannon.balls.Length),
            "the tube shows the balls that are left", $"{_board.ballCount}");

        if (Managers.curatedRandomnessManager.refillPegs) return;
        Peg[] pegs = [.. _pegs.allPegsAndBricks];
        int orange = pegs.Count(static peg => peg.type == Peg.Type.Red && !peg.IsTouched());
        int purple = pegs.Count(static peg => peg.type == Peg.Type.Purple);
        // A boost may have added some.
        Expect(purple >= _pegs.purplePegsCount || CountPlacesForPurple() < 5, "there are as many purple pegs as the level wants", $"{purple}");
        Expect(_duel.isBossBattleActive || orange == _pegs.GetNumberOfRedPegsLeft(), "the orange pegs on the board are those to go", $"{orange}, not {_pegs.GetNumberOfRedPegsLeft()}");
    }

    /// <summary>
    /// Pegs that could still turn purple. When there are fewer than five, CheckTurn accepts too few
    /// purple pegs.
    /// </summary>
    private int CountPlacesForPurple() =>
        _pegs.defaultPegsAndBricks.Count(peg => peg.type == Peg.Type.Default && _pegs.CanPegBeColored(peg, Peg.Type.Purple));

    /// <summary>Checks what must hold a few seconds later, if nothing came between.</summary>
    public void CheckRest()
    {
        if (_board.state != BoardManager.State.ReadyToShoot || StateSeconds < SecondsToRest || _game.Find<DialogFrame>() is not null) return;
        // Whoever presses on after an offer may already have lit the next ball.
        if (Cannon.nextBall.Alive()?.Get<Ball>() is { ringOfFireEnabled: true }) return;
        Expect(!_board.shotCompleteLock.IsLocked(), "nothing holds the last shot open", $"{_board.shotCompleteLock}");
        Expect(_game.Host.Clock.TimeScale == 1f && Managers.physLibManager.timeStepModifier == 1f, "time runs at its usual speed",
            $"{_game.Host.Clock.TimeScale} {Managers.physLibManager.timeStepModifier}");
        Expect(MathF.Abs(Camera.Size - CameraFXManager.CurrentCameraOrthographicSize) < 0.01f && Vector3.Distance(Camera.Node.LocalPosition, _cameraPlace) < 0.01f,
            "the camera is back", $"{Camera.Size} {Camera.Node.LocalPosition}");
        Expect(MathF.Abs(Camera.Saturation - 1f) < 0.02f, "the colours are back", $"{Camera.Saturation}");
        // The first level dims the board every four seconds, to show the orange pegs.
        Expect(Managers.objectivesManager.loopHighlight
            || !_game.Host.Scenes.FindComponents<SpriteRenderer>().Exists(static sprite => sprite.Node.Template == Managers.cameraFXManager.levelShadeTemplate && sprite.Alpha > 0.01f),
            "no shade lies over the board");
        Expect(!_game.Loops.Sounding.Except(LoopsOfTurn).Any(), "no loop of the last shot sounds on", string.Join(" ", _game.Loops.Sounding));
    }

    /// <summary>The level is decided, or the player has left.</summary>
    public void CheckEnd()
    {
        // When time has run out, Watch notes the stalled shot or state itself, and a level broken
        // off there has no result to judge.
        if (_isLeft || !IsInTime) return;
        bool isAchieved = Managers.objectivesManager.AreAllObjectivesSatisfied();
        if (IsThere && !_duel.isBossBattleActive)
            Expect(_isWon == (isAchieved && BoardManager.StarsOfThisPlay > 0), "a level is won by its objectives", $"won {_isWon}, achieved {isAchieved}, stars {BoardManager.StarsOfThisPlay}, {_reason}");
        if (IsThere && _duel.isBossBattleActive && !_duel.isScriptedLoss) Expect(_isWon == _duel.hasPlayerWon, "a duel is won by its scores", _reason);
        // Runs 30 frames at a time, for at most 80 rounds. It stops early once a dialog stands and
        // nothing but the cart sounds, or once this board is gone, in which case the next two
        // checks pass.
        for (float seconds = 0f; IsThere && !(HasResult && IsQuiet) && seconds < LongestWaitForResult; seconds += 0.5f) _game.Run(0.5f);
        Expect(!IsThere || HasResult, "a result comes soon", $"{_board.state}");
        Expect(!IsThere || IsQuiet, "the result is quiet", string.Join(" ", _game.Loops.Sounding));
        // Checked after the wait, so a second end during those frames is noticed too. No end at
        // all also fails.
        Expect(_ends == 1, "a level ends once", $"{_ends}");
        CheckChallenge();
    }

    private void CheckChallenge()
    {
        if (_isCounted) Expect(OrangeCounted == _orangeHit, "the day's challenges count the orange pegs that were hit", $"{OrangeCounted}, not {_orangeHit}");
    }

    /// <summary>
    /// Notes a broken rule and returns, so the checks after it still run. QuietGame knows a find by
    /// its rule text, so other details for the same rule don't make a second one.
    /// </summary>
    private void Expect(bool holds, string what, string details = "") => _game.Expect(holds, what, details);
}
