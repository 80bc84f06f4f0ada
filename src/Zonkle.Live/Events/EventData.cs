using Zonkle.Game.Boosts;
using Zonkle.Live.Store;

namespace Zonkle.Live.Events;

/// <summary>
/// A live event: from the day on which the player joins, there is one puzzle a day, and enough wins bring the grand
/// prize. All days are those of the player's own calendar.
/// </summary>
public sealed partial class EventData
{
    /// <summary>Reminders come in the morning; that of a new puzzle a little after the others.</summary>
    private const int DailyNotificationOffsetHours = 9;
    private const int PuzzleNotificationOffsetMinutes = 1;
    private const int EventExpiringNotificationOffsetDays = 5;

    /// <summary>Also what the save file calls it.</summary>
    public string name { get; private set; } = "";

    /// <summary>Decides how it looks on the map.</summary>
    public string iconName { get; private set; } = "";

    /// <summary>The first day on which it can be joined.</summary>
    public DateTime beginOptIn { get; private set; }

    /// <summary>The first day on which it no longer can.</summary>
    public DateTime endOptIn { get; private set; }

    public int puzzlesNeededForMaxReward { get; private set; }

    /// <summary>The grand prize; the dialogs show its first item.</summary>
    public IReadOnlyList<MTXBundleItem> maxRewardContents { get; private set; } = [];

    public Boost.BoostType grandPrizeType => maxRewardContents[0].GetItemAsBoost();

    public IReadOnlyList<EventPuzzleData> puzzles { get; private set; } = [];

    /// <summary>The text key of its title; a general one, unless the event has its own.</summary>
    public string eventTitleTextId { get; private set; } = "EventNameID";

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static DateTime Now => EngineHost.Current.Clock.LocalNow;

    /// <summary>Whether it is the one that the player joined.</summary>
    public bool IsJoined => Saved.GetActiveEvent() == name;

    public bool CanActivate() => Now >= beginOptIn && Now < endOptIn;

    /// <summary>
    /// Whether the event is on offer, or joined with days left, which may reach past the last day for joining. A clock
    /// that shows a day before the event is wrong, and doesn't end it.
    /// </summary>
    public bool InTimeWindow() => IsJoined ? Now < Saved.GetEventOptInDate().AddDays(puzzles.Count) : CanActivate();

    /// <summary>Lets the player join.</summary>
    public void Activate() => Saved.SetActiveEvent(name);

    /// <summary>Which day of the event this is, from 0; -1 when it isn't joined or all its days have passed.</summary>
    public int GetTodaysPuzzleIndex()
    {
        if (!IsJoined) return -1;
        int day = (Now - Saved.GetEventOptInDate()).Days;
        return day < puzzles.Count ? day : -1;
    }

    public EventPuzzleData? GetTodaysPuzzle() => GetTodaysPuzzleIndex() is >= 0 and var day ? puzzles[day] : null;

    public bool HasCompletedTodaysPuzzle() => GetTodaysPuzzle() is { IsCompleted: true };

    public int GetCompletedPuzzleCount() => puzzles.Count(puzzle => puzzle.IsCompleted);

    /// <summary>True from the win that brings the grand prize until the next win.</summary>
    public bool ShouldApplyMaxReward() => GetCompletedPuzzleCount() == puzzlesNeededForMaxReward;

    /// <summary>Whether nothing is left to play: it ended, or its last puzzle is won.</summary>
    public bool IsCompleted() => Saved.IsEventCompleted(name) || (GetTodaysPuzzleIndex() == puzzles.Count - 1 && puzzles[^1].IsCompleted);

    /// <summary>Schedules what there is to remind of: the puzzles to come, the end of the offer, or its beginning.</summary>
    public void UpdateNotifications(LocalNotificationManager notifications)
    {
        if (IsCompleted()) return;
        if (IsJoined)
        {
            int daysLeft = GetTodaysPuzzleIndex() is >= 0 and var today ? puzzles.Count - 1 - today : 0;
            for (int day = 1; day <= daysLeft; day++)
                Schedule(NotificationCategory.EventPuzzleUnlocked, Now.Date.AddDays(day).AddMinutes(PuzzleNotificationOffsetMinutes));
        }
        else if (InTimeWindow())
        {
            Schedule(NotificationCategory.EventExpiring, beginOptIn.AddDays(EventExpiringNotificationOffsetDays));
        }
        else if (Now < beginOptIn)
        {
            Schedule(NotificationCategory.EventAvailable, beginOptIn);
        }

        void Schedule(NotificationCategory category, DateTime day)
        {
            // Counted in UTC: the clocks may change before that day.
            TimeSpan wait = day.AddHours(DailyNotificationOffsetHours).ToUniversalTime() - Now.ToUniversalTime();
            notifications.ScheduleLocalNotification(category, (int)Math.Min(wait.TotalSeconds, int.MaxValue));
        }
    }
}
