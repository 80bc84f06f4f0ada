/*
 * Runs finales that contain a minigame and checks that they end in time, with the right points and
 * enough time to play. A shot starts the level's end, after which the tests advance the game in
 * steps of 0.1 seconds and ask minigameManager whether the level may complete. Scenes with a
 * built-in minigame are played by tapping all the items found in each step; a small level checks
 * when a bonus peg brings one.
 */
using Zonkle.Engine.Input;
using Zonkle.Game.Board;
using Zonkle.Game.Scoring.Minigames;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Scoring;

public sealed class MinigameTests
{
    /// <summary>
    /// One organ button is worth 1000 points, so ten that count reach the limit, and further taps
    /// must add nothing.
    /// </summary>
    private const int MostPoints = 10000;
    private const float LongestFinale = 60f;

    [Theory]
    [InlineData("organ", true)]
    [InlineData("cranwicks", true)]
    [InlineData("organ", false)]
    [InlineData("cranwicks", false)]
    public void A_finale_with_a_minigame_comes_to_its_end(string scene, bool isPlayed)
    {
        using var game = new TestGame();
        game.Load(scene);
        game.RunUntilReady();
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        int hits = 0;
        float secondsAfter = 0f;
        // Checks the limit in each round, so a finale that hangs fails with a message instead of
        // running on.
        for (float seconds = 0f; !Managers.boardManager.IsLevelFinished(); seconds += 0.1f)
        {
            Assert.True(seconds < LongestFinale, "The level doesn't end.");
            game.Run(0.1f);
            // Measures the time from the end of the minigame to the end of the level.
            if (Managers.minigameManager.CanLevelComplete()) secondsAfter += 0.1f;
            if (!isPlayed || Managers.minigameManager.CanLevelComplete()) continue;
            // Enough berries for the most points, however rarely chance sends them.
            if (game.Host.Scenes.FindComponent<CranwickGameManager>() is { } berries) berries.averageTimeToCranwickSpawnMax = berries.averageTimeToCranwickSpawnMin;
            // Collects the items of both kinds of minigame; the kind that is not in the scene adds
            // none.
            List<TouchItem> items = [.. game.Host.Scenes.FindComponents<BubbleOrgan>().SelectMany(static organ => organ.buttons)];
            items.AddRange(game.Host.Scenes.FindComponents<Cranwick>().Select(static cranwick => cranwick.uiItem));
            foreach (TouchItem item in items)
            {
                // Counts taps, not points, so the number goes on rising after the limit is
                // reached.
                hits++;
                game.Touch(item.Node.Position, isDown: true);
                game.Touch(item.Node.Position, isDown: false);
            }
            Assert.True(Managers.scoreManager.minigamePoints <= MostPoints);
        }
        Assert.Equal(isPlayed, hits >= 10);
        // The player has time to read his points. The last berries still have to fall.
        Assert.InRange(secondsAfter, 2f, scene == "organ" ? 3f : 10f);
        Assert.Equal(isPlayed ? MostPoints : 0, Managers.scoreManager.minigamePoints);
        Assert.Equal(Managers.scoreManager.runningTotalScore, Managers.objectRegistry.feverScoreTally.displayTotalScore);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Points_that_come_after_the_count_are_shown_too()
    {
        using var game = new TestGame();
        game.Load("organ");
        game.RunUntilReady();
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        // Nobody has played until here, so the count is complete with 0 points and the press below
        // comes late.
        game.RunUntil(static () => Managers.objectRegistry.feverScoreTally._isMinigameTallyComplete);
        game.Press(game.Host.Scenes.FindComponent<BubbleOrgan>()!.buttons[0]);
        Assert.Equal(1000, Managers.scoreManager.minigamePoints);
        Assert.Equal(Managers.scoreManager.runningTotalScore, Managers.objectRegistry.feverScoreTally.displayTotalScore);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_stars_only_a_bonus_peg_brings_a_minigame(bool isTouched)
    {
        // The stars are out of reach, so only the bonus peg can bring the minigame. It lies away
        // from the target and is hit by hand below.
        using var level = new TestLevel("""
            { "balls": 2, "orange": 1, "stars": [1000000, 2000000, 3000000], "pegs": { "target": { "orange": "always" }, "bonus": { "color": "bonus" } },
              "layout": [ { "id": "target", "points": { "at": [[0, 0]] } }, { "id": "bonus", "points": { "at": [[-5, 3]] } }, { "id": "rest", "points": { "at": [[5, 3]] } } ] }
            """);
        level.Game.RunUntilReady();
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        if (isTouched) level.Peg("bonus/0").OnCollision(null);
        bool wasPlayed = false;
        float secondsToPlay = 0f;
        for (float seconds = 0f; seconds < LongestFinale && !Managers.boardManager.IsLevelFinished(); seconds += 0.1f)
        {
            level.Game.Run(0.1f);
            // Until the organ is there, no time to play is counted.
            if (level.Game.Host.Scenes.FindComponent<BubbleOrgan>() is null) continue;
            wasPlayed = true;
            if (!Managers.minigameManager.CanLevelComplete()) secondsToPlay += 0.1f;
            // The minigame may only come when no ball is in play or left over.
            Assert.Equal(0, Managers.boardManager.GetActiveBallCount() + Managers.boardManager.ballCount);
        }
        Assert.True(Managers.boardManager.IsLevelFinished());
        Assert.Equal(isTouched, wasPlayed);
        // The time is summed in steps of 0.1 seconds, so it may be off by two of them. Without the
        // bonus peg it must stay about 0.
        Assert.Equal(isTouched ? Managers.minigameManager.minimumPlayTime : 0f, secondsToPlay, 0.2f);
    }
}
