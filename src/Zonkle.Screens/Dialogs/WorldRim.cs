using Zonkle.Engine.Widgets;
using Zonkle.Game.Presentation;

namespace Zonkle.Screens.Dialogs;

/// <summary>What lies on a sheet's rim: snow, unless something else grows in the board's world.</summary>
public sealed class WorldRim : Component
{
    /// <summary>left or right.</summary>
    public string side = "left";

    public override void OnCreate()
    {
        string? world = Host.Scenes.Root.GetBelow<Scenery>(includeInactive: true)?.drawing.Split('-')[0];
        string sprite = $"{world}-rim-{side}";
        if (Host.Service<SpriteLibrary>().Has(sprite)) Node.Require<SpriteWidget>().Sprite = sprite;
    }
}
