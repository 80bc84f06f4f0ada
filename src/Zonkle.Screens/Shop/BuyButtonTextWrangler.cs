using Zonkle.Engine.Widgets;
using Zonkle.Game.Boosts;
using Zonkle.Live.Store;

namespace Zonkle.Screens.Shop;

/// <summary>What stands on a button that sells for money: the price, too, unless the player has one in stock, which costs nothing.</summary>
public sealed class BuyButtonTextWrangler : Component
{
    public string defaultButtonID = "BuyBtnID";
    public string buttonIDWithPrice = "BuyBtnWithPrice";
    public Label buttonText = null!;

    private MTXBundle? _bundleForSale;

    public override void OnStart() => UpdateText();

    public void SetBundleForSale(MTXBundle? bundle)
    {
        _bundleForSale = bundle;
        UpdateText();
    }

    public void UpdateText()
    {
        string text = DialogManager.Localized(defaultButtonID);
        bool isForSale = _bundleForSale is not null && BoostManager.GetBoostInventoryCount(_bundleForSale.primaryOffer.GetItemAsBoost()) == 0;
        string? price = isForSale ? SharedManagers.transactionManager.TryGetCatalogItemPriceWithCurrencyAndFormat(_bundleForSale!) : null;
        buttonText.Text = string.IsNullOrEmpty(price) ? text : DialogManager.Localized(buttonIDWithPrice, new() { ["{TEXT}"] = text, ["{PRICE}"] = price });
    }
}
