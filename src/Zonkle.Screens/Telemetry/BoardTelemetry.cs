/*
 * Gathers figures about one play of a board and sends them as events through MetricsManager.
 * OnCreate clears the gameplay fields and subscribes to the managers, and OnStart subscribes to
 * objects on the board. Most handlers only write a field of Round or Player; the start, the end,
 * refills, duels, Master dialogs and player choices also send events. LevelEnded and LevelGivenUp
 * meet in EndRound, which reports how the round finished. LevelEnded also keeps the result that
 * ChoiceMade needs afterwards.
 */
using System.Globalization;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Duels;
using Zonkle.Game.Scoring;
using Zonkle.Physics;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Telemetry;

/// <summary>Reports what happens on a board. It hears of every event first, so that whatever other listeners do then is reported later.</summary>
[ExecutionOrder(BoardOrder.Registry)]
public sealed class BoardTelemetry : Component
{
    // Ids of events
    private const string Goods = "2642";
    private const string LevelFlow = "2643";
    private const string Progress = "2644";
    private const string Duel = "2651";
    private const string Refill = "2653";

    /// <summary>
    /// Turns true at the first shot and is not set back, so one component reports one first aim.
    /// </summary>
    private bool _hasFired;
    /// <summary>
    /// Written when the level ends and read by ChoiceMade. Until then it is false, the same as
    /// after a loss.
    /// </summary>
    private bool _hasWon;

    private static PlayerTelemetry Player => MetricsManager.Player;

    private static RoundTelemetry Round => MetricsManager.Round;

    private static string LevelName => Managers.boardManager.levelDescriptiveName;

    public override void OnCreate()
    {
        // Comes before the subscriptions, so that it can't wipe what a handler has already
        // written.
        MetricsManager.ResetGameplayFields();
        BoardManager board = Managers.boardManager;
        board.OnBoardStart += LevelStarted;
        board.OnBallShot += BallShot;
        board.OnShotFinished += ShotFinished;
        board.OnBallBurned += static _ => Round.telemetry_bls++;
        board.OnFreeBall += FreeBallGranted;
        board.OnLevelEnded += LevelEnded;
        board.OnLevelGivenUp += LevelGivenUp;
        board.OnPlayerChoice += ChoiceMade;
        PegManager pegs = Managers.pegManager;
        // Keeps the seed as it stands when the pegs are coloured; a later colouring overwrites it.
        pegs.OnPegsColored += (_, _) => Round.telemetry_rs = Random.Seed;
        pegs.OnPegTouched += PegTouched;
        pegs.OnPegRemoved += PegRemoved;
        Managers.curatedRandomnessManager.OnRefill += PegsRefilled;
        Managers.minigameManager.OnMinigameStarted += static () => Send(LevelFlow, "FEVER", "mini_game");
    }

    public override void OnStart()
    {
        Managers.objectRegistry.objectivesUI.OnProgressShown += ProgressShown;
        // A board may have no wheel, and then nothing is subscribed. The same goes for the
        // fast-forward button below, which is also found while it is hidden.
        Managers.objectRegistry.wheel?.OnTouched += static () => Round.telemetry_swtc++;
        Host.Scenes.FindComponent<FastForwardButton>(includeInactive: true)?.OnPressed += static () => Round.telemetry_ffc++;
        Managers.objectRegistry.primaryShooter.OnShoot += ReportFirstAim;
        // Assigned, not added up: the field holds the points of the latest bucket a ball entered.
        Managers.objectRegistry.bonusBuckets.OnBallEntersBucket += static (_, points) => Round.telemetry_bbp = points;
        Managers.styleShotsManager.OnStyleShot += StyleShotScored;
        Managers.bossBattleManager.OnScoresCompared += DuelEnded;
        // The index counts from zero, so index 0 is sent as "dialog_1". The level name comes from
        // the field that LevelStarted fills.
        Managers.masterDialogManager.OnMasterSpeaks += static index => Send(Progress, "FUNNEL_PROGRESS", Player.telemetry_ldn, $"dialog_{index + 1}");
    }

    /// <summary>Reports count what the ball's way earned, not what lay loose on the board or belongs to a duel.</summary>
    private static void StyleShotScored(StyleShotsManager.StyleShot shot)
    {
        // The first pattern compares enum values, so it takes in every style shot declared with a
        // value up to LuckyBounce. Reordering or inserting members of StyleShot changes what is
        // counted here.
        if (shot is <= StyleShotsManager.StyleShot.LuckyBounce or StyleShotsManager.StyleShot.BlazeOfGlory or StyleShotsManager.StyleShot.MegaExtremeSlide
            or StyleShotsManager.StyleShot.DoubleGuide or StyleShotsManager.StyleShot.TriplePlay or StyleShotsManager.StyleShot.FreeBallFrenzy
            or StyleShotsManager.StyleShot.OffTheWall)
            Round.telemetry_ss++;
    }

    private void LevelStarted()
    {
        PersistedDataManager saved = PersistedDataManager.instance;
        // Levels are reported from 1, while the index starts at 0. LevelEnded relies on this when
        // it compares the highest level with 1.
        Player.telemetry_llp = SharedManagers.levelManager.currentLevelIndex + 1;
        Player.telemetry_ldn = LevelName;
        // Replaying an earlier level doesn't lower the highest one: with 7 stored, a play of level
        // 3 gives 3 above and leaves 7 here.
        Player.telemetry_mlp = Math.Max(Player.telemetry_mlp, Player.telemetry_llp);
        Player.telemetry_rid = saved.IncrementRoundIDAndSave();
        Round.telemetry_sbc = Managers.boardManager.ballCount;
        Round.telemetry_mu = Managers.masterPowersManager.currentMasterPowerID.ToString();
        // True while no star is saved for this level. It is read at the start, before this play
        // can earn any.
        Round.telemetry_faw = saved.GetLevelMaxStars(Host.Scenes.CurrentName) < 1;
        Send(LevelFlow, "LEVEL_START");
        Send(Progress, "FUNNEL_PROGRESS", LevelName, "start");
    }

    // Play

    private void ReportFirstAim()
    {
        if (_hasFired) return;
        // Set before the guide is checked. If the first shot's guide hits nothing, the coordinates
        // stay unset and later shots don't fill them in.
        _hasFired = true;
        if (Managers.objectRegistry.primaryShooter.guideHitObject is not { } hit) return;
        Round.telemetry_xyc = $"{Shorten(hit.Position.X)}_{Shorten(hit.Position.Y)}";
        ZDebug.Log($"telemetry call: first shot coordinates = {Round.telemetry_xyc}");

        static string Shorten(float number)
        {
            // Eight decimals with a point in every culture, then cut, not rounded, to ten
            // characters. For example, -1.5 becomes "-1.50000000", which has eleven, and is sent
            // as "-1.5000000".
            string text = number.ToString("F8", CultureInfo.InvariantCulture);
            return text.Length > 10 ? text[..10] : text;
        }
    }

    private static void BallShot()
    {
        // Automatic bonus shots are not the player's, so they change neither the shots fired nor
        // the balls left.
        if (Managers.boardManager.isFiringAutoBonusShots) return;
        Round.telemetry_sf++;
        Round.telemetry_rbc = Managers.boardManager.ballCount;
    }

    private static void ShotFinished(Ball ball, bool isInBucket, bool isCoinFlip)
    {
        // Coin flips during a boss battle are left out of the count.
        if (isCoinFlip && !Managers.bossBattleManager.isBossBattleActive) Round.telemetry_cf++;
    }

    private static void FreeBallGranted(string source)
    {
        // Free balls from any other source pass without being counted.
        switch (source)
        {
            case BoardManager.CoinFlipWon:
                Round.telemetry_cfw++;
                ZDebug.Log("telemetry call: player got a free ball from the coin flip");
                break;
            case BoardManager.ScoreBonus:
                Round.telemetry_fbp++;
                ZDebug.Log("telemetry call: player got a free ball from the point bonus");
                break;
            case BoardManager.BonusBin:
                Round.telemetry_fbb++;
                ZDebug.Log("telemetry call: player got a free ball from the bonus bin");
                break;
        }
    }

    private static void PegTouched(Peg peg, PhysShape? toucher)
    {
        // Green pegs count at each touch, purple ones only when they are removed.
        if (peg.type == Peg.Type.Green) Round.telemetry_gph++;
    }

    private static void PegRemoved(Peg peg)
    {
        if (peg.type != Peg.Type.Purple) return;
        Round.telemetry_pph++;
        ZDebug.Log("telemetry call: player hit a purple peg");
    }

    /// <summary>
    /// Stores the goal and what is still missing: a goal of 25 with 10 done gives 25 and 15.
    /// </summary>
    private static void ProgressShown(int goal, int progress) => (Round.telemetry_sob, Round.telemetry_rob) = (goal, goal - progress);

    private static void PegsRefilled(RefillCount added, float redPegsPerShot) => MetricsManager.SendQZDPCustomEvents(
        Refill, $"{added.FullArmor}", $"{added.RedPegs}", redPegsPerShot.ToString(CultureInfo.InvariantCulture), $"{added.Goop}", $"{added.OtherArmor}", "", false);

    // The end

    private void LevelEnded(bool isWon, string reason)
    {
        // Has to be kept here, because the player chooses what to do next only after the level has
        // ended.
        _hasWon = isWon;
        PersistedDataManager saved = PersistedDataManager.instance;
        Round.telemetry_scr = Managers.playerScoreManager.runningTotalScore;
        Player.telemetry_csc = saved.GetTotalStars();
        Player.telemetry_st = BoardManager.StarsOfThisPlay;
        Player.telemetry_lb = LifeManager.instance.GetLifeCount();
        Player.telemetry_cll = saved.GetLivesLostOnLevel(Host.Scenes.CurrentName);
        // A board within a series ends before its last peg is shown as counted.
        if (isWon) Round.telemetry_rob = 0;
        if (isWon) Send(LevelFlow, "FEVER", "complete");
        else Send(LevelFlow, "LEVEL_FAIL", "_lose_" + reason);
        // Runs after the fields above are filled, since its progress event is sent with the player
        // data.
        EndRound(isWon ? "win" : "lose", isWon);
        // Sent after a win or a loss, as long as the player has started no level beyond the first.
        if (Player.telemetry_mlp == 1) Send(Goods, "SOURCE", "SEED", withPlayerData: true);
    }

    private static void DuelEnded(int playerTotal, int bossTotal)
    {
        BossBattleManager duel = Managers.bossBattleManager;
        Round.telemetry_bbl = true;
        Round.telemetry_scr = playerTotal;
        Round.telemetry_bbsc = bossTotal;
        Round.telemetry_bbcf = duel.playerWonCoinToss ? "FIRST" : "SECOND";
        Round.telemetry_bbsri = duel.shotRefinementIterations;
        Round.telemetry_bbsrq = duel.shotRefinementQualityFraction;
        // The boss's total goes before the player's, the reverse of this method's parameters. The
        // fraction is written with a point whatever the device's culture.
        MetricsManager.SendQZDPCustomEvents(
            Duel, bossTotal.ToString(), playerTotal.ToString(), Round.telemetry_bbcf, duel.shotRefinementIterations.ToString(),
            duel.shotRefinementQualityFraction.ToString(CultureInfo.InvariantCulture), "", false);
    }

    /// <summary>
    /// A restart is reported as a loss and leaving as "quit". Neither is a win, so both also report
    /// a life spent.
    /// </summary>
    private static void LevelGivenUp(bool isRestart) => EndRound(isRestart ? "lose" : "quit", false);

    private static void EndRound(string end, bool isWon)
    {
        Send(Progress, "FUNNEL_PROGRESS", LevelName, end, withPlayerData: true);
        Round.telemetry_eor = end;
        // The only round end that costs no life in the reports is a win.
        if (!isWon) Send(Goods, "SINK", "", "life", "False");
        ZDebug.Log($"Sending end of round ({(isWon ? "win" : "lose")}) telemetry calls to the Metrics Manager");
    }

    private void ChoiceMade(PlayerChoice choice)
    {
        // Used only for choices made on the result screen; those from the pause menu report
        // "PAUSE" instead. Next after a win sends "LEVEL_WIN" and "next", while a choice not
        // listed sends "map" after a win and "quit" otherwise.
        string result = _hasWon ? "LEVEL_WIN" : "LEVEL_FAIL";
        (string stage, string detail) = choice switch
        {
            PlayerChoice.Pause => ("PAUSE", "pause"),
            PlayerChoice.AskToRestart => ("PAUSE", "confirm_restart"),
            PlayerChoice.AskToQuit => ("PAUSE", "confirm_quit_to_map"),
            PlayerChoice.Restart => ("PAUSE", "restart"),
            PlayerChoice.Quit => ("PAUSE", "quit"),
            PlayerChoice.Retry => (result, "retry"),
            PlayerChoice.Next => (result, "next"),
            _ => (result, _hasWon ? "map" : "quit"),
        };
        Send(LevelFlow, stage, detail);
    }

    /// <summary>
    /// An event has six text fields after its id, and this fills up to four, leaving the rest
    /// empty. Refills and duels need a fifth, so they call MetricsManager directly.
    /// </summary>
    private static void Send(string id, string first, string second = "", string third = "", string fourth = "", bool withPlayerData = false) =>
        MetricsManager.SendQZDPCustomEvents(id, first, second, third, fourth, "", "", withPlayerData);
}
