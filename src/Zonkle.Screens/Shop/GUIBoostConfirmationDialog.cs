using Zonkle.Engine.Widgets;
using Zonkle.Game.Boosts;
using Zonkle.Live.Store;

namespace Zonkle.Screens.Shop;

/// <summary>Sells one boost, and tells how the purchase went.</summary>
public sealed class GUIBoostConfirmationDialog : Component
{
    public Button closeButton = null!;
    public Label resultText = null!;
    public Label titleLabel = null!;
    public Label bodyLabel = null!;
    public SpriteWidget boostIcon = null!;

    /// <summary>The two forms of the buy button.</summary>
    public Node moneyBuyButton = null!;
    public BuyButtonTextWrangler buyButtonTextManager = null!;
    public Node coinBuyButton = null!;
    public Label coinAmount = null!;

    public event Action? OnConfirm;

    public event Action? OnClose;

    private string? _bundleID;

    private bool PaysWithCoins => SharedManagers.transactionDecider.PaysWithCoins(_bundleID);

    private Node BuyButton => PaysWithCoins ? coinBuyButton : moneyBuyButton;

    public override void OnCreate() => resultText.Node.SetActive(false);

    /// <param name="bundle">What is sold; null when the store has nothing of the kind.</param>
    public void SetBoost(Boost boost, MTXBundle? bundle)
    {
        _bundleID = bundle?.bundleID;
        moneyBuyButton.SetActive(!PaysWithCoins);
        coinBuyButton.SetActive(PaysWithCoins);
        titleLabel.Text = DialogManager.Localized(boost.purchaseConfirmationTitle);
        bodyLabel.Text = DialogManager.Localized(boost.purchaseConfirmationDescription);
        boostIcon.Sprite = boost.largeIconSpriteName.Length > 0 ? boost.largeIconSpriteName : boost.iconSpriteName;
        buyButtonTextManager.SetBundleForSale(bundle);
        if (bundle is null) return;
        coinAmount.Text = $"{SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(bundle.bundleID)}";
    }

    // Results

    /// <summary>Closes the dialog after a purchase with coins; after one in the store it tells how that ended.</summary>
    public void ShowOutcome(PurchaseOutcome outcome)
    {
        if (outcome == PurchaseOutcome.Succeeded && PaysWithCoins) DialogManager.Answer(this, null);
        else if (outcome != PurchaseOutcome.TooFewCoins) ShowResult($"Purchase{outcome}", isFinal: true);
    }

    /// <summary>For an offer that doesn't come back: lets the player try once more.</summary>
    public void OfferAgain(PurchaseOutcome outcome)
    {
        ShowOutcome(outcome);
        BuyButton.SetActive(true);
        resultText.Node.SetActive(false);
        titleLabel.Text = resultText.Text;
    }

    private void ShowResult(string textKey, bool isFinal)
    {
        BuyButton.SetActive(false);
        resultText.Node.SetActive(true);
        resultText.Text = DialogManager.Localized(textKey);
        closeButton.Enabled = isFinal;
    }

    // Called by the dialog's buttons

    public void OnBuyButtonRelease()
    {
        if (!PaysWithCoins) ShowResult("PurchaseInProgress", isFinal: false);
        OnConfirm.Raise();
    }

    public void OnCloseButtonRelease()
    {
        if (closeButton.Enabled) DialogManager.Answer(this, OnClose);
    }
}
