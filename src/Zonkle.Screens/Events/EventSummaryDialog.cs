using Zonkle.Engine.Widgets;
using Zonkle.Live.Events;

namespace Zonkle.Screens.Events;

/// <summary>A live event is over: how many of its puzzles the player won.</summary>
public sealed class EventSummaryDialog : Component
{
    private const string WinCountID = "EventSummaryDialogWinCount";
    private const string WinsReplacement = "{WINS}";

    public Label title = null!;
    public Label description = null!;

    public void SetEvent(EventData ended)
    {
        EventPicture.ShowAll(Node, ended);
        title.Text = DialogManager.Localized(ended.eventTitleTextId);
        description.Text = DialogManager.Localized(WinCountID, new() { [WinsReplacement] = $"{ended.GetCompletedPuzzleCount()}" });
    }

    /// <summary>Called by the dialog's button.</summary>
    public void OnDismiss() => DialogManager.Answer(this, null);
}
