using Zonkle.Game.Platform.Local;

namespace Zonkle.Game.Platform;

/// <summary>
/// The system's leave to show reminders outside the game. A desktop gives it to every program; "notificationPermission":
/// "missing" in services.json lets the player be asked for it.
/// </summary>
public sealed class NativePermissionHandler : Component
{
    private const string AllowedKey = "allowed", Allow = "allow", Deny = "deny";

    private readonly LocalService _service = new("notifications");

    public bool HasNotifcationPermissionEnabled() =>
        ServiceSettings.Get("notificationPermission") != "missing" || (_service.Kept.TryGetValue(AllowedKey, out object? allowed) && allowed is true);

    public void CallNativeNotificationPermission(Action onAllowed, Action onDenied)
    {
        LocalizationManager texts = SharedManagers.localizationManager;
        var question = new PracticeQuestion(
            texts.GetLocalizedString("PracticeBellTitleID"), texts.GetLocalizedString("PracticeBellTextID"),
            new PracticeChoice(Allow, texts.GetLocalizedString("PracticeAllowID")), new PracticeChoice(Deny, texts.GetLocalizedString("PracticeDenyID")))
        {
            Picture = "bell-icon",
            Seconds = 30,
        };
        _service.Ask(question, answer =>
        {
            _service.Kept[AllowedKey] = answer == Allow;
            _service.Keep();
            (answer == Allow ? onAllowed : onDenied)();
        });
    }
}
