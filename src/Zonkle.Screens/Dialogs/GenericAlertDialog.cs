/*
 * Fills a title, a text and a button label from localization IDs, and answers the dialog with the
 * stored action when the button is pressed.
 */
using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Dialogs;

/// <summary>Tells one thing and has one button.</summary>
public sealed class GenericAlertDialog : Component
{
    public Label title = null!;
    public Label content = null!;
    public Label buttonLabel = null!;

    public Action? onContinueButtonAction { get; set; }

    /// <summary>
    /// Leaves the stored action as it is, so one set through the property before this call still
    /// applies.
    /// </summary>
    public void SetText(string titleLocalizationID, string contentLocalizationID, string buttonLocalizationID)
    {
        title.Text = DialogManager.Localized(titleLocalizationID);
        content.Text = DialogManager.Localized(contentLocalizationID);
        buttonLabel.Text = DialogManager.Localized(buttonLocalizationID);
    }

    /// <summary>
    /// Replaces any action set before.
    /// </summary>
    public void SetText(string titleLocalizationID, string contentLocalizationID, string buttonLocalizationID, Action callback)
    {
        SetText(titleLocalizationID, contentLocalizationID, buttonLocalizationID);
        onContinueButtonAction = callback;
    }

    /// <summary>Called by the dialog's button.</summary>
    public void OnButtonPress() => DialogManager.Answer(this, onContinueButtonAction);
}
