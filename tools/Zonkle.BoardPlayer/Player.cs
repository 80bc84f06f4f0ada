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
    private const float Frame = 1f / 60f;
    private const float LongestGame = 1200f;
    private const float AimRange = 160f;

    private readonly string dataFolder = Directory.CreateTempSubdirectory("zonkle-player-").FullName;

    /// <param name="sampledShots">How many aims the player thinks about before each shot: the best one is fired.</param>
    public PlayedGame Play(string level, int seed, int sampledShots)
    {
        Log.Output = TextWriter.Null;
        var host = new EngineHost(new HostSettings { DataFolder = dataFolder, Seed = seed });
        GameProgram.TeachContent(host);
        host.Content.Preparations.Add(RemoveDialogs);
        host.Scenes.LoadNow(level);

        BoardManager board = Managers.boardManager;
        Peg[] pegs = [];
        var hits = new HashSet<Peg>();
        int ballsAtFever = 0;
        int shots = 0;
        float seconds = 0f;
        Managers.feverManager.OnFeverModeChanged += _ => ballsAtFever = Math.Max(ballsAtFever, board.ballCount);
        Managers.pegManager.OnPegTouched += (peg, _) => hits.Add(peg);
        while (board.state != BoardManager.State.LevelFinished && seconds < LongestGame)
        {
            host.RunFrame(Frame);
            seconds += Frame;
            if (board.state != BoardManager.State.ReadyToShoot) continue;
            if (pegs.Length == 0) pegs = [.. Managers.pegManager.allPegsAndBricks];
            Shooter cannon = Managers.objectRegistry.primaryShooter;
            if (cannon.nextBall is null || Managers.feverManager.IsFeverModeActive()) continue;
            cannon.rotationPoint.LocalAngle = 0f;
            Managers.shotRefinementManager.ClearShotList();
            Managers.shotRefinementManager.RefineShot(sampledShots, AimRange, 1f, true);
            if (cannon.Shoot(true, true)) shots++;
        }
        bool isWon = Managers.objectivesManager.AreAllObjectivesSatisfied() && Managers.playerScoreManager.GetStarsReached() > 0;
        return new PlayedGame(isWon, ballsAtFever, shots, Managers.playerScoreManager.runningTotalScore, seconds, [.. pegs.Select(hits.Contains)]);
    }

    public void Dispose() => Directory.Delete(dataFolder, true);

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
