namespace Zonkle.Game.Platform.Local;

/// <summary>
/// Holds reminders until they are due by the calendar, and hands them to the desktop if the game is out of sight by then.
/// They end with the program.
/// </summary>
[SystemClass("com.qz.local_notification_scheduler.LocalNotificationScheduler")]
public sealed class LocalNotificationScheduler : IFrameService
{
    private readonly List<Reminder> waiting = [];
    private EngineHost host = null!;
    private bool isOutOfSight;

    private readonly record struct Reminder(int Category, DateTime Due, string Text);

    public FrameStage Stage => FrameStage.Effects;

    private static LocalNotificationScheduler Here => EngineHost.Current.Service<LocalNotificationScheduler>();

    /// <summary>Gives the reminder's id, which is its category.</summary>
    public static int ScheduleLocalNotification(int seconds, string text, int category)
    {
        Here.waiting.Add(new Reminder(category, Here.host.Clock.UtcNow.AddSeconds(seconds), text));
        return category;
    }

    public static int CancelNotification(int category) => Here.waiting.RemoveAll(reminder => reminder.Category == category);

    public static void ActivityPaused() => Here.isOutOfSight = true;

    public static void ActivityResumed() => Here.isOutOfSight = false;

    /// <summary>Seconds until each reminder of a category.</summary>
    public static IEnumerable<int> GetWaits(NotificationCategory category) =>
        Here.waiting.Where(reminder => reminder.Category == (int)category).Select(reminder => (int)Math.Round((reminder.Due - Here.host.Clock.UtcNow).TotalSeconds));

    public void Attach(EngineHost host) => this.host = host;

    public void RunFrame()
    {
        if (waiting.Count == 0) return;
        DateTime now = host.Clock.UtcNow;
        for (int i = waiting.Count - 1; i >= 0; i--)
        {
            if (waiting[i].Due > now) continue;
            if (isOutOfSight && SharedManagers.nativePermissionHandler.HasNotifcationPermissionEnabled()) host.Display.Notify(waiting[i].Text);
            waiting.RemoveAt(i);
        }
    }
}
