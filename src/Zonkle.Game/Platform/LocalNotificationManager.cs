namespace Zonkle.Game.Platform;

/// <summary>What a reminder outside the game is about.</summary>
public enum NotificationCategory
{
    LivesFull = 1,
    CrewGateReady = 2,
    EventAvailable = 3,
    EventPuzzleUnlocked = 4,
    EventExpiring = 5,
    ChallengeReset = 7,
}

/// <summary>Reminders outside the game. A desktop shows none while the game isn't running, so they are only kept.</summary>
public sealed class LocalNotificationManager : Component
{
    private readonly Dictionary<NotificationCategory, List<int>> pending = [];

    /// <summary>Seconds from the call that scheduled it to each reminder.</summary>
    public IReadOnlyDictionary<NotificationCategory, List<int>> Pending => pending;

    public static LocalNotificationManager GetInstance() => AppWide<LocalNotificationManager>.GetOrCreate("_localNotificationManager");

    public void CancelLocalNotficationCategory(NotificationCategory category) => pending.Remove(category);

    /// <summary>A moment that has passed is not scheduled.</summary>
    public void ScheduleLocalNotification(NotificationCategory category, int waitTimeInSeconds)
    {
        if (waitTimeInSeconds < 0) return;
        pending.TryAdd(category, []);
        pending[category].Add(waitTimeInSeconds);
    }
}
