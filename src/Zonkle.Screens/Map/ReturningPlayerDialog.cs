using Zonkle.Engine.Widgets;
using Zonkle.Progress.Texts;

namespace Zonkle.Screens.Map;

/// <summary>Greets a player who comes back to new levels, and names the Master who waits there.</summary>
public sealed class ReturningPlayerDialog : Component
{
    public Label title = null!;
    public Label content = null!;
    public Label buttonLabel = null!;

    /// <summary>The next Master's name, as a text key.</summary>
    public string endOfGameNextMasterID = "";

    private Action? _onCloseCallback;

    public override void OnCreate()
    {
        title.Text = DialogManager.Localized("ReturningPlayerDialogTitleID");
        content.Text = DialogManager.Localized("ReturningPlayerDialogDescriptionID", new() { [LocalizationManager.TOKEN_MASTER_NAME] = DialogManager.Localized(endOfGameNextMasterID) });
        buttonLabel.Text = DialogManager.Localized("ReturningPlayerDialogButtonID");
    }

    public void SetOnCloseCallback(Action? action) => _onCloseCallback = action;

    /// <summary>Called by the dialog's button.</summary>
    public void OnButtonPress() => DialogManager.Answer(this, _onCloseCallback);
}
