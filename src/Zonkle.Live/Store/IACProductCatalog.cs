namespace Zonkle.Live.Store;

/// <summary>All products by their identifier, and which of them share a coin SKU.</summary>
public sealed class IACProductCatalog
{
    private readonly Dictionary<string, IACProduct> _catalog = [];
    private readonly Dictionary<string, List<string>> _virtualSkuToProductIDMap = [];

    public IACProduct? GetProduct(string? productIdentifier) => productIdentifier is null ? null : _catalog.GetValueOrDefault(productIdentifier);

    /// <summary>Replaces a product of that identifier with all that was known of it, its coin price included.</summary>
    public void AddOrUpdateAPhysicalItem(
        string productIdentifier, string physicalSkuIdentifier, float price, string? priceLocale, string? title, string? description) =>
        _catalog[productIdentifier] = new IACProduct(productIdentifier, physicalSkuIdentifier, price, priceLocale)
        {
            localizedTitle = title,
            localizedDescription = description,
        };

    /// <summary>Gives a product a coin price. Where the store sells it too, the store's texts win.</summary>
    public void AddOrUpdateAVirtualItem(string productIdentifier, string virtualSkuIdentifier, float price, string? title, string? description)
    {
        if (!_catalog.TryGetValue(productIdentifier, out IACProduct? product))
            _catalog[productIdentifier] = product = new IACProduct(productIdentifier, null, IACProduct.NoPrice, null);
        product.virtualSkuIdentifier = virtualSkuIdentifier;
        product.virtualPrice = price;
        if (!_virtualSkuToProductIDMap.TryGetValue(virtualSkuIdentifier, out List<string>? sharing))
            _virtualSkuToProductIDMap[virtualSkuIdentifier] = sharing = [];
        if (!sharing.Contains(productIdentifier)) sharing.Add(productIdentifier);
        if (product.IsPhysicalGood()) return;
        product.localizedTitle = title;
        product.localizedDescription = description;
    }

    public IReadOnlyList<string>? GetProductIdsWithSameVirtualSku(string virtualSkuIdentifier) =>
        _virtualSkuToProductIDMap.GetValueOrDefault(virtualSkuIdentifier);

    /// <summary>The product of a coin SKU; of several that share it, the first of those with the shortest identifier.</summary>
    public IACProduct? LocateVirtualProduct(string? virtualSkuIdentifier) =>
        string.IsNullOrEmpty(virtualSkuIdentifier) ? null
        : GetProduct(GetProductIdsWithSameVirtualSku(virtualSkuIdentifier)?.MinBy(identifier => identifier.Length));

    public void CleanUp()
    {
        _catalog.Clear();
        _virtualSkuToProductIDMap.Clear();
    }
}
