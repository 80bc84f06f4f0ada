using System.Text.Json.Nodes;
using Zonkle.Engine;
using Zonkle.Engine.Content;
using Zonkle.Engine.Logging;
using Zonkle.Game;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.BoardPlayer;

/// <summary>Plays a level without a window, from its first shot to its verdict.</summary>
public sealed class Player : IDisposable
{
    // The frames of a real game: a ball counts as stuck by its way in one frame.
    private const float Frame = 1f / 60f;
    private const float LongestGame = 1200f;
    private const float LongShot = 12f;

    private readonly string dataFolder = Directory.CreateTempSubdirectory("zonkle-player-").FullName;

    public PlayedGame Play(string level, int seed, Skill skill)
    {
        Log.Output = TextWriter.Null;
        var host = new EngineHost(new HostSettings { DataFolder = dataFolder, Seed = seed });
        GameProgram.TeachContent(host);
        host.Content.Preparations.Add(RemoveDialogs);
        host.Scenes.LoadNow(level);

        BoardManager board = Managers.boardManager;
        var aim = new Aim(skill, new Random(seed));
        var unhit = new HashSet<string>();
        int ballsAtFever = 0, shots = 0, longShots = 0, lit = 0;
        float seconds = 0f, shotAt = 0f, feverAt = 0f, inShots = 0f;
        Managers.feverManager.OnFeverModeChanged += _ =>
        {
            ballsAtFever = Math.Max(ballsAtFever, board.ballCount);
            if (feverAt == 0f) feverAt = seconds;
        };
        Managers.pegManager.OnPegTouched += (peg, _) =>
        {
            unhit.Remove(NameOf(peg));
            if (feverAt == 0f) lit++;
        };
        board.OnStateChanged += state =>
        {
            if (state != BoardManager.State.ShotComplete || feverAt > 0f) return;
            inShots += seconds - shotAt;
            if (seconds - shotAt > LongShot) longShots++;
        };
        while (board.state != BoardManager.State.LevelFinished && seconds < LongestGame)
        {
            host.RunFrame(Frame);
            seconds += Frame;
            if (board.state != BoardManager.State.ReadyToShoot) continue;
            if (shots == 0) unhit.UnionWith(Managers.pegManager.allPegsAndBricks.Where(peg => !peg.isIndestructible).Select(NameOf));
            Shooter cannon = Managers.objectRegistry.primaryShooter;
            if (cannon.nextBall is null || Managers.feverManager.IsFeverModeActive()) continue;
            aim.Turn(cannon);
            if (!cannon.Shoot(true, true)) continue;
            shots++;
            shotAt = seconds;
        }
        int stars = Managers.objectivesManager.AreAllObjectivesSatisfied() ? Managers.playerScoreManager.GetStarsReached() : 0;
        int shotsBeforeFever = Math.Max(1, feverAt > 0f ? shots - 1 : shots);
        return new PlayedGame(stars, ballsAtFever, Managers.playerScoreManager.runningTotalScore, inShots / shotsBeforeFever, (float)longShots / shotsBeforeFever,
            (float)lit / Math.Max(1, shots), feverAt > 0f ? seconds - feverAt : 0f, [.. unhit],
            [.. Managers.pegManager.redPegsAndBricks.Where(peg => !peg.IsTouched()).Select(NameOf)]);
    }

    public void Dispose() => Directory.Delete(dataFolder, true);

    private static string NameOf(Peg peg) => $"{peg.Node.Parent?.Name}/{peg.Node.Name}";

    /// <summary>Nobody is there to press their buttons.</summary>
    private static void RemoveDialogs(ContentFile file)
    {
        foreach (JsonNode? node in file.Json["objects"]!.AsArray())
        {
            if (node?["template"]?.ToString() != "board/managers") continue;
            JsonObject components = node["components"] as JsonObject ?? [];
            node["components"] = components;
            JsonObject board = components["BoardManager"] as JsonObject ?? [];
            components["BoardManager"] = board;
            foreach (string dialog in (string[])["introDialogPrefab", "replayIntroDialogPrefab", "objectiveBannerPrefab", "postLevelDialogPrefab"])
                board[dialog] = null;
        }
    }
}
