/*
 * Runs the sale of a lightning strike on a GUIBoostConfirmationDialog that sits on the same node.
 * OnCreate fills the sheet and wires its two events: confirming leads through Buy to the
 * transaction decider, which gets Grant and OnPurchaseEnded as callbacks. A success or the close
 * button leads to End, which uses up the offer; other outcomes leave the sheet open.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Shop;

/// <summary>Offers a lightning strike that an event has brought within reach. Whether it is bought or not, the offer is used up.</summary>
public sealed class BoostUpsellDialog : Component, IBoostUpsellDialog
{
    private GUIBoostConfirmationDialog _sheet = null!;
    private MTXBundle? _bundle;

    public Action? OnDialogClosed { get; set; }

    public override void OnCreate()
    {
        _sheet = Node.Require<GUIBoostConfirmationDialog>();
        _bundle = SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(StoreItemID.LightningStrike);
        _sheet.SetBoost(SharedManagers.boostManager.GetBoost(Boost.BoostType.RockIt)!, _bundle);
        // Must follow SetBoost, which writes the boost's own title into the same label.
        _sheet.titleLabel.Text = DialogManager.Localized("BoostUpsellTitleID");
        _sheet.OnConfirm += Buy;
        _sheet.OnClose += End;
    }

    private void Buy()
    {
        if (_bundle is null) _sheet.OfferAgain(PurchaseOutcome.Failed);
        else SharedManagers.transactionDecider.PurchaseBundle(_bundle.bundleID, Grant, OnPurchaseEnded);
    }

    private void Grant()
    {
        SharedManagers.boostManager.telemetryLocation = Place.EventBoostUpsell;
        SharedManagers.boostManager.GrantBundleContents(_bundle!, purchase: true);
    }

    private void OnPurchaseEnded(PurchaseOutcome outcome)
    {
        switch (outcome)
        {
            case PurchaseOutcome.TooFewCoins:
                // The sheet keeps its buy button when coins are the payment, so the player can
                // simply press it again.
                break;
            case PurchaseOutcome.Succeeded:
                // End is handed over here because the sheet raises OnClose only from its close
                // button.
                DialogManager.Answer(_sheet, End);
                break;
            default:
                _sheet.Alive()?.OfferAgain(outcome);
                SharedManagers.transactionDecider.TellEnd(new Sale(SaleKind.Boosts, Place.EventBoostUpsell, nameof(StoreItemID.LightningStrike)), outcome);
                break;
        }
    }

    private void End()
    {
        // The lowered count is saved before the listener hears of the closing.
        PersistedDataManager.instance.DecreaseEventBoostAvailability();
        PersistedDataManager.instance.Save();
        OnDialogClosed?.Invoke();
    }
}
