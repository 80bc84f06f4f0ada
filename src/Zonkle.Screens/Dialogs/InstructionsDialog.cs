using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Speeches;

namespace Zonkle.Screens.Dialogs;

/// <summary>Shows one of the texts that a level brings itself.</summary>
public sealed class InstructionsDialog : Component, IInstructionsDialog
{
    public Label instructionsTextMesh = null!;
    public Label buttonTextMesh = null!;

    private Action? _dismissAction;

    public void InitializeFrom(InstructionsDialogData data)
    {
        instructionsTextMesh.Text = data.instructionsText;
        buttonTextMesh.Text = data.buttonText;
    }

    public void SetDismissAction(Action action) => _dismissAction = action;

    /// <summary>Called by the dialog's button.</summary>
    public void OnButtonRelease() => DialogManager.Answer(this, _dismissAction);
}
