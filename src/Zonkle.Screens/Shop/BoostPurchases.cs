using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;

namespace Zonkle.Screens.Shop;

/// <summary>Sells boosts and plays with Masters. Their managers know how to give them out, but nothing of a shop.</summary>
public static class BoostPurchases
{
    private static TransactionDecider Shop => SharedManagers.transactionDecider;

    /// <summary>Offers a boost for sale. A dialog that is open already keeps its own offer.</summary>
    /// <param name="location">Where the player buys, for reports.</param>
    /// <param name="endCallback">Hears how each try to buy it ended.</param>
    /// <param name="cancelOnClose">Whether leaving the offer counts as a cancelled purchase.</param>
    public static void GetMoreBoosts(
        this BoostManager boosts, Boost.BoostType boostType, string location, Action<PurchaseOutcome>? endCallback = null,
        bool cancelOnClose = false, bool noConfirmationWindow = false)
    {
        var sale = new Sale(SaleKind.Boosts, location, $"{boostType}");
        boosts.telemetryLocation = location;
        Shop.TellOffer(sale);
        if (boosts.Host.Scenes.FindComponent<GUIBoostConfirmationDialog>() is not null) return;
        if (SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(Boost.GetStoreItemID(boostType)) is not { } bundle)
        {
            ZDebug.LogError($"No bundle sells {boostType}.");
            endCallback?.Invoke(PurchaseOutcome.Failed);
            return;
        }
        if (!SharedManagers.catalogManager.Sells(bundle.bundleID))
        {
            NativeAlertHelper.ShowNativeAlert("", DialogManager.Localized("MTX_PRODUCT_NOT_AVAILABLE_1"));
            endCallback?.Invoke(PurchaseOutcome.Failed);
            return;
        }
        if (boosts.purchaseConfirmationDialogTemplate is null || noConfirmationWindow)
        {
            DoBoostBundlePurchase(boosts, bundle, OnPurchaseEnded);
            return;
        }

        bool isBought = false;
        var dialog = DialogManager.SpawnDialog(boosts.purchaseConfirmationDialogTemplate).Require<GUIBoostConfirmationDialog>();
        dialog.SetBoost(boosts.GetBoost(boostType)!, bundle);
        dialog.OnConfirm += () => DoBoostBundlePurchase(boosts, bundle, outcome =>
        {
            isBought = outcome == PurchaseOutcome.Succeeded;
            dialog.Alive()?.ShowOutcome(outcome);
            OnPurchaseEnded(outcome);
        });
        dialog.OnClose += () =>
        {
            if (isBought) return;
            if (cancelOnClose) endCallback?.Invoke(PurchaseOutcome.Canceled);
            Shop.TellDeclined(sale);
        };

        void OnPurchaseEnded(PurchaseOutcome outcome)
        {
            endCallback?.Invoke(outcome);
            Shop.TellEnd(sale, outcome);
        }
    }

    private static void DoBoostBundlePurchase(BoostManager boosts, MTXBundle bundle, Action<PurchaseOutcome> ended) =>
        Shop.PurchaseBundle(bundle.bundleID, () => boosts.GrantBundleContents(bundle, purchase: true), ended);

    /// <summary>Buys plays with a Master who is not met yet.</summary>
    public static void BuyCredit(this MasterPowersManager masters, MasterPower power)
    {
        if (power.creditsBundleID.Length == 0) ZDebug.LogError($"Credit bundle ID is not set for master power: {power.Node.Name}", masters);
        // Nobody should pay for an unknown number of plays.
        else if (SharedManagers.mtxBundleManager.GetMTXBundle(power.creditsBundleID) is not { } bundle) ZDebug.LogError($"Credit bundle is null: {power.creditsBundleID}", masters);
        else Shop.PurchaseBundle(power.creditsBundleID, () => masters.ModifyCreditCount(power, bundle.primaryOffer.quantity));
    }
}
