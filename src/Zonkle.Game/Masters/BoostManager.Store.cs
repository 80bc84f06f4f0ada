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

    internal void ReportSuccess(string what, int cents, string centsText)
    {
        ReportPurchase("IAP_PURCHASE", "IAP_SUCCESS", what, centsText);
        MetricsManager.SetPurchaseFields(telemetryLocation, what, "BOOST", cents);
    }

    private void ReportPurchase(string step, string result, string what, string cents) =>
        MetricsManager.SendQZDPCustomEvents("2641", telemetryLocation, step, result, what, cents, "", false);

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
