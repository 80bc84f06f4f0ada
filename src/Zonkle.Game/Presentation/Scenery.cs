namespace Zonkle.Game.Presentation;

/// <summary>A landscape of content/art. Its layers stand below it; its weather joins them if there is a template for it.</summary>
public sealed class Scenery : Component
{
    /// <summary>World units that a layer which follows the camera may uncover at its end.</summary>
    private const float ParallaxRoom = 1.2f;

    /// <summary>World and mood, like "harbour-dusk".</summary>
    public string drawing = "";

    /// <summary>How far the picture goes on beside the board; a window that shows more stretches its sides.</summary>
    [Within(1, 100)]
    public float sideWidth = 15.6f;

    /// <summary>How much wider than painted the sides must be.</summary>
    public float SideStretch
    {
        get
        {
            float visible = CameraFXManager.defaultCameraOrthographicSize * ((float)Host.Display.Width / Host.Display.Height - CameraFXManager.DefaultAspectRatio);
            return MathF.Max(1f, (visible + ParallaxRoom) / sideWidth);
        }
    }

    public override void OnCreate()
    {
        var library = Host.Service<SpriteLibrary>();
        if (library.HasArt && !library.Has(drawing + "-sky")) throw new InvalidOperationException($"There is no scenery '{drawing}' in content/art.");
        string weather = "weather/" + drawing;
        if (Host.Content.HasTemplate(weather)) Host.Content.GetTemplate(weather).Instantiate(Node);
    }
}
