using Zonkle.Progress.Save;
using Zonkle.Progress.Texts;

namespace Zonkle.Progress;

/// <summary>
/// Reminders that the system shows outside the game. Before a manager schedules reminders of a category, it cancels the
/// old ones. Invitations to come back are scheduled here, whenever the player leaves the game.
/// </summary>
public sealed class LocalNotificationManager : Component
{
    private const string Scheduler = "com.qz.local_notification_scheduler.LocalNotificationScheduler";
    private const int SecondsOfDay = 86400;

    private static readonly (int Days, string Text)[] Invitations = [(3, "LocalNoteD2Text"), (7, "LocalNoteD7Text"), (21, "LocalNoteD21Text")];

    public static LocalNotificationManager GetInstance() => AppWide<LocalNotificationManager>.GetOrCreate("_localNotificationManager");

    /// <summary>The text of a category; "" for invitations to come back, each of which has its own.</summary>
    public static string GetLocalizedNotificationText(NotificationCategory category) =>
        category == NotificationCategory.Reactivation ? "" : LocalizationManager.GetInstance().GetLocalizedString($"LocalNotification{category}");

    public override void OnPause(bool paused) => SetAway(paused);

    /// <summary>Reminders come also while the player works in another window: he doesn't see there that his hearts are back.</summary>
    public override void OnFocus(bool focused) => SetAway(!focused);

    public void CancelLocalNotficationCategory(NotificationCategory category)
    {
        int count = SystemSide.Call<int>(Scheduler, "CancelNotification", (int)category);
        ZDebug.Log($"[Notification] Found {count} notifications to cancel for category {category}");
    }

    public void ScheduleLocalNotification(NotificationCategory category, int waitTimeInSeconds) =>
        Schedule(category, waitTimeInSeconds, GetLocalizedNotificationText(category));

    private void SetAway(bool isAway)
    {
        SystemSide.Call<object?>(Scheduler, isAway ? "ActivityPaused" : "ActivityResumed");
        CancelLocalNotficationCategory(NotificationCategory.Reactivation);
        if (!isAway || !Preferences.GetPreference(Preferences.getLivesNotifications)) return;
        foreach ((int days, string text) in Invitations)
            Schedule(NotificationCategory.Reactivation, days * SecondsOfDay, LocalizationManager.GetInstance().GetLocalizedString(text));
    }

    /// <summary>A moment that has passed is not scheduled.</summary>
    private static void Schedule(NotificationCategory category, int waitTimeInSeconds, string text)
    {
        if (waitTimeInSeconds < 0 || !PersistedDataManager.instance.IsLocalNotificationEnabled()) return;
        int id = SystemSide.Call<int>(Scheduler, "ScheduleLocalNotification", waitTimeInSeconds, text, (int)category);
        ZDebug.Log("[Notification] Created notification, ID: " + id);
    }
}
