namespace Zonkle.Screens.Settings;

/// <summary>Of what the player wants to be reminded.</summary>
public sealed class NotificationPreferencesDialog : Component
{
    public void OnCloseButtonRelease() => DialogManager.Answer(this, null);
}
