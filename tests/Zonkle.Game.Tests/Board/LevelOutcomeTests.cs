/*
 * Checks what is saved when a level ends, how tunables change a level before it is loaded and how
 * a series moves on to its next board. Most tests load a small level of eight pegs, three of them
 * orange, meet the objective by reporting the orange pegs as touched and then finish the board.
 * Scores, stars, locks and lives are read back from the saved data. Tunables and scene files are
 * written in the callback given to TestLevel, because they have to be on disk before the level
 * reads them.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Presentation;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Tests.Board;

/// <summary>What is left of a level when it is over, and what reaches it from outside before it begins.</summary>
public sealed class LevelOutcomeTests
{
    /// <summary>
    /// The third star costs 90000, so scores of 200 and more in these tests give two stars.
    /// </summary>
    private const string Level = """
        { "name": "level001", "balls": 10, "orange": 3, "stars": [100, 200, 90000],
          "layout": [ { "id": "row", "line": { "length": 6, "count": 8 } } ] }
        """;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    [Fact]
    public void A_win_is_saved_and_a_weaker_one_changes_nothing()
    {
        using var level = new TestLevel(Level);
        Assert.True(Saved.IsLevelLocked("level002"));
        // 250 points pass the thresholds of 100 and 200, which makes two stars, and the win
        // unlocks level002.
        Win(level, 250);
        Assert.Equal((250, 2, false), Known());

        // A bonus game adds its points when the victory is already saved.
        level.Load();
        // While the handler answers false the level cannot complete, yet the 300 points must be
        // saved already. Once it answers true, the 400 reached meanwhile replace them.
        bool isPlayed = false;
        Managers.boardManager.AllowLevelToComplete += () => isPlayed;
        TouchOrangePegs(level);
        Managers.playerScoreManager.score = 300;
        Managers.boardManager.OnLevelComplete(true, "");
        Assert.Equal((300, 2, false), Known());
        Managers.playerScoreManager.score = 400;
        isPlayed = true;
        level.Game.Run(0.1f);
        Assert.Equal((400, 2, false), Known());

        level.Load();
        // 150 points would be worth one star only. Neither the score nor the stars may drop below
        // what was saved before.
        Win(level, 150);
        level.Game.Run(1.5f);
        level.Game.Start();
        Assert.Equal((400, 2, false), Known());

        static (int, int, bool) Known() => (Saved.GetLevelMaxScore("level001"), Saved.GetLevelMaxStars("level001"), Saved.IsLevelLocked("level002"));
    }

    [Fact]
    public void A_win_without_the_objective_is_a_loss_which_is_free_on_a_completed_level()
    {
        using var level = new TestLevel(Level);
        // No orange peg was touched, so the claimed victory costs a life and saves no score.
        Managers.boardManager.FinishLevel(true, "");
        Assert.Equal(4, LifeManager.instance.GetLifeCount());
        Assert.Equal(0, Saved.GetLevelMaxScore("level001"));

        // A score of 1 only marks the level as started.
        foreach (int score in (int[])[1, 2])
        {
            // With a score of 1 the loss takes the lives from 4 to 3. With 2 the level counts as
            // completed, and the second loss leaves them at 3.
            Saved.RecordLevelData("level001", score, 1);
            level.Load();
            Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonBalls);
            Assert.Equal(3, LifeManager.instance.GetLifeCount());
        }
        // How much help the player gets depends on his losses before the first victory.
        Assert.Equal(1, Saved.GetLivesLostOnLevel("level001"));
    }

    /// <summary>
    /// Without an entry the level has its own 10 balls. An entry under shotCounts goes before the
    /// plain ballCount: 12 wins over 20 in the second row. The third row only switches the bucket
    /// off.
    /// </summary>
    [Theory]
    [InlineData("""  "level001-ballCount": 20  """, 20, true)]
    [InlineData("""  "level001-ballCount": 20, "gameData": { "abtests": { "populationThrottle": 0 }, "shotCounts": { "data": { "level001": 12 } } }  """, 12, true)]
    [InlineData("""  "gameData": { "abtests": { "populationThrottle": 0 }, "bucket": { "data": { "level001": { "enabled": false } } } }  """, 10, false)]
    public void Tunables_set_the_balls_and_the_bucket_of_a_level(string members, int balls, bool hasBucket)
    {
        // Rows without gameData get one here, so that each case runs with the same
        // populationThrottle.
        if (!members.Contains("gameData")) members += """, "gameData": { "abtests": { "populationThrottle": 0 } }""";
        using var level = new TestLevel(Level, game => WriteTunables(game, members));
        Assert.Equal(balls, Managers.boardManager.ballCount);
        Assert.Equal($"{balls}", Managers.objectRegistry.ballCounterText.Text);
        Assert.Equal(hasBucket, Managers.boardManager.isBucketEnabled);
        // One ball is in the barrel, and the tube has room for so many.
        var icons = Managers.objectRegistry.primaryShooter.balls;
        Assert.Equal(Math.Min(balls - 1, icons.Length), icons.Count(icon => icon.ActiveSelf));
    }

    [Fact]
    public void Tunables_set_the_width_of_the_bucket_and_the_price_of_the_first_star()
    {
        using var plain = new TestLevel(Level);
        // Read before the second level is created, because the registry is static and then holds
        // the bucket of the new level.
        float width = BucketWidth();
        using var level = new TestLevel(Level, game => WriteTunables(game, """
            "gameData": { "abtests": { "populationThrottle": 0 }, "bucket": { "data": { "level001": { "scale": 1.5 } } },
              "objectives": { "data": { "level001": { "scoreThreshold": 777 } } } }
            """));
        Assert.Equal(width * 1.5f, BucketWidth(), 0.001f);
        // Index 1 belongs to the first star.
        Assert.Equal(777, Managers.playerScoreManager.starThresholds[1]);

        static float BucketWidth() => Managers.objectRegistry.bucket!.bucket_sprite_back.Require<SpriteRenderer>().DrawnBounds.Size.X;
    }

    /// <summary>Whoever closes the game meanwhile goes on with the next board, unless he had won the series before.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_level_within_a_series_hops_to_the_next_one_just_once(bool wasWonBefore, int savedPlace)
    {
        using var level = new TestLevel(Level, game =>
        {
            // Three levels form one series. Only level002 needs a scene, as a copy of this level
            // under its own name; level003 is there as the last board, whose record tells whether
            // the series was won.
            string[] series = [.. Enumerable.Range(1, 3).Select(number => $$"""{ "sceneName": "level00{{number}}", "seriesID": "duel" }""")];
            game.Write("levels.json", $$"""{ "levels": [ {{string.Join(", ", series)}} ] }""");
            game.Write("scenes/level002.json", Level.Replace("level001", "level002"));
        });
        if (wasWonBefore) Saved.RecordLevelData("level003", 100, 1);
        // This threshold is out of reach, so no free ball adds its message to the collected texts.
        Managers.playerScoreManager.freeBallThresholds = [int.MaxValue];
        List<string> texts = [];
        TouchOrangePegs(level);
        // Touching the pegs again after the objective is met must not move the series on twice:
        // the saved place is 1, not 2. It is saved before the scene changes, so closing the game
        // now loses nothing.
        TouchOrangePegs(level);
        Assert.Equal(savedPlace, Saved.GetBossBattleCurrentSeriesIndex());
        // Texts may be visible only for a moment, so each frame is searched, for 600 frames or 10
        // s at most. A text is noted once, when it first appears.
        for (int i = 0; i < 600 && level.Game.Host.Scenes.CurrentName == "level001"; i++)
        {
            level.Game.Run(1f / 60f);
            foreach (GameTextController text in level.Game.Host.Scenes.FindComponents<GameTextController>())
                if (text.Node.ActiveInTree && text.Node.Require<TextRenderer>().Text is var shown && !texts.Contains(shown)) texts.Add(shown);
        }
        level.Game.Run(1f);
        Assert.Equal("level002", level.Game.Host.Scenes.CurrentName);
        // It goes on without an intro.
        Assert.NotEqual(BoardManager.State.IntroDialog, Managers.boardManager.state);
        LocalizationManager words = LocalizationManager.GetInstance();
        // Texts with digits, such as points, are left out. The two messages must remain, in this
        // order and with nothing else.
        Assert.Equal([words.GetLocalizedString("DoneID"), words.GetLocalizedString("LoadingNextLevelID")], texts.Where(text => !text.Any(char.IsDigit)));
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// The members are pasted into the JSON object as they are, so they must be valid without a
    /// comma at either end. The version in both files has to agree.
    /// </summary>
    private static void WriteTunables(TestGame game, string members)
    {
        File.WriteAllText(Path.Combine(game.DataFolder, "latestTunableDataVersion.txt"), "7");
        File.WriteAllText(Path.Combine(game.DataFolder, "latestTunableData.json"), $$"""{ "version": "7", "gameDataEnabled": true, {{members}} }""");
    }

    private static void Win(TestLevel level, int score)
    {
        // The order matters: the pegs meet the objective first, and the score is set afterwards so
        // that points from the touches do not alter it.
        TouchOrangePegs(level);
        Managers.playerScoreManager.score = score;
        Managers.boardManager.FinishLevel(true, "");
        Assert.Equal(BoardManager.State.LevelFinished, Managers.boardManager.state);
    }

    private static void TouchOrangePegs(TestLevel level)
    {
        // Orange pegs have the type Red in the code. The list is copied first because touching a
        // peg may change the collection being walked through.
        foreach (Peg peg in level.Pegs.Where(peg => peg.type == Peg.Type.Red).ToArray()) Managers.pegManager.PegTouched(peg, null);
    }
}
