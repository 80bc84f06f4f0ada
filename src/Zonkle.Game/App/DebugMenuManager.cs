namespace Zonkle.Game.App;

/// <summary>The menu of development builds on a board.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class DebugMenuManager : Component;
