using Zonkle.Engine.Widgets;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Events;

/// <summary>Tells of a new live event, and points at its sign on the map.</summary>
public sealed class EventTutorialDialog : Component
{
    public Label description = null!;

    private static MetaMapEventIcon? Icon => MetaMapManager.instance?.uiController.eventIcon;

    public override void OnStart()
    {
        string title = DialogManager.Localized(SharedManagers.eventManager.GetCurrentEvent()?.eventTitleTextId ?? "");
        description.Text = DialogManager.Localized("NEW_EVENT_BODY_ID", new() { ["{EVENT_NAME}"] = title });
        Icon?.OnTutorial(true);
    }

    /// <summary>Called by the dialog's buttons.</summary>
    public void OnCloseButtonClicked()
    {
        Icon?.OnTutorial(false);
        DialogManager.Answer(this, null);
    }
}
