using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Screens.Dialogs;

namespace Zonkle.Screens.Results;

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
    private Action? _offer;
    private bool _hasReceivedEventFreeBoost;

    private static BoostManager Boosts => SharedManagers.boostManager;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    public override void OnStart()
    {
        // What still rolls may decide the level behind an offer: nothing is left to save then. What is being bought just now goes into the stock.
        Managers.feverManager.OnFeverModeChanged += _ => End();
        Managers.boardManager.OnLevelEnded += (_, _) => End();
    }

    // The offer

    /// <summary>Offers a rescue. One of the callbacks follows: the boost is in stock and may be used, or the level is lost. None does if the level is decided meanwhile.</summary>
    public void ShowPointOfLossDialog(PointOfLossType lossType, Boost.BoostType polBoostType, Action useBoostCallback, Action endGameCallback)
    {
        StoreItemID item = Boost.GetStoreItemID(polBoostType);
        if (polBoostType == freeBoostType && !_hasReceivedEventFreeBoost && IsFreeBoostEvent()
            && Spawn(pointOfLossFreeBoostDialogTemplate, SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(item), useBoostCallback) is { } gift)
        {
            gift.Activate(lossType, GrantFreeBoost, null, _pointOfLossBundle!.bundleID);
            return;
        }
        if (Managers.bossBattleManager.isBossBattleActive)
        {
            endGameCallback();
            return;
        }
        if (_pointOfLossDialog.Alive() is not null) return;

        bool hasOne = BoostManager.GetBoostInventoryCount(polBoostType) > 0;
        MTXBundle? bundle = hasOne
            ? SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(item)
            : SharedManagers.mtxBundleManager.GetPointOfLossBundleOffer(item, Host.Scenes.CurrentName);
        if (!hasOne && !SharedManagers.catalogManager.Sells(bundle?.bundleID)) bundle = null;
        if (Spawn(bundle?.IsSingleItem() == false ? pointOfLossBundleDialogTemplate : pointOfLossDialogTemplate, bundle, useBoostCallback) is not { } dialog)
        {
            endGameCallback();
            return;
        }
        Managers.soundManager.PointOfLoss();
        _offer = () =>
        {
            dialog.Activate(lossType, Accept, Decline, bundle!.bundleID);
            dialog.buyButtonTextManager.SetBundleForSale(bundle);
            dialog.ShowBundleBonusContents(bundle);
        };
        _offer();

        void Accept()
        {
            if (BoostManager.GetBoostInventoryCount(polBoostType) <= 0) PurchasePointOfLossBundle();
            else End(useBoostCallback);
        }

        void Decline() => End(endGameCallback);
    }

    /// <summary>Ends the dialog, if it hasn't ended itself.</summary>
    public void DestroyPointOfLossDialog()
    {
        _pointOfLossDialog.Alive()?.DoDestroy();
        _pointOfLossDialog = null;
    }

    private GUIPointOfLossDialog? Spawn(Template? template, MTXBundle? bundle, Action useBoostCallback)
    {
        if (template is null || bundle is null) return null;
        (_pointOfLossBundle, _pointOfLossPurchaseSuccessCallback) = (bundle, useBoostCallback);
        return _pointOfLossDialog = DialogManager.SpawnDialog(template).Require<GUIPointOfLossDialog>();
    }

    private void End(Action? answer = null)
    {
        DestroyPointOfLossDialog();
        (_pointOfLossBundle, _pointOfLossPurchaseSuccessCallback) = (null, null);
        answer?.Invoke();
    }

    // Buying

    public void PurchasePointOfLossBundle()
    {
        if (_pointOfLossBundle is not { } bundle) return;
        SharedManagers.transactionDecider.PurchaseBundle(
            bundle.bundleID,
            () =>
            {
                Grant(bundle, purchase: true);
                Saved.RecordPOLPurchase();
            },
            OnPurchaseEnded);
    }

    private void OnPurchaseEnded(PurchaseOutcome outcome)
    {
        if (outcome is PurchaseOutcome.Failed or PurchaseOutcome.Canceled or PurchaseOutcome.Deferred)
            SharedManagers.transactionDecider.TellEnd(new Sale(SaleKind.Boosts, Place.PointOfLoss, _pointOfLossBundle?.bundleID ?? ""), outcome);
        Action ended = outcome switch
        {
            PurchaseOutcome.Succeeded => OnPointOfLossPaymentCompleted,
            PurchaseOutcome.Failed => OnPointOfLossPaymentError,
            PurchaseOutcome.Canceled => OnPointOfLossPaymentCancelled,
            PurchaseOutcome.Deferred => OnPointOfLossPaymentDeferred,
            _ => InsufficientBalance,
        };
        ended();
    }

    private void OnPointOfLossPaymentCompleted()
    {
        _pointOfLossDialog.Alive()?.ResultSuccess();
        UseBoost();
    }

    private void OnPointOfLossPaymentError() => _pointOfLossDialog.Alive()?.ResultError();

    private void OnPointOfLossPaymentCancelled() => _pointOfLossDialog.Alive()?.ResultCancel();

    private void OnPointOfLossPaymentDeferred() => _pointOfLossDialog.Alive()?.ResultDefer();

    /// <summary>The coin store opens, and the dialog is ready to buy again behind it.</summary>
    private void InsufficientBalance()
    {
        if (_pointOfLossDialog.Alive() is not null) _offer!();
    }

    // Granting

    private bool IsFreeBoostEvent() => GameDataTunables.IsGameDataTunablesEnabled() && GameDataTunables.GetEventFreeBoostEnabled(Host.Scenes.CurrentName);

    private void GrantFreeBoost()
    {
        DestroyPointOfLossDialog();
        freeBoostGrantedDialogTemplate?.Instantiate<GenericAlertDialog>().SetText(freeBoostGrantedLine1, freeBoostGrantedLine2, freeBoostGrantedButtonText);
        _hasReceivedEventFreeBoost = true;
        Grant(_pointOfLossBundle!, purchase: false);
        UseBoost();
    }

    private static void Grant(MTXBundle bundle, bool purchase)
    {
        Boosts.telemetryLocation = Place.PointOfLoss;
        Boosts.GrantBundleContents(bundle, purchase);
    }

    /// <summary>What saves the level is in stock: the board takes it from there.</summary>
    private void UseBoost()
    {
        Action? useBoost = _pointOfLossPurchaseSuccessCallback;
        (_pointOfLossBundle, _pointOfLossPurchaseSuccessCallback) = (null, null);
        useBoost?.Invoke();
    }
}
