/*
 * Runs the offer that stands between a lost board and the end of the level. ShowPointOfLossDialog
 * tries the free boost first, then the normal dialog, and ends the game if neither can be shown.
 * Spawn stores the bundle and the callback that uses the boost; the purchase and Grant work from
 * these two fields, so they must stay set until the offer is decided. A payment that succeeds
 * leads through Grant to the callback, while one that fails leaves the dialog and both fields for
 * another try.
 */
namespace Zonkle.Game.Store;

/// <summary>
/// The last offer before a level is lost: a boost that saves it, from the player's stock or for sale. During some live
/// events the first one is free.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class PointOfLossPurchaseManager : Component, IPointOfLossOffers
{
    // Settings. Without a dialog a level is lost at once.

    public Template? pointOfLossDialogTemplate;

    /// <summary>For offers with something on top.</summary>
    public Template? pointOfLossBundleDialogTemplate;

    public Template? pointOfLossFreeBoostDialogTemplate;
    public Template? freeBoostGrantedDialogTemplate;
    public string freeBoostGrantedLine1 = "EventFreeBoostProgressiveLine1";
    public string freeBoostGrantedLine2 = "EventFreeBoostProgressiveLine2";
    public string freeBoostGrantedButtonText = "EventSummaryDialogButton";
    public Boost.BoostType freeBoostType = Boost.BoostType.EggNet;

    // State

    private GUIPointOfLossDialog? _pointOfLossDialog;
    private MTXBundle? _pointOfLossBundle;
    private Action? _pointOfLossPurchaseSuccessCallback;
    private Action<string>? _insufficientBalanceCallback;
    /// <summary>
    /// Lives as long as this component and isn't saved.
    /// </summary>
    private bool _hasReceivedEventFreeBoost;

    private static BoostManager Boosts => SharedManagers.boostManager;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    // The offer

    /// <summary>Offers a rescue. Exactly one of the callbacks follows: the boost is in stock and may be used, or the level is lost.</summary>
    public void ShowPointOfLossDialog(PointOfLossType lossType, Boost.BoostType polBoostType, Action useBoostCallback, Action endGameCallback)
    {
        StoreItemID item = Boost.GetStoreItemID(polBoostType);
        // Spawn is part of the condition: without a template or a bundle for the gift, the normal
        // offer below gets its turn.
        if (polBoostType == freeBoostType && !_hasReceivedEventFreeBoost && IsFreeBoostEvent()
            && Spawn(pointOfLossFreeBoostDialogTemplate, SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(item), useBoostCallback) is { } gift)
        {
            gift.Activate(lossType, GrantFreeBoost, null, _pointOfLossBundle!);
            return;
        }
        // In a boss battle nothing is sold, but the free boost above may still appear.
        if (Managers.bossBattleManager.isBossBattleActive)
        {
            endGameCallback();
            return;
        }
        if (_pointOfLossDialog.Alive() is not null) return;

        // A boost in stock is shown as a bundle of its own; otherwise the offer for sale depends
        // on the scene.
        MTXBundle? bundle = BoostManager.GetBoostInventoryCount(polBoostType) > 0
            ? SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(item)
            : SharedManagers.mtxBundleManager.GetPointOfLossBundleOffer(item, Host.Scenes.CurrentName);
        // A missing bundle selects the plain template, but Spawn then returns null and the level
        // is lost at once.
        if (Spawn(bundle?.IsSingleItem() == false ? pointOfLossBundleDialogTemplate : pointOfLossDialogTemplate, bundle, useBoostCallback) is not { } dialog)
        {
            endGameCallback();
            return;
        }
        Managers.soundManager.PointOfLoss();
        dialog.Activate(lossType, Accept, Decline, bundle!);
        // The coin store opens; its dialog is ready to buy again behind it.
        _insufficientBalanceCallback = _ => _pointOfLossDialog.Alive()?.Activate(lossType, Accept, Decline, bundle!);

        void Accept()
        {
            // The stock is counted again when the player answers. If there is a boost, nothing is
            // bought or granted, and the board just uses it.
            if (BoostManager.GetBoostInventoryCount(polBoostType) <= 0) PurchasePointOfLossBundle();
            else End(useBoostCallback);
        }

        void Decline() => End(endGameCallback);
    }

    /// <summary>Ends the dialog, if it hasn't ended itself.</summary>
    public void DestroyPointOfLossDialog()
    {
        if (_pointOfLossDialog.Alive() is { } dialog) DialogManager.Answer(dialog, null);
        _pointOfLossDialog = null;
    }

    private GUIPointOfLossDialog? Spawn(Template? template, MTXBundle? bundle, Action useBoostCallback)
    {
        // Returns before the fields are touched, so a failed attempt leaves an earlier offer as it
        // was.
        if (template is null || bundle is null) return null;
        (_pointOfLossBundle, _pointOfLossPurchaseSuccessCallback) = (bundle, useBoostCallback);
        return _pointOfLossDialog = DialogManager.SpawnDialog(template).Require<GUIPointOfLossDialog>();
    }

    private void End(Action answer)
    {
        // The answer comes last, when dialog and fields are cleared; if it makes a new offer, that
        // one's fields aren't wiped.
        DestroyPointOfLossDialog();
        (_pointOfLossBundle, _pointOfLossPurchaseSuccessCallback) = (null, null);
        answer();
    }

    // Buying

    public void PurchasePointOfLossBundle()
    {
        // Grant and End clear the bundle, so a late press after either buys nothing.
        if (_pointOfLossBundle is not { } bundle) return;
        SharedManagers.transactionDecider.PurchaseBundle(
            bundle.bundleID, OnPointOfLossPaymentCompleted, OnPointOfLossPaymentError, OnPointOfLossPaymentCancelled, OnPointOfLossPaymentDeferred, _insufficientBalanceCallback);
    }

    private void OnPointOfLossPaymentCompleted()
    {
        // With coins this runs inside PurchaseBundle, where an exception gives the coins back.
        // Saving comes last so that it covers both the goods and the recorded purchase.
        _pointOfLossDialog.Alive()?.ResultSuccess();
        Grant(purchase: true);
        Saved.RecordPOLPurchase();
        Saved.SaveImmediate(true, false);
    }

    /// <summary>
    /// Like cancelling and deferring, this keeps the bundle and the callback, so the player can try
    /// again or decline.
    /// </summary>
    private void OnPointOfLossPaymentError(string reason)
    {
        Report("IAP_FAIL");
        _pointOfLossDialog.Alive()?.ResultError();
    }

    private void OnPointOfLossPaymentCancelled(string reason)
    {
        Report("IAP_CANCEL");
        _pointOfLossDialog.Alive()?.ResultCancel();
    }

    private void OnPointOfLossPaymentDeferred(string reason)
    {
        Report("IAP_DEFERRED");
        _pointOfLossDialog.Alive()?.ResultDefer();
    }

    private void Report(string outcome) => MetricsManager.SendQZDPCustomEvents(
        "2641", MetricsManager.LocationPointOfLoss, "IAP_PURCHASE", outcome, _pointOfLossBundle?.bundleID ?? "", "", "", false);

    // Granting

    private bool IsFreeBoostEvent() => GameDataTunables.IsGameDataTunablesEnabled() && GameDataTunables.GetEventFreeBoostEnabled(Host.Scenes.CurrentName);

    private void GrantFreeBoost()
    {
        // Only the dialog goes here; End would also clear the bundle that Grant needs. The flag is
        // set before Grant because the callback runs in there, and an offer it makes must not be
        // free again.
        DestroyPointOfLossDialog();
        freeBoostGrantedDialogTemplate?.Instantiate<GenericAlertDialog>().SetText(freeBoostGrantedLine1, freeBoostGrantedLine2, freeBoostGrantedButtonText);
        _hasReceivedEventFreeBoost = true;
        Grant(purchase: false);
    }

    /// <summary>Puts the bundle into the player's stock and lets the board use what saves the level.</summary>
    private void Grant(bool purchase)
    {
        Boosts.telemetryLocation = MetricsManager.LocationPointOfLoss;
        Boosts.GrantBundleContents(_pointOfLossBundle!, null, purchase);
        // Copied before the fields are cleared and called last, so that the callback may start
        // another offer.
        Action? useBoost = _pointOfLossPurchaseSuccessCallback;
        (_pointOfLossBundle, _pointOfLossPurchaseSuccessCallback) = (null, null);
        useBoost?.Invoke();
    }
}
