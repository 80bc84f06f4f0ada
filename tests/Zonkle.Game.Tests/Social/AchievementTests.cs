/*
 * Checks the tables of achievements against the levels and texts, the notices of new pennants, and
 * the reporting of progress. Progress goes from PersistedDataManager through
 * AwardLevelAchievements to the game service, which keeps it in games.json, where Kept reads it
 * back. The tests on tables, dialogs and reporting use the shared field with its empty scenes;
 * those on the map and on style shots create a game of their own.
 */
using Zonkle.Engine.Json;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Live;
using Zonkle.Live.Social;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Practice;

namespace Zonkle.Game.Tests.Social;

public sealed class AchievementTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test, so no progress passes from one to the next. The
    /// empty scene named level007 gives the reporting test a level without a board.
    /// </summary>
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene), ("level007", TestGame.EmptyScene));

    private static AchievementsManager Manager => SharedManagers.achievementsManager;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_level_of_a_chapter_exists_and_every_name_has_its_text()
    {
        _game.Load("empty");
        LevelManager levels = SharedManagers.levelManager;
        // A new list, so that adding the chapters' achievements below leaves the manager's own
        // list alone.
        List<AchievementMapping> all = [.. Manager.genericAchievements];
        foreach (ChapterAchievementsMapping chapter in Manager.chapterAchievements)
        {
            all.AddRange(chapter.Achievements);
            // A negative index means that the boss level is not among the levels; such a chapter
            // is passed over.
            if (levels.GetLevelIndex(chapter.BossLevel) >= 0) Assert.True(levels.IsBossLevel(chapter.BossLevel), chapter.BossLevel);
        }
        // What remains are levels that no chapter lists, neither as an ordinary level nor as its
        // boss, and a failure prints their names.
        string[] missing = [.. levels.levelNames.Select(level => level.sceneName).Except(Manager.chapterAchievements.SelectMany(chapter => chapter.Levels.Append(chapter.BossLevel)))];
        Assert.Empty(missing);
        Assert.All(all, achievement => Assert.DoesNotContain("MISSING", DialogManager.Localized("Achievement" + achievement.Achievement)));
        // Progress is kept under this identifier, so two achievements that shared one would
        // overwrite each other.
        Assert.Equal(all.Count, all.Select(achievement => achievement.GooglePlayIdentifier).Distinct().Count());
        // This count has to follow the levels: adding one that gives stars means raising it as
        // well.
        Assert.Equal(levels.GetMaxPossibleStars(), all.Single(achievement => achievement.Achievement == "AllHands").Count);
        // In a series only the last level keeps stars: nobody could earn those of the others.
        Assert.All(levels.levelNames, level => Assert.True(level.isBossLevel || (levels.GetFinalLevelInSeries(level.sceneName) ?? level.sceneName) == level.sceneName, level.sceneName));
    }

    [Fact]
    public void The_notice_of_a_new_pennant_hides_no_button()
    {
        _game.Load("empty");
        // The dialog has to be open before the notice is asked for, since the notice is expected
        // to wait until the dialog's button is pressed.
        DialogManager.SpawnDialog(_game.Host.Content.GetTemplate("dialogs/map-end"));
        PennantNotice.Show("orange-pegs");
        _game.Run(3f);
        Node notice = _game.Host.Scenes.FindComponent<PennantNotice>()!.place;
        Assert.False(notice.ActiveSelf);
        _game.Press(_game.Host.Scenes.FindComponent<GenericAlertDialog>()!.OnButtonPress);
        _game.Run(2f);
        Assert.True(notice.ActiveSelf);
    }

    [Fact]
    public void The_notices_of_new_pennants_come_over_the_maps_levels_one_after_another()
    {
        using var game = new TestGame();
        TestGame.WinLevels(7);
        game.Load("metamap");
        game.Run(5f);
        string[] won = ["orange-pegs", "rim-shots"];
        // Both are asked for at the same moment, so the second has to wait for the first.
        foreach (string pennant in won) PennantNotice.Show(pennant);
        foreach (string pennant in won)
        {
            // The looks fall 2.5 and 8.5 seconds after the asking, once in the turn of each
            // pennant. Single makes sure that the two notices don't exist side by side.
            game.Run(2.5f);
            PennantNotice notice = Assert.Single(game.Host.Scenes.FindComponents<PennantNotice>());
            Assert.Equal((true, "pennant-" + pennant), (notice.place.ActiveSelf, notice.pennant.Sprite));
            game.Run(3.5f);
        }
    }

    [Fact]
    public void Progress_is_reported_once_signed_in_and_never_falls()
    {
        _game.Load("level007");
        _game.Run(0.2f);
        PersistedDataManager.instance.RecordLevelData("level007", 1000, 3);
        PersistedDataManager.instance.UpdateAchievementsTrackingData("lifetimeOrangePegCount", 120);
        Manager.AwardLevelAchievements();
        _game.Run(0.1f);
        // The kept values are percentages. One level with three stars is half of what star-zuffet
        // asks for, and 120 orange pegs count as 12.
        Assert.Equal((50, 12), (Kept("star-zuffet"), Kept("orange-pegs")));
        PersistedDataManager.instance.UpdateAchievementsTrackingData("lifetimeOrangePegCount", 865);
        Manager.AwardLevelAchievements();
        AchievementMapping orangePegs = Manager.All.Single(static achievement => achievement.Achievement == "OrangePegs");
        // The tracking data adds up: 120 and 865 make 985. That comes out as 98, not 99, so the
        // fraction is cut off.
        Assert.Equal((98, 985), (Kept("orange-pegs"), Manager.CountOf(orangePegs)));
        // A lower value posted straight to the service must not replace the higher one.
        SharedManagers.gameServiceCenter.PostAchievement("orange-pegs", 5f);
        Assert.Equal(98, Kept("orange-pegs"));

        SharedManagers.gameServiceCenter.SignOut();
        PersistedDataManager.instance.RecordLevelData("level008", 1000, 3);
        Manager.AwardLevelAchievements();
        // Level008 is recorded in the saved data but was not reported while signed out. The award
        // after signing in counts from the saved data, so it finds both levels and reaches 100.
        Assert.Equal(50, Kept("star-zuffet"));
        SharedManagers.gameServiceCenter.Authenticate();
        _game.Run(0.2f);
        Manager.AwardLevelAchievements();
        Assert.Equal(100, Kept("star-zuffet"));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_shot_counts_once_however_many_of_a_chapters_pennants_ask_for_it()
    {
        using var game = new TestGame();
        game.Load("level001");
        game.RunUntilReady();
        // Two pennants that ask for the same kind of shot but different counts. If the shot were
        // counted once for each pennant, both would stand at 2 instead of 1.
        AchievementMapping[] pennants = [.. ((int[])[2, 4]).Select(static count => new AchievementMapping { GooglePlayIdentifier = $"shots-{count}", Type = AchievementsManager.AchievementType.ChapterStyleShot, Count = count })];
        Manager.chapterAchievements.Find(static chapter => chapter.Levels.Contains("level001"))!.Achievements.AddRange(pennants);
        Managers.styleShotsManager.AddStyleShot(pennants[0].StyleShot, 0, default, displayTextAndPoints: false, allCaps: false);
        Manager.AwardLevelAchievements();
        Assert.All(pennants, static pennant => Assert.Equal(1, Manager.CountOf(pennant)));
    }

    /// <summary>
    /// Reads the file and not the service's memory, so it proves what was really written. It throws
    /// if nothing was kept under the identifier.
    /// </summary>
    private long Kept(string identifier)
    {
        JsonText.TryParseMap(File.ReadAllText(Path.Combine(_game.DataFolder, "services", "games.json")), out JsonMap? kept);
        return (long)kept!.GetMap("progress")![identifier]!;
    }
}
