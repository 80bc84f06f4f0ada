using Zonkle.Engine.Widgets;
using Zonkle.Live.Events;

namespace Zonkle.Screens.Events;

/// <summary>A picture that each kind of event has in a drawing of its own: an "emblem" is "comet-emblem" or "lanterns-emblem".</summary>
public sealed class EventPicture : Component
{
    public string part = "";

    /// <summary>Lets all pictures below a node show that event.</summary>
    public static void ShowAll(Node place, EventData shown)
    {
        foreach (EventPicture picture in place.GetAllBelow<EventPicture>(includeInactive: true)) picture.Show($"{shown.iconName}-{picture.part}");
    }

    private void Show(string sprite)
    {
        Node.Require<SpriteWidget>().Sprite = sprite;
        Get<Button>()?.SetSprites(sprite, sprite);
    }
}
