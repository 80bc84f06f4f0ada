namespace Zonkle.Game.Presentation;

/// <summary>Zoom, shake and colour of the board's camera.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class CameraFXManager : Component;
