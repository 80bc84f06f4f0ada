/*
 * Tests how LifeManager takes, refills and credits lives, with five as the full count and thirty
 * minutes as the usual refill. The state lies in PersistedDataManager as a count and the time of
 * the next life, which tests set directly with RecordLifeData. Time passes by moving _game.Now,
 * and some tests save and start the game again to see what is made of time spent away. Reminders
 * are checked at the scheduler and at the display.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Services.Local;

namespace Zonkle.Game.Tests;

public sealed class LifeManagerTests : IDisposable
{
    private readonly TestGame _game = new(("level001", TestGame.EmptyScene));

    /// <summary>
    /// Makes level001 the current level, which matters where a loss is judged by the level it
    /// happens in.
    /// </summary>
    public LifeManagerTests() => _game.Host.Scenes.LoadNow("level001");

    private static LifeManager Lives => LifeManager.instance;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_refill_clock_starts_with_the_first_missing_life()
    {
        Lives.DecrementLifeCount();
        Assert.Equal((4, "30:00"), (Lives.GetLifeCount(), Lives.GetTimeUntilNextLifeString()));

        _game.Now = _game.Now.AddMinutes(10);
        // A further loss does not restart the wait: ten of the thirty minutes are gone, so 20:00
        // is left.
        Lives.DecrementLifeCount();
        Assert.Equal((3, "20:00"), (Lives.GetLifeCount(), Lives.GetTimeUntilNextLifeString()));

        // The wait begins anew with a life that the player is given.
        Lives.AddLives(1);
        Assert.Equal((4, "30:00"), (Lives.GetLifeCount(), Lives.GetTimeUntilNextLifeString()));
    }

    /// <summary>On a board nobody counts what came due meanwhile.</summary>
    [Fact]
    public void The_gift_for_a_login_on_a_board_takes_no_life_away()
    {
        // The next life is already five minutes overdue when the gift arrives, and the count must
        // still go up, from 2 to 4.
        Saved.RecordLifeData(2, _game.Now.AddMinutes(-5));
        Lives.OnFBLoginChanged(true);
        Assert.Equal(4, Lives.GetLifeCount());
    }

    [Fact]
    public void Completed_levels_and_unlimited_lives_cost_nothing()
    {
        Saved.SetUnlimitedLivesActive(true);
        Lives.DecrementLifeCount();
        Saved.SetUnlimitedLivesActive(false);
        // A score of 2 completes level001, the open level, so the second loss is free for that
        // reason; unlimited lives are off again by then.
        Saved.RecordLevelData("level001", 2, 0);
        Lives.DecrementLifeCount();
        Assert.Equal(5, Lives.GetLifeCount());
    }

    [Theory]
    [InlineData(-1, 2, 1)]
    [InlineData(0, 3, 30)]
    [InlineData(45, 4, 15)]
    [InlineData(60, 5, 30)]
    [InlineData(100_000, 5, 0)]
    public void Lives_that_came_due_while_the_game_was_off_are_credited(int minutesLate, int count, int minutesToNext)
    {
        // The next life is due exactly now, and later ones every 30 minutes. 45 minutes late,
        // those of minute 0 and 30 have come, giving 2 + 2 = 4, and the one of minute 60 is 15
        // away. One minute early, nothing has come.
        Saved.RecordLifeData(2, _game.Now);
        Saved.SaveImmediate(true, false);
        _game.Now = _game.Now.AddMinutes(minutesLate);
        _game.Start();

        Assert.Equal(minutesLate >= 0, Lives.CheckForNextLife());
        Assert.Equal(count, Lives.GetLifeCount());
        // With five lives there is nothing to wait for, so the last column is not used in those
        // rows.
        if (count < 5) Assert.Equal(minutesToNext, Lives.GetTimeUntilNextLife().TotalMinutes, 0.01);
        // A second check at the same moment must credit nothing more.
        Assert.False(Lives.CheckForNextLife());
    }

    [Fact]
    public void After_the_clock_was_set_back_the_next_life_is_one_refill_away()
    {
        // A due time years ahead is what a clock set back leaves in the save. The wait shown is
        // cut to one refill.
        Saved.RecordLifeData(0, _game.Now.AddYears(3));
        Assert.Equal("30:00", Lives.GetTimeUntilNextLifeString());
        // The largest possible date leaves no room for adding to it, so it also tests that saving,
        // restarting and counting do not overflow.
        Saved.RecordLifeData(0, DateTime.MaxValue);
        Saved.SaveImmediate(true, false);
        _game.Start();
        Assert.Equal("30:00", Lives.GetTimeUntilNextLifeString());
        // The shortened wait has to be real and not just displayed: 31 minutes later one life, and
        // only one, must be there.
        _game.Now = _game.Now.AddMinutes(31);
        Assert.True(Lives.CheckForNextLife());
        Assert.Equal(1, Lives.GetLifeCount());
    }

    [Fact]
    public void The_reminder_comes_when_all_lives_are_back()
    {
        Preferences.SetPreference(Preferences.getLivesNotifications, true);
        Lives.DecrementLifeCount();
        Lives.DecrementLifeCount();
        // Two missing lives at 30 minutes each make 3600 seconds until the count is full.
        Assert.Equal([3600], LocalNotificationScheduler.GetWaits(NotificationCategory.LivesFull));

        // Nine lives on top of three stop at five, and a full count takes the waiting reminder
        // away.
        Lives.AddLives(9);
        Assert.Equal(5, Lives.GetLifeCount());
        Assert.Empty(LocalNotificationScheduler.GetWaits(NotificationCategory.LivesFull));

        // The computer sleeps, and the lives are counted before the reminder's turn comes.
        Lives.DecrementLifeCount();
        _game.Host.NotifyFocus(false);
        _game.Now = _game.Now.AddHours(1);
        // This check fills the lives before the scheduler runs. Were the reminder dropped as no
        // longer needed, the player would not get the notice.
        Lives.CheckForNextLife();
        _game.Run(0.1f);
        Assert.Equal("Your hearts are full. All hands on deck!", Assert.Single(((SilentDisplay)_game.Host.Display).Notices));
    }

    [Fact]
    public void Without_lives_only_scored_levels_can_be_played()
    {
        Saved.RecordLifeData(0, _game.Now.AddMinutes(20));
        Assert.False(Lives.CanPlayLevel("level001"));
        Saved.SetUnlimitedLivesActive(true);
        Assert.True(Lives.CanPlayLevel("level001"));
        Saved.SetUnlimitedLivesActive(false);
        // A score of 1 is enough to play without lives, although it does not count as completing
        // the level.
        Saved.RecordLevelData("level001", 1, 0);
        Assert.True(Lives.CanPlayLevel("level001"));
    }

    [Theory]
    [InlineData("10", "10:00")]
    [InlineData("0", "01:00")]
    [InlineData("soon", "30:00")]
    public void A_test_may_change_the_refill_time(string minutes, string countdown)
    {
        // Set before the loss, because the loss starts the countdown. "0" is raised to one minute,
        // and text that is no number leaves the thirty minutes.
        Lives.ApplyABTestVariables(new Dictionary<string, string> { ["life_recharge"] = minutes });
        Lives.DecrementLifeCount();
        Assert.Equal(countdown, Lives.GetTimeUntilNextLifeString());
    }
}
