using Zonkle.Engine.Widgets;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Events;

/// <summary>Tells of a new live event, and points at its sign on the map.</summary>
public sealed class EventTutorialDialog : Component
{
    /// <summary>The sight's angle as it is drawn.</summary>
    private const float DrawnAngle = 57f;

    public Label description = null!;

    /// <summary>Leads from the spyglass towards the sign, which is further to the side in a wide window.</summary>
    public Node sight = null!;

    private static MetaMapEventIcon? Icon => MetaMapManager.instance?.uiController.eventIcon;

    public override void OnStart()
    {
        string title = DialogManager.Localized(SharedManagers.eventManager.GetCurrentEvent()?.eventTitleTextId ?? "");
        description.Text = DialogManager.Localized("NEW_EVENT_BODY_ID", new() { ["{EVENT_NAME}"] = title });
    }

    public override void OnLateUpdate()
    {
        if (Icon is not { } icon) return;
        Vector3 way = icon.glow.Position - sight.Position;
        sight.Angle = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)) - DrawnAngle;
    }

    /// <summary>Called by the dialog's buttons.</summary>
    public void OnCloseButtonClicked()
    {
        Icon?.OnTutorial(false);
        DialogManager.Answer(this, null);
    }
}
