using System.Text.Json.Nodes;
using Zonkle.Engine;
using Zonkle.Engine.Content;
using Zonkle.Engine.Logging;
using Zonkle.Game;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Duels;
using Zonkle.Game.Masters;
using Zonkle.Progress;
using Zonkle.Screens;
using Zonkle.Screens.Boosts;
using Zonkle.Screens.LevelStart;

namespace Zonkle.BoardPlayer;

/// <summary>Plays a level without a window, from its first shot to its verdict.</summary>
public sealed class Player : IDisposable
{
    // The frames of a real game: a ball counts as stuck by its way in one frame.
    private const float Frame = 1f / 60f;
    private const float LongestGame = 1200f;
    private const float LongShot = 12f;
    private const int WeakShot = 2;
    private const float WindowTop = 10f;

    private readonly string _dataFolder = Directory.CreateTempSubdirectory("zonkle-player-").FullName;

    private int _games;

    public PlayedGame Play(string level, int seed, Skill skill, MasterPowersManager.MasterPowerID? master)
    {
        Log.Output = TextWriter.Null;
        // Always the first attempt of a new player: gifts come once.
        string data = Path.Combine(_dataFolder, $"{_games++}");
        var host = new EngineHost(new HostSettings { DataFolder = data, Seed = seed });
        host.Clock.FollowSeed(seed);
        GameProgram.TeachContent(host);
        host.Content.Preparations.Add(RemoveDialogs);
        host.Scenes.LoadNow(level);
        // The lessons about boosts would wait for somebody to press a button.
        host.DestroyNow(host.Scenes.FindComponent<BoostButtonLayout>()!.Node);
        if (master is { } chosen) Managers.masterPowersManager.SetCurrentMaster(chosen, false);

        BoardManager board = Managers.boardManager;
        if (master is null && board.stageRemixParams.isStageRemixLevel) PullLever(host);
        BossBattleManager duel = Managers.bossBattleManager;
        var aim = new Aim(skill, new Random(seed));
        var unhit = new HashSet<string>();
        int ballsAtFever = 0, scoreAtFever = 0, shots = 0, longShots = 0, weakShots = 0, highShots = 0, lit = 0, litInShot = 0;
        float seconds = 0f, shotAt = 0f, feverAt = 0f, inShots = 0f, longest = 0f, highest = 0f;
        Managers.feverManager.OnFeverModeChanged += _ =>
        {
            ballsAtFever = Math.Max(ballsAtFever, board.ballCount);
            if (feverAt > 0f) return;
            feverAt = seconds;
            scoreAtFever = Managers.playerScoreManager.runningTotalScore;
        };
        Managers.pegManager.OnPegTouched += (peg, _) =>
        {
            unhit.Remove(NameOf(peg));
            if (feverAt > 0f) return;
            lit++;
            litInShot++;
        };
        board.OnStateChanged += state =>
        {
            if (state != BoardManager.State.ShotComplete || feverAt > 0f || duel.isBossControllingShooter) return;
            float duration = seconds - shotAt;
            inShots += duration;
            longest = Math.Max(longest, duration);
            if (duration > LongShot) longShots++;
            if (litInShot <= WeakShot) weakShots++;
            if (highest > WindowTop) highShots++;
        };
        // Before the last level of a series there is no finale: the next one follows at once.
        bool isFollowed = SharedManagers.levelManager.isNonFinalLevelInSeries(), isNextDue = false;
        Managers.objectivesManager.OnAllObjectivesSatisfied += () =>
        {
            isNextDue = isFollowed;
            ballsAtFever = board.ballCount;
        };
        while (board.state != BoardManager.State.LevelFinished && !isNextDue && seconds < LongestGame)
        {
            host.RunFrame(Frame);
            seconds += Frame;
            Hands.Move(Frame);
            foreach (Ball ball in board.GetBallList()) highest = Math.Max(highest, ball.Node.Position.Y);
            if (board.state == BoardManager.State.ReadyToShootFromSecondaryCannon)
            {
                // A cannon that caught the ball: it costs nothing, and belongs to the same shot.
                aim.Turn(Managers.objectRegistry.activeShooter);
                Managers.objectRegistry.activeShooter.Shoot(true, true);
                continue;
            }
            if (board.state != BoardManager.State.ReadyToShoot) continue;
            if (shots == 0) unhit.UnionWith(Managers.pegManager.allPegsAndBricks.Where(peg => !peg.isIndestructible).Select(NameOf));
            Shooter cannon = Managers.objectRegistry.primaryShooter;
            if (cannon.nextBall is null || Managers.feverManager.IsFeverModeActive() || duel.isBossControllingShooter) continue;
            if (shots == 0) UseGifts(level);
            aim.Turn(cannon);
            // The guide follows the aim, and some powers follow the guide.
            host.RunFrame(Frame);
            seconds += Frame;
            // Some powers strike as the shot leaves.
            litInShot = 0;
            if (!cannon.Shoot(true, true)) continue;
            shots++;
            shotAt = seconds;
            highest = 0f;
        }
        // Whoever wins a duel gets one star at least.
        int stars = isNextDue ? 1 : duel.isBossBattleActive ? duel.hasPlayerWon ? Math.Max(1, Managers.playerScoreManager.GetStarsReached()) : 0
            : Managers.objectivesManager.AreAllObjectivesSatisfied() ? Managers.playerScoreManager.GetStarsReached() : 0;
        int shotsBeforeFever = Math.Max(1, feverAt > 0f ? shots - 1 : shots);
        return new PlayedGame
        {
            Shots = shotsBeforeFever,
            Stars = stars,
            Score = Managers.playerScoreManager.runningTotalScore,
            ScoreAtFever = scoreAtFever,
            BoatPoints = Managers.playerScoreManager.feverPoints,
            BallsLeft = ballsAtFever,
            ShotSeconds = inShots / shotsBeforeFever,
            LongShots = (float)longShots / shotsBeforeFever,
            LongestShot = longest,
            WeakShots = (float)weakShots / shotsBeforeFever,
            HighShots = (float)highShots / shotsBeforeFever,
            PegsPerShot = (float)lit / Math.Max(1, shots),
            FinaleSeconds = feverAt > 0f ? seconds - feverAt : 0f,
            Unhit = [.. unhit],
            LeftOver = [.. Managers.pegManager.redPegsAndBricks.Where(peg => !peg.IsTouched()).Select(NameOf)],
        };
    }

    public void Dispose() => Directory.Delete(_dataFolder, true);

    /// <summary>Lets the slot machine pick the Master.</summary>
    private static void PullLever(EngineHost host)
    {
        StageRemixSpinDialog? machine;
        while ((machine = host.Scenes.FindComponent<StageRemixSpinDialog>()) is null) host.RunFrame(Frame);
        machine.OnSpinButtonRelease();
    }

    /// <summary>One of each boost that is new here, as the lessons have it. The lightning, which waits for a tap, stays away.</summary>
    private static void UseGifts(string level)
    {
        BoostManager boosts = SharedManagers.boostManager;
        foreach (Boost.BoostType type in Enum.GetValues<Boost.BoostType>())
            if (type != Boost.BoostType.RockIt && boosts.GetBoost(type)?.unlockedAtLevel == level) boosts.ActivateBoost(type);
    }

    private static string NameOf(Peg peg) => $"{peg.Node.Parent?.Name}/{peg.Node.Name}";

    /// <summary>Removes the dialogs, whose buttons nobody would press.</summary>
    private static void RemoveDialogs(ContentFile file)
    {
        foreach (JsonNode? node in file.Json["objects"]!.AsArray())
        {
            if (node?["template"]?.ToString() != "board/managers") continue;
            JsonObject components = node["components"] as JsonObject ?? [];
            node["components"] = components;
            JsonObject board = components["BoardManager"] as JsonObject ?? [];
            components["BoardManager"] = board;
            foreach (string dialog in (string[])["introDialogPrefab", "replayIntroDialogPrefab", "objectiveBannerPrefab", "postLevelDialogPrefab", "bossBattleResultDialogPrefab"])
                board[dialog] = null;
            components.Remove("MasterDialogManager");
            components["PointOfLossPurchaseManager"] = new JsonObject { ["pointOfLossDialogTemplate"] = null, ["pointOfLossBundleDialogTemplate"] = null };
        }
    }
}
