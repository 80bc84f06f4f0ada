namespace Zonkle.Game.Presentation;

/// <summary>A landscape of content/art. Its layers stand below it; its weather joins them if there is a template for it.</summary>
public sealed class Scenery : Component
{
    /// <summary>World and mood, like "harbour-dusk".</summary>
    public string drawing = "";

    public override void OnCreate()
    {
        var library = Host.Service<SpriteLibrary>();
        if (library.HasArt && !library.Has(drawing + "-sky")) throw new InvalidOperationException($"There is no scenery '{drawing}' in content/art.");
        string weather = "weather/" + drawing;
        if (Host.Content.HasTemplate(weather)) Host.Content.GetTemplate(weather).Instantiate(Node);
    }
}
