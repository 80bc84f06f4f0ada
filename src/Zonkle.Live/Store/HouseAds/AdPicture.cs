using System.Numerics;
using Zonkle.Engine.Assets;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Widgets;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>An advertisement's picture over the whole window: a touch opens what it advertises, the corner or the back key closes it.</summary>
public sealed class AdPicture : Component
{
    public SpriteWidget picture = null!;

    /// <summary>Larger than its cross, so that a touch that just misses the cross doesn't open the advertisement.</summary>
    public SpriteWidget closeButton = null!;

    public SpriteWidget closeIcon = null!;

    private string? _action;
    private Action<bool> _showCompleted = null!;

    public void SetUp(string sprite, string? action, Action<bool> showCompleted)
    {
        (_action, _showCompleted) = (action, showCompleted);
        picture.Sprite = sprite;
    }

    /// <summary>The picture fills the width, or the height if it is taller than the window.</summary>
    public static Vector2 FitPicture(Vector2 own, Vector2 window)
    {
        Vector2 size = own * (window.X / own.X);
        return size.Y > window.Y ? size * (window.Y / size.Y) : size;
    }

    public override void OnStart() => Host.Service<TouchRouter>().GiveTimeToSee();

    /// <summary>A lesson that opens on the map meanwhile, and the button that it points at, wait behind the picture.</summary>
    public override void OnLateUpdate() => Host.Service<PanelStack>().BringForward(Node);

    public override void OnBeforeDraw()
    {
        var window = new Vector2(Host.Display.Width, Host.Display.Height);
        float scale = Host.Display.PixelScale;
        AtlasSprite own = Host.Service<SpriteLibrary>().Get(picture.Sprite).Source;
        picture.Size = FitPicture(new Vector2(own.Width, own.Height), window) / scale;
        closeButton.Size = new Vector2(0.05f * window.Length() + 5f) / scale;
        closeButton.Node.LocalPosition = new Vector3((window / scale - closeButton.Size) / 2f, 0f);
        closeIcon.Size = closeButton.Size * 0.7f;
    }

    public override void OnDestroy() => Host.Service<SpriteLibrary>().Unload(picture.Sprite);

    public void OnPictureClicked()
    {
        Platform.OpenAddress(_action);
        Close(wasClicked: true);
    }

    /// <summary>Called by the cross, too.</summary>
    public void HandleBackButton() => Close(wasClicked: false);

    private void Close(bool wasClicked)
    {
        if (this.Alive() is null) return;
        Host.Destroy(Node);
        _showCompleted(wasClicked);
    }
}
