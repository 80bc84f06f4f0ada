using Zonkle.Engine.Widgets;
using Zonkle.Progress.Texts;

namespace Zonkle.Screens.Settings;

/// <summary>Of what the player wants to be reminded, each with the words that he would read.</summary>
public sealed class NotificationPreferencesDialog : Component
{
    // Each stands there in two colours, for on and off

    public Label[] livesReminder = [];
    public Label[] challengeReminder = [];

    public override void OnCreate()
    {
        Quote(livesReminder, NotificationCategory.LivesFull);
        Quote(challengeReminder, NotificationCategory.ChallengeReset);
    }

    public void OnCloseButtonRelease() => DialogManager.Answer(this, null);

    private static void Quote(Label[] labels, NotificationCategory category)
    {
        string text = LocalNotificationManager.GetLocalizedNotificationText(category);
        foreach (Label label in labels) label.Text = DialogManager.Localized("QuotedTextID", new() { [LocalizationManager.TOKEN_TEXT] = text });
    }
}
