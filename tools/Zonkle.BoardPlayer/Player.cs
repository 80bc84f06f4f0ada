using System.Text.Json.Nodes;
using Zonkle.Engine;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Game;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens;
using Zonkle.Screens.Boosts;
using Zonkle.Screens.LevelStart;

namespace Zonkle.BoardPlayer;

/// <summary>Plays a level without a window, from its first shot to its verdict.</summary>
public sealed class Player : IDisposable
{
    // As long as a frame of the real game, since a ball counts as stuck by how far it moves in one frame.
    private const float Frame = 1f / 60f;
    private const float LongestGame = 1200f;

    private readonly string _dataFolder = Directory.CreateTempSubdirectory("zonkle-player-").FullName;

    private int _games;

    /// <param name="losses">Hearts that the player has lost on this board before: the game helps whoever keeps losing.</param>
    public PlayedGame Play(string level, int seed, Skill skill, MasterPowersManager.MasterPowerID? master, int losses)
    {
        EngineHost host = Open(level, seed, master, losses);
        BoardManager board = Managers.boardManager;
        var aim = new Aim(skill, new Random(seed));
        var notes = new Notes();
        while (board.state != BoardManager.State.LevelFinished && !notes.IsNextDue && notes.Seconds < LongestGame)
        {
            RunFrame();
            Hands.Move(Frame);
            if (Hands.FindLoadedCannon() is not { } cannon) continue;
            if (cannon != Managers.objectRegistry.primaryShooter)
            {
                // A cannon on the board has caught the ball. Firing it on costs no other ball and belongs to the same shot.
                aim.Turn(cannon);
                cannon.Shoot(true, true);
                continue;
            }
            if (notes.Shots == 0)
            {
                notes.NoteTargets();
                // Gifts come once: they went with the first attempt.
                if (losses == 0) UseGifts(level);
            }
            aim.Turn(cannon);
            // The guide follows the aim, and some powers follow the guide.
            RunFrame();
            notes.BeginShot();
            // Only a shot that isn't immediate gets the game's help with the aim.
            bool isHelped = cannon.shotRefinementIterationsTotal > 0;
            if (cannon.Shoot(true, !isHelped)) notes.NoteShot();
        }
        return notes.Sum();

        void RunFrame()
        {
            host.RunFrame(Frame);
            notes.Advance(Frame);
        }
    }

    public void Dispose() => Directory.Delete(_dataFolder, true);

    /// <summary>Opens a level in a game of its own, for a new player who has at most lost it before.</summary>
    private EngineHost Open(string level, int seed, MasterPowersManager.MasterPowerID? master, int losses)
    {
        string data = Directory.CreateDirectory(Path.Combine(_dataFolder, $"{_games++}")).FullName;
        // By a player's id, one in 256 waits for test data at each level. An id by chance would make another game of the same seed.
        File.WriteAllText(Path.Combine(data, "device.id"), $"player-{seed}");
        var host = new EngineHost(new HostSettings { DataFolder = data, Seed = seed });
        host.Clock.FollowSeed(seed);
        // Its figures would be wrong without anybody noticing.
        if (!host.Service<SpriteLibrary>().HasArt) throw new InvalidOperationException("No art was packed: the tub would be a third as wide as in the game.");
        GameProgram.TeachContent(host);
        host.Content.Preparations.Add(RemoveDialogs);
        for (int i = 0; i < losses; i++) PersistedDataManager.instance.RecordLostLife(level);
        host.Scenes.LoadNow(level);
        // The lessons about boosts would wait for somebody to press a button.
        host.DestroyNow(host.Scenes.FindComponent<BoostButtonLayout>()!.Node);
        if (master is { } chosen)
        {
            Managers.masterPowersManager.SetCurrentMaster(chosen, false);
            // The slot machine would wait for somebody to pull its lever.
            Managers.boardManager.stageRemixParams.isStageRemixLevel = false;
        }
        else if (Managers.boardManager.stageRemixParams.isStageRemixLevel) PullLever(host);
        return host;
    }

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
