using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Widgets;

/// <summary>Widgets of one depth of a panel, which are drawn with the same queue number.</summary>
public sealed class DrawCall
{
    internal readonly List<Renderer> Drawn = [];

    public int Queue { get; internal set; }

    public IReadOnlyList<Renderer> Widgets => Drawn;
}
