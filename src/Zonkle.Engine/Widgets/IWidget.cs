using Zonkle.Engine.Input;

namespace Zonkle.Engine.Widgets;

/// <summary>A renderer that a <see cref="Panel"/> puts in order. Its measures are design pixels.</summary>
public interface IWidget : ITouchArea
{
    /// <summary>
    /// Its place in the panel, counted from the widget above it in the tree: higher ones are drawn above. Equal ones are
    /// drawn together, in the order of the tree.
    /// </summary>
    int Depth { get; set; }
}
