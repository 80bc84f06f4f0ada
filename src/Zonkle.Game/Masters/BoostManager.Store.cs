using System.Globalization;

namespace Zonkle.Game.Masters;

/// <summary>How boosts reach the player: one by one, or as a bundle that he has bought or won.</summary>
public sealed partial class BoostManager
{
    /// <summary>Asks before something is bought; without it a purchase begins at once.</summary>
    public Template? purchaseConfirmationDialogTemplate;

    /// <summary>Where the player buys, for reports.</summary>
    public string telemetryLocation { get; set; } = MetricsManager.LocationInSession;

    private static bool PaysWithCoins => SharedManagers.transactionDecider.currencyEnabled;

    /// <summary>The usual amount of a boost.</summary>
    public void GrantBoosts(Boost.BoostType boostType, Action? onCompleteCallback, bool isSeeded) =>
        GrantBoosts(boostType, AddBoostsAmount, onCompleteCallback, isSeeded, isFree: false);

    /// <param name="isSeeded">A gift of the game to learn with.</param>
    /// <param name="isFree">A prize: nobody has paid for it.</param>
    public void GrantBoosts(Boost.BoostType boostType, int boostAmount, Action? onCompleteCallback, bool isSeeded, bool isFree)
    {
        ChangeCount(boostType, boostAmount);
        onCompleteCallback?.Invoke();
        if (isSeeded)
        {
            ReportStock("SOURCE", "SEED", boostType, "False", "", "");
        }
        else if (!isFree)
        {
            Saved.RecordUserHasMonetized();
            StoreItemID item = Boost.GetStoreItemID(boostType);
            int cents = PaysWithCoins ? 0 : SharedManagers.transactionManager.TryGetCatalogItemPriceInCents(item);
            ReportSuccess(boostType.ToString(), cents, cents > 0 ? Text(cents) : "");
            ReportStock("SOURCE", "BUY", boostType, PaysWithCoins.ToString(), PaysWithCoins ? Text(SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(item)) : "", "");
        }
        Saved.SaveImmediate(true, false);
        OnBoostInventoryChanged.Raise(boostType);
    }

    /// <summary>Gives the player all that is in a bundle, and saves.</summary>
    public void GrantBundleContents(MTXBundle bundle, bool purchase)
    {
        if (purchase) Saved.RecordUserHasMonetized();
        string way = purchase ? "BUY" : "GRANT", scene = purchase ? "" : Host.Scenes.CurrentName;
        bool withCoins = purchase && PaysWithCoins;
        string price = withCoins ? Text(SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(bundle.bundleID)) : "";
        foreach (MTXBundleItem item in (MTXBundleItem[])[bundle.primaryOffer, .. bundle.bonusOffers])
        {
            if (!GrantItem(item, showCoins: true)) continue;
            ReportStock("SOURCE", way, item.GetItemAsBoost(), withCoins.ToString(), price, scene);
        }
        Saved.SaveImmediate(true, false);
        if (!purchase) return;
        int cents = SharedManagers.transactionManager.TryGetCatalogItemPriceInCents(bundle);
        ReportSuccess(bundle.bundleID, cents, Text(cents));
    }

    /// <summary>A reward of a live event.</summary>
    public void GrantRewardBundleItem(MTXBundleItem item)
    {
        if (GrantItem(item, showCoins: false)) ReportStock("SOURCE", "EVENT_REWARD", item.GetItemAsBoost(), "", "", "");
        Saved.Save();
    }

    /// <summary>False for what is no boost.</summary>
    private bool GrantItem(MTXBundleItem item, bool showCoins)
    {
        Boost.BoostType boostType = item.GetItemAsBoost();
        switch (boostType)
        {
            case Boost.BoostType.Unknown:
                return false;
            case Boost.BoostType.CoinsDeferred:
                SharedManagers.transactionDecider.coinManager.Deposit(item.quantity);
                if (showCoins) NativeAlertHelper.ShowNativeAlert("", DialogManager.Localized("MTX_COIN_DEFERRED_GRANTED"));
                return true;
            default:
                ChangeCount(boostType, item.quantity);
                OnBoostInventoryChanged.Raise(boostType);
                return true;
        }
    }

    private void ReportSuccess(string what, int cents, string centsText)
    {
        ReportPurchase("IAP_PURCHASE", "IAP_SUCCESS", what, centsText);
        MetricsManager.SetPurchaseFields(telemetryLocation, what, "BOOST", cents);
    }

    private void ReportPurchase(string step, string result, string what, string cents) =>
        MetricsManager.SendQZDPCustomEvents("2641", telemetryLocation, step, result, what, cents, "", false);

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
