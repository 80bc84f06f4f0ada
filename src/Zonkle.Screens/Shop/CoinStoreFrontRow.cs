using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;
using Zonkle.Live.Store;

namespace Zonkle.Screens.Shop;

/// <summary>One pack of coins in the store. On sale it holds more coins for the same price.</summary>
public sealed class CoinStoreFrontRow : Component
{
    private const string SaleItemBadgeTextKey = "SaleItemBadgeText";

    // The number of coins: one label when it is the usual one, two for before and now

    public Label priceObject = null!;
    public Label oldPriceObject = null!;
    public Label newPriceObject = null!;

    public Node onSaleBadge = null!;
    public Label saleBadgeLine1 = null!;
    public Label saleBadgeLine2 = null!;

    public Button buyButton = null!;

    /// <summary>The buy button's sprite in a highlighted row; pressed, its name ends in "-pressed".</summary>
    public string highlightedButtonSprite = "";

    /// <summary>Makes the button beat.</summary>
    public TweenPlayer tweenScale = null!;

    public Node normalBackground = null!;
    public Node highlightedBackground = null!;

    /// <summary>Pictures of the packs; the first one is the usual.</summary>
    public SpriteWidget[] icons = [];

    public Template coinPurchaseSuccessPrefab = null!;
    public Template coinPurchaseFailedPrefab = null!;

    private CoinStoreFront _parent = null!;
    private string? _pid;
    private int _quantity;
    private int _oldQuantity;
    private bool _saleItem;
    private int _iconIndex;

    /// <summary>Shows the pack of a product, or a row that sells nothing when there is none.</summary>
    public void SetupRowWithReverseSale(string? productIdentifier, CoinStoreFront parent)
    {
        _parent = parent;
        IACCatalogManager catalog = SharedManagers.catalogManager;
        MTXBundleManager bundles = SharedManagers.mtxBundleManager;
        if (catalog.GetProduct(productIdentifier) is { } product && bundles.GetMTXBundle(productIdentifier) is { } bundle)
        {
            _pid = productIdentifier;
            _quantity = bundle.primaryOffer.quantity;
            string? saleSku = product.IsOnSale() ? product.GetSkuIdentifierUnsafe(useVirtual: false, onSale: true) : null;
            if (bundles.GetMTXBundleForSKU(saleSku) is { } saleBundle && catalog.GetProductIdentifier(saleSku) is { } saleIdentifier)
            {
                _saleItem = true;
                _pid = saleIdentifier;
                (_oldQuantity, _quantity) = (_quantity, saleBundle.primaryOffer.quantity);
            }
            else if (saleSku is not null)
            {
                // The store sells only the sale's pack now, and the tunables don't say what is in it.
                _pid = null;
            }
            buyButton.Caption!.Text = catalog.GetProduct(_pid)?.priceLocale ?? "";
        }
        ShowQuantity(priceObject, _pid is not null && !_saleItem, _quantity);
        ShowQuantity(oldPriceObject, _saleItem, _oldQuantity);
        ShowQuantity(newPriceObject, _saleItem, _quantity);
        Enable(true);
    }

    public void SetupPromotionalItems(bool highlighted, bool showBadge, bool buttonAnim, int iconIndex)
    {
        normalBackground.SetActive(!highlighted);
        highlightedBackground.SetActive(highlighted);
        if (highlighted) buyButton.SetSprites(highlightedButtonSprite, highlightedButtonSprite + "-pressed");
        onSaleBadge.SetActive(showBadge && _saleItem);
        // Multiplied by 100 first, a fifth is exactly 20%. As a share of 1 it would be a little less, and be cut to 19%.
        saleBadgeLine1.Text = $"{(int)(100.0 - 100.0 * _oldQuantity / _quantity)}%";
        saleBadgeLine2.Text = DialogManager.Localized(SaleItemBadgeTextKey);
        tweenScale.Enabled = buttonAnim;
        if (iconIndex >= 0 && iconIndex < icons.Length) _iconIndex = iconIndex;
        for (int i = 0; i < icons.Length; i++) icons[i].Node.SetActive(i == _iconIndex);
    }

    public void Enable(bool enabled) => buyButton.Interactable = enabled && _pid is not null;

    /// <summary>Called by the buy button.</summary>
    public void OnBuyButtonClicked()
    {
        if (_pid is null)
        {
            ShowFailedDialog("MTX_PRODUCT_NOT_AVAILABLE_1");
            return;
        }
        _parent.EnableStore(false);
        SharedManagers.transactionDecider.PurchaseBundle(_pid, GrantCoins, OnPurchaseEnded);
    }

    /// <summary>Gives the coins that are paid for. If the tunables have dropped the pack meanwhile, the player gets what the row showed.</summary>
    private void GrantCoins()
    {
        _quantity = SharedManagers.mtxBundleManager.GetMTXBundle(_pid)?.primaryOffer.quantity ?? _quantity;
        SharedManagers.transactionDecider.coinManager.Deposit(_quantity);
    }

    private void OnPurchaseEnded(PurchaseOutcome outcome)
    {
        _parent.EnableStore(true);
        switch (outcome)
        {
            case PurchaseOutcome.Succeeded:
                DialogManager.SpawnDialog(coinPurchaseSuccessPrefab).Require<CoinPurchaseSuccess>().Setup(_quantity, icons[_iconIndex].Sprite, _parent.OnPurchaseSuccess);
                break;
            case PurchaseOutcome.Canceled:
                ShowFailedDialog("MTX_INSUFFICIENT_BALANCE_WITH_CANCEL");
                break;
            case PurchaseOutcome.Deferred:
                // Whoever tried again would buy them twice.
                ShowFailedDialog("MTX_INSUFFICIENT_BALANCE_WITH_DEFERRED", canRetry: false);
                break;
            default:
                ShowFailedDialog("MTX_INSUFFICIENT_BALANCE_WITH_FAILURE");
                break;
        }
        SharedManagers.transactionDecider.TellEnd(new Sale(SaleKind.Coins, Place.CoinStore, _pid!, _quantity), outcome);
    }

    private void ShowFailedDialog(string textId, bool canRetry = true)
    {
        var dialog = DialogManager.SpawnDialog(coinPurchaseFailedPrefab).Require<CoinPurchaseFailed>();
        dialog.label.Text = DialogManager.Localized(textId);
        if (canRetry) dialog.retryButtonCallback = OnBuyButtonClicked;
    }

    private static void ShowQuantity(Label label, bool isShown, int quantity)
    {
        label.Node.SetActive(isShown);
        label.Text = $"{quantity}";
    }
}
