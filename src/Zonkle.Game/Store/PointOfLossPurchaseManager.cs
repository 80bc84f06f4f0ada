namespace Zonkle.Game.Store;

public enum PointOfLossType { OutOfBalls = 0, TimeBomb = 1, EggDropped = 2 }

/// <summary>Offers a rescue when a level is about to be lost. Nothing can be bought yet: every offer is declined at once.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class PointOfLossPurchaseManager : Component
{
    public void ShowPointOfLossDialog(PointOfLossType lossType, Boost.BoostType polBoostType, Action useBoostCallback, Action endGameCallback) => endGameCallback();
}
