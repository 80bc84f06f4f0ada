/*
 * Runs the panel that offers one Master. Show fills it, subscribes to changes of the credits and
 * hides what lies behind; Hide undoes both. UpdateButtons picks the button's form from the credit
 * count and the way of payment: when the panel opens, when the credits change and once the shop is
 * ready. The panel spends no credit itself: using one closes it and leaves the rest to the
 * caller's callback.
 */
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.LevelStart;

/// <summary>Offers a Master for one level: what he can do, how many plays with him the player has, and a way to use or buy one.</summary>
public sealed class ConsumableMasterDescription : Component
{
    public Label masterNameLabel = null!;
    public Label descriptionLabel = null!;
    public SpriteWidget previewSprite = null!;
    public Label creditCounterLabel = null!;

    // Two forms of the one button

    public Node singleTextButton = null!;
    public Label singleTextButtonLabel = null!;
    public Node coinButton = null!;
    public Label coinButtonBuyLabel = null!;
    public Label coinButtonPriceLabel = null!;

    /// <summary>What stands behind the panel and can't be reached while it is open.</summary>
    public List<Node> hiddenMeanwhile = [];

    /// <summary>The colour of the power's name within its description.</summary>
    public Color textHighlightColor = new(255, 235, 4);

    private MasterPower _masterPower = null!;
    private Action? _useCallback;
    private Action? _cancelCallback;

    private static TransactionDecider Shop => SharedManagers.transactionDecider;

    /// <summary>
    /// Read anew each time, and only valid after Show has set the Master.
    /// </summary>
    private int Credits => MasterPowersManager.GetCreditCount(_masterPower);

    public override void OnDestroy() => StopListening();

    public void Show(MasterPower masterPower, Action? useCallback, Action? cancelCallback)
    {
        // Show can come again without a Hide in between, and a second subscription would update
        // the count twice.
        StopListening();
        (_masterPower, _useCallback, _cancelCallback) = (masterPower, useCallback, cancelCallback);
        masterNameLabel.Text = masterPower.GetLocalizedName();
        // The default colour gives [FFEB04], which holds for the power's name until the [-] behind
        // it.
        string highlight = $"[{textHighlightColor.R:X2}{textHighlightColor.G:X2}{textHighlightColor.B:X2}]";
        descriptionLabel.Text = DialogManager.Localized(masterPower.masterName + "PowerDescriptionID", new() { ["{MASTER_POWER}"] = $"{highlight}{masterPower.GetLocalizedPowerName()}[-]" });
        previewSprite.Sprite = masterPower.powerPreviewSprite;
        UpdateCreditCount();
        Managers.masterPowersManager.OnCreditsInventoryChanged += UpdateCreditCount;
        ShowPanel(true);
        // Soon after the start of the game the shop may open behind this panel.
        this.InvokeWhenConditionIsTrue(UpdateButtons, SharedManagers.catalogManager.ReadyForSale);
    }

    public void Hide()
    {
        StopListening();
        ShowPanel(false);
    }

    // Called by the panel's buttons

    public void BuyOrUseCredit()
    {
        // With no credit left the click buys one and the panel stays open; a change of the credits
        // then turns the button into the one for use.
        if (Credits == 0)
        {
            Managers.masterPowersManager.BuyCredit(_masterPower);
            return;
        }
        Hide();
        _useCallback?.Invoke();
    }

    public void Cancel()
    {
        // Closed first, so that a callback which shows the panel again isn't undone.
        Hide();
        _cancelCallback?.Invoke();
    }

    private void UpdateCreditCount()
    {
        creditCounterLabel.Text = $"{Credits}";
        UpdateButtons();
    }

    private void UpdateButtons()
    {
        // Two credits show the text button for use. No credit, with the bundle on sale, shows the
        // coin button if it is paid in coins, else the text button with a price. No credit and no
        // sale hide both.
        bool canHire = Credits > 0 || SharedManagers.catalogManager.Sells(_masterPower.creditsBundleID);
        bool isPaidInCoins = Credits == 0 && Shop.PaysWithCoins(_masterPower.creditsBundleID);
        coinButton.SetActive(canHire && isPaidInCoins);
        singleTextButton.SetActive(canHire && !isPaidInCoins);
        if (isPaidInCoins)
        {
            coinButtonBuyLabel.Text = DialogManager.Localized("CurrencyBuyButton");
            coinButtonPriceLabel.Text = $"{SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(_masterPower.creditsBundleID)}";
        }
        else if (Credits > 0) singleTextButtonLabel.Text = DialogManager.Localized("MasterCreditUseID");
        else if (SharedManagers.mtxBundleManager.GetMTXBundle(_masterPower.creditsBundleID) is { } bundle)
        {
            string price = SharedManagers.transactionManager.TryGetCatalogItemPriceWithCurrencyAndFormat(bundle) ?? "";
            singleTextButtonLabel.Text = DialogManager.Localized("BuyBtnWithPrice", new() { ["{TEXT}"] = DialogManager.Localized("CurrencyBuyButton"), ["{PRICE}"] = price });
        }
    }

    private void ShowPanel(bool isShown)
    {
        Node.SetActive(isShown);
        // Closing the panel turns all of these on, whatever they were before it opened.
        foreach (Node node in hiddenMeanwhile) node.SetActive(!isShown);
    }

    private void StopListening()
    {
        // This may run with nothing subscribed, as on a first Show; removing a missing handler
        // does nothing.
        if (Managers.InstanceInitialized()) Managers.masterPowersManager.OnCreditsInventoryChanged -= UpdateCreditCount;
    }
}
