using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>Keeps its active children side by side and centres them together, such as an icon and the words beside it.</summary>
[ExecutionOrder(100)]
public sealed class Row : Component
{
    /// <summary>Between two neighbours, in design pixels.</summary>
    public float Gap { get; set; } = 20f;

    /// <summary>The first child stands on the right.</summary>
    public bool FromRight { get; set; }

    public override void OnBeforeDraw()
    {
        float width = -Gap;
        foreach (Node child in Node.Children)
            if (AcrossOf(child) is { } across) width += across.Size.X + Gap;

        float edge = -width * 0.5f;
        foreach (Node child in Node.Children)
        {
            if (AcrossOf(child) is not { } across) continue;
            float x = FromRight ? -edge - across.Max.X : edge - across.Min.X;
            if (child.LocalPosition.X != x) child.LocalPosition = child.LocalPosition with { X = x };
            edge += across.Size.X + Gap;
        }
    }

    /// <summary>What a child takes up round its node; null for one that shows nothing.</summary>
    private static Bounds? AcrossOf(Node child)
    {
        if (!child.ActiveSelf) return null;
        Bounds? bounds = child.Get<Renderer>() switch
        {
            SpriteRenderer sprite => sprite.LocalBounds,
            TextRenderer { Text: not "" } text => text.DrawnBounds,
            _ => null,
        };
        float scale = child.LocalScale.X;
        return bounds is { } own ? new Bounds(own.Min * scale, own.Max * scale) : null;
    }
}
