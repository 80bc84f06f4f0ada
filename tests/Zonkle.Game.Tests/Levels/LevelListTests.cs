/*
 * Checks how the level list is read and what LevelManager derives from it: level numbers, series,
 * crew gates, completion and stars. Start turns short strings into a levels.json and then loads
 * the map, after which the tests ask the manager that SharedManagers holds. Progress goes in
 * through PersistedDataManager, so the results depend on both the list and the save. Two tests
 * make a TestGame of their own without scenes to run on the game's own content, while the others
 * share the small one in _game.
 */
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Screens.LevelStart;

namespace Zonkle.Game.Tests.Levels;

public sealed class LevelListTests : IDisposable
{
    /// <summary>
    /// Just the map and level003b are given scenes here. The other names in the test lists stand
    /// for entries that are counted and looked up but not opened.
    /// </summary>
    private readonly TestGame _game = new(("metamap", TestGame.EmptyScene), ("level003b", TestGame.EmptyScene));

    private static LevelManager Levels => SharedManagers.levelManager;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_game_s_own_list_is_sound()
    {
        // Made without scenes of its own, so the list that is read is the game's and not one
        // written by Start.
        using var real = new TestGame();
        List<LevelInfo> levels = LevelList.Read(real.Host.Content).Levels;

        Assert.Equal("level001", levels[0].sceneName);
        Assert.All(levels, level => Assert.Matches("^level[0-9]{3}[a-z]?$", level.sceneName));
        Assert.Equal(levels.Count, levels.Select(level => level.sceneName).Distinct().Count());
        // A series stands in one piece: each id begins once.
        string[] starts = [.. levels.Where((level, i) => level.seriesID != "" && (i == 0 || levels[i - 1].seriesID != level.seriesID)).Select(level => level.seriesID)];
        // An id that begins twice is dropped by Distinct and the two sequences differ: S, none, S
        // gives the starts [S, S] against [S].
        Assert.Equal(starts.Distinct(), starts);
        // Levels are built in order: none is missing before one that exists.
        Assert.DoesNotContain(levels.SkipWhile(level => real.Host.Content.HasScene(level.sceneName)), level => real.Host.Content.HasScene(level.sceneName));
    }

    [Fact]
    public void A_series_shares_one_number_and_is_entered_at_its_first_level()
    {
        Start(["level001", "level002", "level003a S", "level003b S", "level003c S", "level004"]);

        // Numbers count from 0 and a whole series takes one: the three levels of S share 2, so
        // level004 gets 3 although its index is 5.
        Assert.Equal([0, 1, 2, 2, 2, 3], Levels.levelNames.Select(level => Levels.GetLevelNumber(level.sceneName)));
        Assert.Equal(-1, Levels.GetLevelNumber("level000"));
        Assert.Equal(("level003a", "level003c"), (Levels.GetFirstLevelInSeries("level003b"), Levels.GetFinalLevelInSeries("level003a")));
        Assert.Empty(Levels.GetAllLevelsInSeries("level004"));
        // Six listed levels give 6 * 3 = 18, and a fixed 3 comes on top. Levels of a series count
        // singly here, unlike in their number.
        Assert.Equal(3 + 6 * 3, Levels.GetMaxPossibleStars());

        _game.Host.Scenes.LoadNow("level003b");
        // level003b is the fourth entry (index 3), the second of its series (index 1), in a series
        // of three, with the shared number 2.
        Assert.Equal((3, 1, 3, 2), (Levels.currentLevelIndex, Levels.currentLevelSeriesIndex, Levels.seriesLevelCount, Levels.currentLevelNumber));
        Assert.True(Levels.isNonFinalLevelInSeries());
        Assert.False(Levels.IsFinalLevelInSeries());

        // Losses cost a heart until the last level of the series is won.
        Assert.True(LifeManager.instance.LossCostsLife());
        // The win is recorded for level003c while level003b is still the open scene, so the rule
        // looks at the end of the series and not at the current level.
        PersistedDataManager.instance.RecordLevelData("level003c", 500, 1);
        Assert.False(LifeManager.instance.LossCostsLife());
    }

    [Theory]
    [InlineData(0, 2)]
    [InlineData(3, 2)]
    [InlineData(4, 5)]
    [InlineData(9, 5)]
    public void The_next_series_is_sought_from_the_furthest_level_on(int maxLevelPlayed, int index)
    {
        Start(["level001", "level002", "level003 S", "level004", "level005", "level006"]);
        // The one series stands at index 2. A furthest level of 0 or 3 still finds it; with 4 or 9
        // no series is left ahead and the answer is the last index of the six, 5.
        PersistedDataManager.instance.RecordMaxLevelPlayed(maxLevelPlayed);
        Assert.Equal(index, Levels.GetIndexOfNextSeries(false));
    }

    [Fact]
    public void A_board_opens_for_a_player_who_has_come_further_elsewhere_than_the_list_goes()
    {
        using var real = new TestGame();
        real.Load("metamap");
        // Puts the record one past the end of the list. It has to be saved before the board loads,
        // because opening the board is the step under test.
        PersistedDataManager.instance.RecordMaxLevelPlayed(Levels.levelNames.Count + 1);
        real.Load("event001", withIntro: true);
        real.Run(3f);
        Assert.NotNull(real.Host.Scenes.FindComponent<GUIIntroDialog>());
        // The unlocked number stops at that of the last listed level, however far the record goes.
        Assert.Equal(Levels.GetLevelNumber(Levels.levelNames[^1].sceneName), Levels.GetUnlockedLevelNumber());
        Assert.Empty(real.Problems);
    }

    [Fact]
    public void A_gate_is_found_by_the_level_behind_it()
    {
        _game.Host.Scenes.LoadNow("metamap");
        Levels.crewGateLevels = [new CrewGateDefinition { UnlockedLevelName = "level016" }, new CrewGateDefinition { UnlockedLevelName = "level031" }];
        // Gates are matched by the exact name of the level behind them: level031 is the second
        // entry, index 1, and a name that matches none gives -1.
        Assert.Equal((1, -1), (Levels.GetCrewGateIndexForLevel("level031"), Levels.GetCrewGateIndexForLevel("")));
        Assert.Same(Levels.crewGateLevels[0], Levels.GetCrewGateDefinitionForLevel("level016"));
    }

    [Fact]
    public void A_best_score_of_1_only_marks_a_level_as_started_and_boss_stars_do_not_count()
    {
        Start(["level001", "level002", "level003! B"]);
        PersistedDataManager saved = PersistedDataManager.instance;
        // The boundary lies between 1 and 2: a score of 1 leaves the level open, a score of 2
        // completes it.
        saved.RecordLevelData("level001", 1, 0);
        Assert.False(Levels.HasCompletedLevel("level001"));
        saved.RecordLevelData("level001", 2, 2);
        Assert.True(Levels.HasCompletedLevel("level001"));

        saved.RecordLevelData("level000", 900, 3);
        saved.RecordLevelData("level003", 900, 3);
        saved.RecordLevelData("level999", 900, 3);
        // The sum is the 2 stars of level001 and 3 from one more record, so two of the three
        // records above add nothing, the boss level's among them.
        Assert.Equal(5, saved.GetTotalStars());
        // The two ordinary levels give 2 * 3, the boss level gives none, and the fixed 3 is added
        // as in a list without bosses.
        Assert.Equal(3 + 2 * 3, Levels.GetMaxPossibleStars());
    }

    /// <summary>Starts the map on a list written as "name series", with "!" behind the name of a boss level.</summary>
    private void Start(string[] levels)
    {
        // "level003! B" splits into "level003!" and "B" and becomes level003 in series B with
        // isBossLevel true. A name without a second part gets an empty series.
        var entries = levels.Select(level => level.Split(' ')).Select(parts =>
            $$"""{ "sceneName": "{{parts[0].TrimEnd('!')}}", "seriesID": "{{(parts.Length > 1 ? parts[1] : "")}}", "isBossLevel": {{(parts[0].EndsWith('!') ? "true" : "false")}} }""");
        // Written before the map loads, so that the managers work from this list.
        _game.Write("levels.json", $$"""{ "levels": [{{string.Join(',', entries)}}] }""");
        _game.Host.Scenes.LoadNow("metamap");
    }
}
