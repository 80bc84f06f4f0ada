namespace Zonkle.Game.App;

/// <summary>Watches the frame rate.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class FramerateManager : Component;
