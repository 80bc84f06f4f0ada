namespace Zonkle.Game.Store;

/// <summary>Offers a rescue when a level is about to be lost.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class PointOfLossPurchaseManager : Component;
