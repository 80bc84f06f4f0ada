using System.Numerics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Input;

/// <summary>One pointer's way from touching an area to lifting, and those who follow it.</summary>
public sealed class Touch(Pointer pointer)
{
    internal readonly List<TouchReceiver> Receivers = [];

    public Pointer Pointer { get; } = pointer;

    /// <summary>The node that was touched; null when the touch met nothing.</summary>
    public Node? Target { get; internal set; }

    /// <summary>The button that this pointer clicked last, and the real time of it; null once it has clicked bare ground.</summary>
    internal TouchItem? Clicked { get; set; }

    internal double ClickTime { get; set; }

    public Vector2 StartPosition { get; internal set; }

    /// <summary>Real time at which it began.</summary>
    public double StartTime { get; internal set; }

    /// <summary>The farthest it was from its start, in design pixels.</summary>
    public float Reach { get; internal set; }

    /// <summary>Set once a drag has begun: then its end is neither a tap nor a click.</summary>
    public bool IsDrag { get; internal set; }

    /// <summary>Whether the pointer is over the touched node now.</summary>
    public bool IsOverTarget { get; internal set; }

    /// <summary>Takes the touch from all others who follow it.</summary>
    public void Claim(TouchReceiver receiver)
    {
        for (int i = Receivers.Count - 1; i >= 0; i--)
        {
            TouchReceiver other = Receivers[i];
            if (ReferenceEquals(other, receiver)) continue;
            Receivers.RemoveAt(i);
            if (other.EnabledInTree) other.OnTouchLost(this);
        }
    }
}
