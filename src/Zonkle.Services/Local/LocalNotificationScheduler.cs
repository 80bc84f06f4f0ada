namespace Zonkle.Services.Local;

/// <summary>
/// Holds reminders until they are due by the calendar, and hands them to the desktop if the game is out of sight by then.
/// They end with the program.
/// </summary>
[SystemClass("com.qz.local_notification_scheduler.LocalNotificationScheduler")]
public sealed class LocalNotificationScheduler : IFrameService
{
    private readonly List<Reminder> _waiting = [];
    private EngineHost _host = null!;
    private bool _isOutOfSight;

    private readonly record struct Reminder(int Category, DateTime Due, string Text);

    public FrameStage Stage => FrameStage.Effects;

    private static LocalNotificationScheduler Here => EngineHost.Current.Service<LocalNotificationScheduler>();

    /// <summary>Gives the reminder's id, which is its category.</summary>
    public static int ScheduleLocalNotification(int seconds, string text, int category)
    {
        Here._waiting.Add(new Reminder(category, Here._host.Clock.UtcNow.AddSeconds(seconds), text));
        return category;
    }

    /// <summary>Cancels the reminders that aren't due yet. Those that came due while the computer slept are still shown.</summary>
    public static int CancelNotification(int category)
    {
        DateTime now = Here._host.Clock.UtcNow;
        return Here._waiting.RemoveAll(reminder => reminder.Category == category && reminder.Due > now);
    }

    public static void ActivityPaused() => Here._isOutOfSight = true;

    public static void ActivityResumed() => Here._isOutOfSight = false;

    /// <summary>Seconds until each reminder of a category.</summary>
    public static IEnumerable<int> GetWaits(NotificationCategory category) =>
        Here._waiting.Where(reminder => reminder.Category == (int)category).Select(reminder => (int)Math.Round((reminder.Due - Here._host.Clock.UtcNow).TotalSeconds));

    public void Attach(EngineHost host) => _host = host;

    public void RunFrame()
    {
        if (_waiting.Count == 0) return;
        DateTime now = _host.Clock.UtcNow;
        for (int i = 0; i < _waiting.Count; i++)
        {
            Reminder reminder = _waiting[i];
            if (reminder.Due > now) continue;
            _waiting.RemoveAt(i--);
            // A computer that slept for days has several of a kind at once: the last one is enough.
            if (_isOutOfSight && NativePermissionHandler.IsAllowed && !IsAnotherDue(reminder.Category, now)) _host.Display.Notify(reminder.Text);
        }
    }

    private bool IsAnotherDue(int category, DateTime now) => _waiting.Exists(reminder => reminder.Category == category && reminder.Due <= now);
}
