using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Dialogs;

/// <summary>Moves what is anchored to the upper and lower edge of the screen away from cut-outs and rounded corners, once.</summary>
public sealed class KiwuSafeAreaContainer : Component
{
    public override void OnStart()
    {
        float height = Node.Require<UiRoot>().VisibleArea.Size.Y;
        int top = -ToUnits(Platform.GetPlatform().GetSafeInsetTop(), height, Host.Display.Height);
        int bottom = ToUnits(Platform.GetPlatform().GetSafeInsetBottom(), height, Host.Display.Height);
        if (top == 0 && bottom == 0) return;
        foreach (Anchor anchor in Node.GetAllBelow<Anchor>(includeInactive: true))
        {
            anchor.Offset += new Vector2(0f, anchor.Point switch
            {
                AnchorPoint.TopLeft or AnchorPoint.Top or AnchorPoint.TopRight => top,
                AnchorPoint.BottomLeft or AnchorPoint.Bottom or AnchorPoint.BottomRight => bottom,
                _ => 0,
            });
            anchor.Place();
        }
    }

    /// <summary>Converts pixels of the screen into whole units of an interface that fills the screen with the given height.</summary>
    public static int ToUnits(int pixels, float height, int screenHeight) => (int)(height / screenHeight * pixels);
}
