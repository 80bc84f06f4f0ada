using Zonkle.Services.Local;

namespace Zonkle.Services;

/// <summary>
/// The system's leave to show reminders outside the game. A desktop gives it to every program; "notificationPermission":
/// "missing" in services.json lets the player be asked for it.
/// </summary>
public sealed class NativePermissionHandler : Component
{
    private const string AllowedKey = "allowed", Allow = "allow", Deny = "deny";

    private static readonly PerHost<LocalService> Service = new(static _ => new LocalService("notifications"));

    public static bool IsAllowed =>
        ServiceSettings.Get("notificationPermission") != "missing" || (Service.Value.Kept.TryGetValue(AllowedKey, out object? allowed) && allowed is true);

    public bool HasNotifcationPermissionEnabled() => IsAllowed;

    public void CallNativeNotificationPermission(Action onAllowed, Action onDenied)
    {
        IGameSide game = IGameSide.Current;
        var question = new PracticeQuestion(
            game.GetText("PracticeBellTitleID"), game.GetText("PracticeBellTextID"),
            new PracticeChoice(Allow, game.GetText("PracticeAllowID")), new PracticeChoice(Deny, game.GetText("PracticeDenyID")))
        {
            Picture = "bell-icon",
        };
        Service.Value.Ask(question, answer =>
        {
            Service.Value.Kept[AllowedKey] = answer == Allow;
            Service.Value.Keep();
            (answer == Allow ? onAllowed : onDenied)();
        });
    }
}
