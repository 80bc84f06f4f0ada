namespace Zonkle.Game.Board.Cannon;

/// <summary>The aim search that snaps a shot to the best angle near the aim.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class ShotRefinementManager : Component;
