using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.Results;

/// <summary>Sells another duel with the boss who just won.</summary>
public sealed class BossBattlePurchaseConfirmationDialog : Component
{
    public const string RebattleBundle = "BossRebattle_Single";

    // What the template holds

    public SpriteWidget rival = null!;
    public Label title = null!;
    public Label description = null!;
    public Label boostDescription = null!;

    /// <summary>The two forms of the buy button.</summary>
    public Button moneyBuyButton = null!;
    public Button coinBuyButton = null!;
    public Label coinAmount = null!;
    public BuyButtonTextWrangler buyButtonTextManager = null!;

    public Button noButton = null!;
    public Button closeButton = null!;

    /// <summary>Seconds for which the dialog says that the purchase was cancelled or awaits approval.</summary>
    [Within(0, 60)]
    public float resetAfterCancelWaitTime = 5f;

    // Set by the owner

    public Action? purchaseConfirmedCallback { get; set; }

    public Action? canceledCallback { get; set; }

    private TaskHandle? _reset;

    private static bool PaysWithCoins => SharedManagers.transactionDecider.PaysWithCoins(RebattleBundle);

    /// <summary>The player has a rematch in stock. He paid for it earlier, but the payment was approved only after he had left the duel.</summary>
    public static bool HasOne => BoostManager.GetBoostInventoryCount(Boost.BoostType.BossBattleRetry) > 0;

    public override void OnCreate()
    {
        MTXBundle bundle = SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(StoreItemID.BossRebattle)!;
        bool isPricedInCoins = PaysWithCoins && !HasOne;
        moneyBuyButton.Node.SetActive(!isPricedInCoins);
        coinBuyButton.Node.SetActive(isPricedInCoins);
        coinAmount.Text = $"{SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(bundle.bundleID)}";
        if (HasOne) buyButtonTextManager.defaultButtonID = "MasterCreditUseID";
        buyButtonTextManager.SetBundleForSale(bundle);
    }

    public override void OnStart()
    {
        rival.Sprite = Managers.bossBattleManager.bossMasterPower!.medalSprite;
        LevelManager levels = SharedManagers.levelManager;
        boostDescription.Text = string.Format(DialogManager.Localized("BossBattlePurchaseRoundTextID"), levels.currentLevelSeriesIndex + 1, levels.seriesLevelCount);
        ShowOffer();
    }

    private void ShowOffer()
    {
        title.Text = string.Format(DialogManager.Localized("BossBattlePurchaseTitleID"), Managers.bossBattleManager.bossMasterPower!.GetLocalizedName());
        description.Text = DialogManager.Localized("BossBattlePurchaseBoostID");
    }

    // Called by the dialog's buttons

    public void YesButtonClicked()
    {
        _reset?.Stop();
        if (HasOne)
        {
            Rebattle();
            return;
        }
        if (!PaysWithCoins) ShowProgress("PurchasingID", canGoOn: false);
        SharedManagers.transactionDecider.PurchaseBundle(RebattleBundle, GrantRetry, OnPurchaseEnded);
    }

    public void NoButtonClicked()
    {
        if (noButton.Interactable) DialogManager.Answer(this, canceledCallback);
    }

    private static void GrantRetry() => SharedManagers.boostManager.GrantBoosts(Boost.BoostType.BossBattleRetry, 1, isSeeded: false, isFree: false);

    /// <summary>A player who has left meanwhile keeps what he has bought for the next defeat.</summary>
    private void OnPurchaseEnded(PurchaseOutcome outcome)
    {
        if (this.Alive() is null) return;
        switch (outcome)
        {
            case PurchaseOutcome.Succeeded:
                ZDebug.Log("Payment completed");
                Rebattle();
                break;
            case PurchaseOutcome.Failed:
                ShowProgress("PaymentErrorID", canGoOn: true);
                break;
            case PurchaseOutcome.TooFewCoins:
                EnableButtons(true);
                break;
            default:
                ShowProgress(outcome == PurchaseOutcome.Canceled ? "PaymentCenceledID" : "PurchaseDeferred", canGoOn: true);
                _reset = StartTask(BehaviourExtensions.InvokeAsync(resetAfterCancelWaitTime, ShowOffer));
                break;
        }
    }

    private void Rebattle()
    {
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.BossBattleRetry);
        // The defeat has ended the series, which goes on now, also if the game is closed meanwhile.
        if (SharedManagers.levelManager.currentLevelSeriesIndex is > 0 and var place) PersistedDataManager.instance.SetBossBattleCurrentSeriesIndex(place);
        // Without a life the player couldn't come back to the duel, while starting it over would cost nothing.
        if (!LifeManager.instance.CanPlayLevel(Host.Scenes.CurrentName)) LifeManager.instance.AddLives(1);
        PersistedDataManager.instance.SaveImmediate(true, false);
        DialogManager.Answer(this, purchaseConfirmedCallback);
    }

    private void ShowProgress(string textKey, bool canGoOn)
    {
        title.Text = DialogManager.Localized(textKey);
        description.Text = "";
        EnableButtons(canGoOn);
    }

    private void EnableButtons(bool isEnabled)
    {
        foreach (Button button in (ReadOnlySpan<Button>)[moneyBuyButton, coinBuyButton, noButton, closeButton]) button.Interactable = isEnabled;
    }
}
