using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Widgets;

/// <summary>A text on a panel, in design pixels. Without a <see cref="TextRenderer.MaxWidth"/> it grows with its text.</summary>
public sealed class Label : TextRenderer, IWidget
{
    public Label() => Size = 48f;

    public int Depth { get; set; }

    public bool Covers(Vector2 worldPoint)
    {
        if (!Visible || Clip is { } clip && !clip.Contains(worldPoint)) return false;
        Vector3 local = Node.ToLocalPoint(new Vector3(worldPoint, Node.ToWorld.M43));
        return DrawnBounds.Contains(new Vector2(local.X, local.Y));
    }
}
