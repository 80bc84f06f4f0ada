/*
 * Opens the gate and switches what is seen below the crew. A click opens it at once when it is
 * free or a pass is held; otherwise it starts a purchase, which is given GrantGate to hand out the
 * goods and OnPurchaseEnded to take the outcome. Both ways lead to OnPaymentDidComplete, which
 * goes by the saved state of the gate. While a purchase runs, _waitingForResult holds off further
 * clicks, closing and the countdown.
 */
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Screens.Map;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Friends;

/// <summary>How the player opens the gate: for nothing, with a pass, or by buying one.</summary>
public sealed partial class GUICrewGateDialog
{
    /// <summary>The player holds a pass that arrived when no gate was in sight.</summary>
    private static bool HasPass => BoostManager.GetBoostInventoryCount(Boost.BoostType.CrewGateDeferred) > 0;

    /// <summary>Called by both forms of the button.</summary>
    public void OnClickUnlockButton()
    {
        if (_waitingForResult || this.Alive() is null) return;
        Gates.Tell(_gate.UnlockedLevelName, _gate.IsCrewGateFree ? CrewGateManager.GateStep.OpensFree : CrewGateManager.GateStep.Buys);
        if (_gate.IsCrewGateFree || HasPass)
        {
            ShowResultText("Unlocked!");
            if (_gate.IsCrewGateFree) Saved.MarkCrewGateComplete();
            else GrantGate();
            OnPaymentDidComplete();
            return;
        }
        if (_mtxBundle is null) return;
        _waitingForResult = true;
        // With coins the buttons stay in view, and only the flag set above stops a second
        // purchase.
        if (!PaysWithCoins) ShowResultText("PurchaseInProgress");
        closeButton.Enabled = false;
        SharedManagers.transactionDecider.PurchaseBundle(_mtxBundle.bundleID, GrantGate, OnPurchaseEnded);
    }

    /// <summary>Gives out all that the gate is sold with.</summary>
    private void GrantGate()
    {
        foreach (MTXBundleItem item in (MTXBundleItem[])[_mtxBundle!.primaryOffer, .. _mtxBundle.bonusOffers])
        {
            switch (item.itemID)
            {
                // Marking the gate here is what lets OnPaymentDidComplete go on. A bundle without
                // either item hands out its goods but doesn't open the gate.
                case StoreItemID.CrewGateA or StoreItemID.CrewGateB:
                    SharedManagers.boostManager.ActivateBoost(Boost.BoostType.CrewGateDeferred);
                    Saved.MarkCrewGateComplete();
                    break;
                case StoreItemID.UnlimitedLives:
                    Saved.SetUnlimitedLivesActive(true);
                    break;
                default:
                    SharedManagers.boostManager.GrantBoosts(item.GetItemAsBoost(), item.quantity, isSeeded: false, isFree: true);
                    break;
            }
        }
    }

    /// <summary>
    /// ShowOffer comes first because it ends the waiting and frees the close button; the result
    /// text then hides the offer again. TooFewCoins leaves the offer standing, Failed leaves its
    /// text, and outcomes other than these and Succeeded bring the offer back after
    /// resetAfterCancelWaitTime seconds.
    /// </summary>
    private void OnPurchaseEnded(PurchaseOutcome outcome)
    {
        ShowOffer();
        if (outcome == PurchaseOutcome.TooFewCoins) return;
        ShowResultText($"Purchase{outcome}");
        int cents = SharedManagers.transactionManager.TryGetCatalogItemPriceInCents(_mtxBundle!);
        SharedManagers.transactionDecider.TellEnd(new Sale(SaleKind.Gate, Place.Map, "crew_gate_" + _gate.UnlockedLevelName, cents), outcome);
        if (outcome == PurchaseOutcome.Succeeded) OnPaymentDidComplete();
        else if (outcome != PurchaseOutcome.Failed) this.InvokeAsync(resetAfterCancelWaitTime, ShowOffer);
    }

    /// <summary>What was paid for is granted: if a pass was among it, the player sails through.</summary>
    private void OnPaymentDidComplete()
    {
        if (Saved.IsCrewGateCompleted()) UnlockCrewGate(friendsHelped: false, timerCompleted: false);
    }

    private void UnlockCrewGate(bool friendsHelped, bool timerCompleted)
    {
        // The countdown can get here as well as a payment, so a dialog that is already gone must
        // not complete the gate again.
        if (this.Alive() is null) return;
        DialogManager.Answer(this, null);
        Gates.CompleteCrewGate(friendsHelped, timerCompleted);
    }

    // What is seen below the crew

    private void ShowOffer()
    {
        _waitingForResult = false;
        closeButton.Enabled = true;
        resultText.Node.SetActive(false);
        // At most one of the two unlock buttons shows. A free gate takes moneyBuyButton even if
        // its bundle is priced in coins, and needs no bundle on sale.
        bool canOpen = _gate.IsCrewGateFree || HasPass || SharedManagers.catalogManager.Sells(_mtxBundle?.bundleID);
        moneyBuyButton.SetActive(canOpen && UnlockButton == moneyBuyButton);
        coinBuyButton.SetActive(canOpen && UnlockButton == coinBuyButton);
        facebookButton.SetActive(!_gate.IsCrewGateFree && ZibRevSDKManager.Instance.IsAgeCompliant());
    }

    private void ShowResultText(string textKey)
    {
        moneyBuyButton.SetActive(false);
        coinBuyButton.SetActive(false);
        facebookButton.SetActive(false);
        resultText.Node.SetActive(true);
        resultText.Text = DialogManager.Localized(textKey);
    }
}
