using Zonkle.Engine.Widgets;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.Hearts;

/// <summary>Sells a refill to a player who has no life left. What became of a purchase stands where the title was.</summary>
public sealed partial class GUILifeBankDialog
{
    private const string RefillBundle = "MoreLives_Single";

    private enum SaleStep { Offered, Running, Ended }

    /// <summary>The two forms of the buy button.</summary>
    public Node moneyBuyButton = null!;
    public BuyButtonTextWrangler buyButtonTextManager = null!;
    public Node coinBuyButton = null!;

    /// <summary>How many lives a refill brings.</summary>
    public Label refillText = null!;
    public Label coinAmount = null!;

    /// <summary>Seconds after which a cancelled purchase is offered again.</summary>
    [Within(0, 60)] public float resetAfterCancelWaitTime = 5f;

    private SaleStep _sale;

    private static bool PaysWithCoins => SharedManagers.transactionDecider.PaysWithCoins(RefillBundle);

    private static Sale Refill => new(SaleKind.Lives, telemetryLocation, "more_lives_5", SharedManagers.transactionManager.TryGetCatalogItemPriceInCents(StoreItemID.MoreLives));

    private static bool HasRefillInStore => BoostManager.GetBoostInventoryCount(Boost.BoostType.ExtraLivesDeferred) > 0;

    private void ShowPrice()
    {
        coinAmount.Text = $"{SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(RefillBundle)}";
        buyButtonTextManager.SetBundleForSale(SharedManagers.mtxBundleManager.GetMTXBundle(RefillBundle));
    }

    /// <summary>Called by both forms of the buy button.</summary>
    public void OnMoreLivesButtonRelease()
    {
        if (_sale != SaleStep.Offered || this.Alive() is null) return;
        if (HasRefillInStore)
        {
            SharedManagers.boostManager.ActivateBoost(Boost.BoostType.ExtraLivesDeferred);
            PersistedDataManager.instance.Save();
            Show(SaleStep.Ended, "LifeBankDialogPurchaseSucceeded");
        }
        else
        {
            if (!PaysWithCoins) Show(SaleStep.Running, "LifeBankDialogPurchasing");
            SharedManagers.transactionDecider.PurchaseBundle(RefillBundle, GrantRefill, OnPurchaseEnded);
        }
        TellVideo(VideoStep.BoughtInstead);
    }

    private static void GrantRefill()
    {
        PersistedDataManager.instance.RecordLifePacksPurchase();
        Lives.AddLives(LifeManager.CalculateMaxLives());
    }

    private void OnPurchaseEnded(PurchaseOutcome outcome)
    {
        SharedManagers.transactionDecider.TellEnd(Refill, outcome);
        if (outcome == PurchaseOutcome.TooFewCoins) return;
        if (outcome == PurchaseOutcome.Succeeded) OnPaymentDidComplete();
        if (this.Alive() is null) return;
        Show(SaleStep.Ended, $"LifeBankDialogPurchase{outcome}");
        if (outcome != PurchaseOutcome.Canceled) return;
        // In real time: the dialog may lie over a paused level.
        double end = Clock.RealTime + resetAfterCancelWaitTime;
        this.InvokeWhenConditionIsTrue(OfferAgain, () => Clock.RealTime >= end);
    }

    private void OnPaymentDidComplete()
    {
        OnLivesAdded.Raise();
        // After a purchase with coins there is nothing more to say.
        if (PaysWithCoins) DialogManager.Answer(this, OnClose);
    }

    private void OfferAgain()
    {
        _sale = SaleStep.Offered;
        OnUpdateUI();
    }

    private void Show(SaleStep step, string textKey)
    {
        _sale = step;
        closeButton.Interactable = step != SaleStep.Running;
        titleText.Text = DialogManager.Localized(textKey);
        OnUpdateUI();
    }
}
