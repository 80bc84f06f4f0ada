namespace Zonkle.Game.Presentation;

/// <summary>Zoom, shake and colour of the board's camera.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class CameraFXManager : Component
{
    /// <summary>Fades a shade over the level.</summary>
    public void ShadeLevel(float seconds, Color color) { }

    public void UnshadeLevel(float seconds) { }
}
