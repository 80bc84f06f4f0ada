namespace Zonkle.Screens.Dialogs;

/// <summary>A question with two answers, or a notice with one.</summary>
public sealed class YesNoDialog : Component
{
    public event Action? OnYes;

    public event Action? OnNo;

    // Called by the dialog's buttons

    public void UI_YesPressed() => DialogManager.Answer(this, OnYes);

    public void UI_NoPressed() => DialogManager.Answer(this, OnNo);
}
