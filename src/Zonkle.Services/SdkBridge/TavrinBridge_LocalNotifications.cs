/*
 * Schedules and cancels the library's reminders and sets the badge count, by calling the library's
 * operations under their full names. The operations that can report trouble, scheduling and
 * setting the badge, return an error object; the others return a plain value or nothing.
 */
namespace Zonkle.Services.SdkBridge;

/// <summary>The library's own reminders. The game has a LocalNotificationManager for its own.</summary>
public sealed class TavrinBridge_LocalNotifications : SdkComponent<TavrinBridge_LocalNotifications>
{
    public const string NOTIFICATION_LOCAL_NOTIFICATION_RECEIVED = "tavrin.notification.localNotificationReceived";
    public const string TAVRIN_LOCAL_NOTIFICATION_DEEP_LINK_URL = "deepLinkUrl";

    /// <summary>
    /// Put before each operation's name, so isEnabled calls
    /// "TavrinBridge_TavrinLocalNotifications_isEnabled".
    /// </summary>
    private const string Prefix = "TavrinBridge_TavrinLocalNotifications_";

    public void registerForLocalNotifications() => SdkLibrary.Call<object?>(Prefix + "registerForLocalNotifications");

    /// <summary>
    /// The record is taken apart into five values in the order that the library expects, with the
    /// date as a Unix time stamp. The notificationId given here is what cancelNotification needs
    /// later.
    /// </summary>
    public TavrinBridge_Error scheduleNotification(TavrinLocalNotification notification) => SdkLibrary.Call<TavrinBridge_Error>(
        Prefix + "scheduleNotification", notification.title, notification.message, MarshalUtility.DateTimeToUnixTimeStamp(notification.fireDate),
        notification.notificationId, notification.extras);

    public void cancelAllNotifications() => SdkLibrary.Call<object?>(Prefix + "cancelAllNotifications");

    public void cancelNotification(string notificationId) => SdkLibrary.Call<object?>(Prefix + "cancelNotification", notificationId);

    public bool isEnabled() => SdkLibrary.Call<bool>(Prefix + "isEnabled");

    public void setEnabled(bool enable) => SdkLibrary.Call<object?>(Prefix + "setEnabled", enable);

    public TavrinBridge_Error setBadgeCount(uint count, string title, string message) =>
        SdkLibrary.Call<TavrinBridge_Error>(Prefix + "setBadgeCount", count, title, message);

    public uint getBadgeCount() => SdkLibrary.Call<uint>(Prefix + "getBadgeCount");

    /// <summary>
    /// Records compare by value, but a Dictionary compares by reference: two equal reminders with
    /// separate extras count as different.
    /// </summary>
    public sealed record TavrinLocalNotification(string title, string message, DateTime fireDate, string notificationId, Dictionary<string, string?>? extras = null);
}
