using System.Numerics;

namespace Zonkle.Engine.Input;

/// <summary>Swallows touches: on the whole screen, or on its node's other areas only. What is drawn above it stays free.</summary>
public sealed class InputBlocker : TouchReceiver, ITouchArea
{
    public bool FullScreen { get; set; } = true;

    public bool Covers(Vector2 worldPoint) => FullScreen;
}
