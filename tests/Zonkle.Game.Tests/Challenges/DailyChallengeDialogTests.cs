/*
 * Tests the challenge dialog on the map: its texts and spin marks, its countdown, the way into the
 * level to win and the tutorial that first points to it. OpenMap saves a day with known challenges
 * before it loads the map, so the expected texts and counts are fixed. The dialog is then opened
 * by its button or by the manager, and Dialog finds it again in the scene at each use, giving null
 * once it is closed.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Widgets;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Challenges;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Map;
using Zonkle.Screens.Shop;
using static Zonkle.Live.Challenges.ChallengeManager;

namespace Zonkle.Game.Tests.Challenges;

public sealed class DailyChallengeDialogTests : IDisposable
{
    /// <summary>
    /// The day of a player without the friend challenge. It has room for one spin, while the six
    /// below allow two.
    /// </summary>
    private const string FiveChallenges = "KASSO|ORVIK|level005|PlayWithRandomMaster:1,EarnAStar:1,WinCurrentLevel:1,PlayWithCurrentMaster:1,HitPurplePegs:10";
    private const string SixChallenges = "KASSO|ORVIK|level005|HelpAFriend:1,PlayWithRandomMaster:1,EarnAStar:1,WinCurrentLevel:1,PlayWithCurrentMaster:1,HitPurplePegs:10";

    private readonly TestGame _game = new();

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static DailyChallengeButton? MapButton => MetaMapManager.instance!.uiController.challengeIcon;

    private DailyChallengeDialog? Dialog => _game.Host.Scenes.FindComponent<DailyChallengeDialog>();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// A spin is earned at four challenges and, on a day of six, another at all six. With five, the
    /// day is over after one spin, even at 4/5. With six, 4 done and 1 spun, 6 - 4 = 2 are still
    /// missing.
    /// </summary>
    [Theory]
    [InlineData(FiveChallenges, 2, 0, "2 more challenges for a spin", "2/5", false)]
    [InlineData(FiveChallenges, 3, 0, "1 more challenge for a spin", "3/5", false)]
    [InlineData(FiveChallenges, 4, 0, "Your spin waits until midnight!", "4/5", true)]
    [InlineData(FiveChallenges, 4, 1, "All spins won. See you tomorrow!", "4/5", false)]
    [InlineData(SixChallenges, 4, 1, "2 more challenges for a spin", "4/6", false)]
    [InlineData(SixChallenges, 6, 1, "Your spin waits until midnight!", "6/6", true)]
    [InlineData(SixChallenges, 6, 2, "All spins won. See you tomorrow!", "6/6", false)]
    public void The_dialog_tells_what_a_spin_still_takes(string day, int complete, int spins, string prize, string counter, bool canSpin)
    {
        OpenMap(day);
        // The purple pegs come first, so that each case completes the challenge in the last row,
        // which is checked at the end.
        string[] keys = ["purplePegsTouched", "starsEarned", "playedWithRandomMaster", "playedWithCurrentMaster", "friendsHelped", "wonCurrentLevel"];
        if (day == FiveChallenges) keys = [.. keys.Where(key => key != "friendsHelped")];
        // Adds 12 where 10 are asked for, to show that the row stops at "10/10".
        foreach (string key in keys.Take(complete)) Saved.UpdateChallengeTrackingData(key, 12);
        for (int i = 0; i < spins; i++) Saved.RecordChallengeSpin();
        SharedManagers.challengeManager.ShowDialog();

        Assert.Equal(prize, Dialog!.prizeProgressDescription.Text);
        Assert.Equal(counter, Dialog.prizeProgressCounter.Text);
        Assert.Equal(canSpin, Dialog.spinButton.Interactable);
        // A mark is lit for each spin used and one more for a spin that is waiting: 4 of 5 done
        // with none used lights one.
        Assert.Equal(canSpin ? spins + 1 : spins, Dialog.spinMarks.Count(static mark => mark.Sprite == "daily-wheel-small"));
        ChallengeRow byLot = Dialog.rows.Last(row => row.Node.ActiveSelf);
        Assert.Equal("10/10", byLot.progressText.Text);
        Assert.True(byLot.checkmark.ActiveSelf);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Every_challenge_and_every_Master_has_a_name_and_a_picture()
    {
        OpenMap(FiveChallenges);
        MasterLevelMapping[] joining = [.. SharedManagers.challengeManager.masterLevelMapping];
        // Puts each kind there is into one day, so that a new kind without a name or picture fails
        // here.
        string kinds = string.Join(',', Enum.GetValues<ChallengeType>().Select(kind => $"{kind}:4"));
        foreach (MasterLevelMapping master in joining)
        {
            // A new session for each Master, so that the manager reads the new day instead of
            // keeping the one it has.
            _game.Start();
            OpenMap($"{master.masterChoices[0]}|{joining[0].masterChoices[0]}|level005|{kinds}");
            foreach (ChallengeDefinition challenge in SharedManagers.challengeManager.todaysChallenges)
            {
                Assert.DoesNotContain("MISSING", ChallengeLooks.GetTitleForChallenge(challenge) + ChallengeLooks.GetDescriptionForChallenge(challenge));
                // A brace left in a text means that a placeholder was not filled in.
                Assert.DoesNotContain("{", ChallengeLooks.GetTitleForChallenge(challenge) + ChallengeLooks.GetDescriptionForChallenge(challenge));
                // The result is not needed: a missing sprite leaves a line in the log, which is
                // searched after the loop.
                _game.Host.Service<SpriteLibrary>().Get(ChallengeLooks.GetSpriteNameForChallenge(challenge));
            }
        }
        Assert.DoesNotContain(_game.Written, entry => entry.Text.StartsWith("There is no sprite"));
        IEnumerable<ChallengeType> withAmounts = SharedManagers.challengeManager.challengeDefinitions.Where(static set => set.possibleAmounts.Count > 0).Select(static set => set.challengeType);
        // A kind that can be drawn by lot needs amounts to choose from, so none may be without a
        // definition that has some.
        Assert.Empty(Enum.GetValues<ChallengeType>().Where(IsRandomChallengeType).Except(withAmounts));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void The_clock_runs_to_midnight_and_then_the_open_dialog_shows_the_new_day()
    {
        // Midnight is meant in local time, while _game.Now takes universal time.
        DateTime midnight = _game.Now.ToLocalTime().Date.AddDays(1).ToUniversalTime();
        _game.Now = midnight - new TimeSpan(3, 5, 9);
        OpenMap(FiveChallenges);
        Saved.UpdateChallengeTrackingData("starsEarned", 1);
        MapButton!.OnClick();
        _game.Run(0.1f);
        // Exactly the span set above: running the game does not move _game.Now, so the seconds
        // spent in OpenMap do not show.
        Assert.Equal("New challenges in 03:05:09", Dialog!.timeRemaining.Text);
        Assert.Equal("1/5", Dialog.prizeProgressCounter.Text);

        _game.Now = midnight.AddSeconds(1);
        _game.Run(0.1f);
        Assert.Equal("New challenges in 23:59:59", Dialog.timeRemaining.Text);
        // The saved day of five has ended, and the new one is drawn by the game itself, with six
        // challenges and no progress. The dialog must show it without being opened again.
        Assert.Equal("0/6", Dialog.prizeProgressCounter.Text);
        Assert.True(MapButton.arrow.ActiveSelf);
    }

    [Fact]
    public void The_level_to_win_opens_from_the_dialog_if_there_is_a_life()
    {
        OpenMap(FiveChallenges);
        // No lives left and the next one 20 minutes away, so the action button leads to the life
        // dialog and not into the level.
        Saved.RecordLifeData(0, _game.Now.AddMinutes(20));
        MapButton!.OnClick();
        _game.Press(Dialog!.OnActionButtonClicked);
        // Puts a third dialog on top, so there are three layers for the back key to close one at a
        // time.
        SharedManagers.uiHelper.ShowPurchaseDialog();
        _game.Run(0.1f);

        // The back key closes what lies on top, and nothing below it.
        _game.PressBack();
        Assert.Null(_game.Host.Scenes.FindComponent<CoinStoreFront>());
        Assert.NotNull(_game.Host.Scenes.FindComponent<GUILifeBankDialog>());
        _game.PressBack();
        Assert.Null(_game.Host.Scenes.FindComponent<GUILifeBankDialog>());
        Assert.NotNull(Dialog);

        Saved.RecordLifeData(1, _game.Now.AddMinutes(20));
        _game.Press(Dialog.OnActionButtonClicked);
        _game.Run(2f);
        Assert.Equal("level005", _game.Host.Scenes.CurrentName);
    }

    [Theory]
    [InlineData("level005")]
    [InlineData("event001")]
    public void The_dialog_stays_until_the_loading_screen_covers_it(string level)
    {
        OpenMap(FiveChallenges.Replace("level005", level));
        SharedManagers.challengeManager.ShowDialog();
        Panel panel = Dialog!.Node.Require<Panel>();
        _game.Press(Dialog.OnActionButtonClicked);
        _game.Run(0.4f);
        // Still fully opaque after 0.4 seconds: if it faded on the press, the map would show
        // through before the loading screen is there.
        Assert.Equal(1f, panel.Alpha);
    }

    [Fact]
    public void A_series_to_win_goes_on_where_it_was_left()
    {
        // Moves the saved place in the series from the first board to the second. The day names
        // level030a, but the button must open level030b.
        Saved.IncrementBossBattleCurrentSeriesIndex();
        OpenMap(FiveChallenges.Replace("level005", "level030a"));
        SharedManagers.challengeManager.ShowDialog();
        _game.Press(Dialog!.OnActionButtonClicked);
        _game.Run(2f);
        Assert.Equal("level030b", _game.Host.Scenes.CurrentName);
    }

    [Fact]
    public void A_returning_player_learns_of_them_once_before_the_next_level_opens()
    {
        OpenMap(FiveChallenges);
        MetaMapManager.LoadMetaMap("level005", "level004", true);
        _game.Run(6f);
        // Six seconds would do for the next level to open, so still being on the map shows that
        // the tutorial holds it back.
        Assert.Equal("metamap", _game.Host.Scenes.CurrentName);
        Assert.NotNull(_game.Host.Scenes.FindComponent<ChallengeTutorialDialog>());
        MapButton!.OnClick();
        _game.Run(0.5f);
        Assert.Null(_game.Host.Scenes.FindComponent<ChallengeTutorialDialog>());
        Assert.NotNull(Dialog);
        Assert.False(MapButton.sparkle.ActiveSelf);

        // The same trip again: the tutorial has been seen, so nothing keeps level005 from opening
        // this time.
        MetaMapManager.LoadMetaMap("level005", "level004", true);
        _game.Run(8f);
        Assert.Equal("level005", _game.Host.Scenes.CurrentName);
    }

    /// <summary>
    /// Wins enough for level005 to be next and saves the day under today's date before the map
    /// loads, as a day with another date would be replaced by a new draw. The final two seconds let
    /// the map and the challenge button settle.
    /// </summary>
    private void OpenMap(string day)
    {
        TestGame.WinLevels(5);
        Saved.StartNewChallengeDay(_game.Now.ToLocalTime().Date, day);
        _game.Load("metamap");
        SharedManagers.challengeManager.enabledAtLevel = "level001";
        _game.Run(2f);
    }
}
