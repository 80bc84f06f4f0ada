/*
 * Runs a one-time purchase offer on the GUIBoostConfirmationDialog of the same node, which it
 * fills with a boost and a bundle when created. Confirming starts a purchase; a failed, canceled
 * or deferred one puts the offer up again, while a successful one grants the contents and then
 * answers the sheet. Closing and a completed grant both lead to End, which uses up the offer.
 */
namespace Zonkle.Game.Ui;

/// <summary>Offers a lightning strike that an event has brought within reach. Whether it is bought or not, the offer is used up.</summary>
public sealed class BoostUpsellDialog : Component, IBoostUpsellDialog
{
    private const string TelemetryLocation = "EVENT_BOOST_UPSELL";

    private GUIBoostConfirmationDialog _sheet = null!;
    private MTXBundle? _bundle;

    public Action? OnDialogClosed { get; set; }

    public override void OnCreate()
    {
        _sheet = Node.Require<GUIBoostConfirmationDialog>();
        _bundle = SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(StoreItemID.LightningStrike);
        _sheet.SetBoost(SharedManagers.boostManager.GetBoost(Boost.BoostType.RockIt)!, _bundle);
        _sheet.titleLabel.Text = DialogManager.Localized("BoostUpsellTitleID");
        _sheet.OnConfirm += Buy;
        _sheet.OnClose += End;
    }

    private void Buy()
    {
        if (_bundle is null)
        {
            // Without a bundle no purchase starts; only the failure text goes to the sheet.
            _sheet.OfferAgain("PurchaseFailed");
            return;
        }
        SharedManagers.transactionDecider.PurchaseBundle(
            _bundle.bundleID,
            Grant,
            reason => OfferAgain("Boost purchase error: " + reason, "PurchaseFailed", "IAP_FAIL"),
            reason => OfferAgain("Boost purchase canceled: " + reason, "PurchaseCanceled", "IAP_CANCEL"),
            reason => OfferAgain("Boost purchase deferred: " + reason, "PurchaseDeferred", "IAP_DEFERRED"));
    }

    private void Grant()
    {
        SharedManagers.boostManager.telemetryLocation = TelemetryLocation;
        // Answer skips End if the sheet is gone by then, so the offer isn't used up twice.
        SharedManagers.boostManager.GrantBundleContents(_bundle!, () => DialogManager.Answer(_sheet, End), purchase: true);
    }

    private void OfferAgain(string logged, string textKey, string outcome)
    {
        ZDebug.Log(logged);
        // The transaction may answer after the sheet has closed; then only the log and the report
        // remain.
        _sheet.Alive()?.OfferAgain(textKey);
        MetricsManager.SendQZDPCustomEvents("2641", TelemetryLocation, "IAP_PURCHASE", outcome, nameof(StoreItemID.LightningStrike), "", "", false);
    }

    private void End()
    {
        // Saved before the listener is told, so the used-up offer is stored whatever the listener
        // does next.
        PersistedDataManager.instance.DecreaseEventBoostAvailability();
        PersistedDataManager.instance.Save();
        OnDialogClosed?.Invoke();
    }
}
