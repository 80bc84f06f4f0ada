using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Store.HouseAds;

/// <summary>A picture over the whole window: a touch follows it, the corner or the back key closes it.</summary>
public sealed class AdPicture : Component
{
    private const string SpriteName = "ad-picture";

    public SpriteWidget picture = null!;
    public SpriteWidget closeButton = null!;

    private Texture texture = null!;
    private string? action;
    private Action<bool> showCompleted = null!;

    public void SetUp(Texture texture, string? action, Action<bool> showCompleted)
    {
        (this.texture, this.action, this.showCompleted) = (texture, action, showCompleted);
        Host.Service<SpriteLibrary>().Add(SpriteName, texture);
        picture.Sprite = SpriteName;
    }

    /// <summary>The picture fills the width, or the height if it is taller than the window.</summary>
    public static Vector2 FitPicture(Vector2 own, Vector2 window)
    {
        Vector2 size = own * (window.X / own.X);
        return size.Y > window.Y ? size * (window.Y / size.Y) : size;
    }

    public override void OnBeforeDraw()
    {
        var window = new Vector2(Host.Display.Width, Host.Display.Height);
        float scale = Host.Display.PixelScale;
        picture.Size = FitPicture(new Vector2(texture.Width, texture.Height), window) / scale;
        closeButton.Size = new Vector2(0.05f * window.Length() + 5f) / scale;
        closeButton.Node.LocalPosition = new Vector3((window / scale - closeButton.Size) / 2f, 0f);
    }

    public override void OnDestroy() => Host.Display.Release(texture);

    public void OnPictureClicked()
    {
        Device.OpenAddress(action);
        Close(wasClicked: true);
    }

    /// <summary>Named by the back key, too.</summary>
    public void OnClose() => Close(wasClicked: false);

    private void Close(bool wasClicked)
    {
        if (this.Alive() is null) return;
        Host.Destroy(Node);
        showCompleted(wasClicked);
    }
}
