using System.Numerics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Input;

/// <summary>A shape on a node in which the node can be touched.</summary>
public interface ITouchArea
{
    bool Covers(Vector2 worldPoint);
}

/// <summary>
/// Something that answers to touches on its node's areas. Whoever takes a touch when it begins keeps it until it
/// lifts; receivers that appear meanwhile never see its end.
/// </summary>
public abstract class TouchReceiver : Component
{
    /// <summary>Whether it also gets the touches that begin on nodes below its own.</summary>
    protected internal virtual bool SharesTouchesBelow => false;

    protected internal virtual void OnTouchBegan(Touch touch) { }

    /// <summary>Every frame between beginning and end, whether the pointer moved or not.</summary>
    protected internal virtual void OnTouchHeld(Touch touch) { }

    protected internal virtual void OnTouchEnded(Touch touch) { }

    /// <summary>Another receiver claimed the touch for itself.</summary>
    protected internal virtual void OnTouchLost(Touch touch) { }

    /// <summary>The mouse came over the node, or left it, without pressing.</summary>
    protected internal virtual void OnHover(bool isOver) { }
}
