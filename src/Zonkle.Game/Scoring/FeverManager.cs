namespace Zonkle.Game.Scoring;

/// <summary>The finale: look-ahead, zoom, burst and bonus shots.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class FeverManager : Component
{
    public enum State { Default = 0, ZoomIn = 1, FeverZoomOut = 2, MissZoomOut = 3, Fevering = 4 }

    /// <summary>The ball that the camera follows.</summary>
    public State state { get; private set; }

    public Node? feverBall { get; private set; }

    public bool IsFeverModeActive() => false;

    public void OnPegTouched(Peg peg, PhysShape? toucher) { }
}
