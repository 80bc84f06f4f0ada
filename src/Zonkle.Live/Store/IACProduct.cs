namespace Zonkle.Live.Store;

/// <summary>
/// One thing for sale. The platform's store sells it for money under a "physical" SKU, the game itself for coins
/// under a "virtual" one; either may be on sale for a while, with a SKU and a price of its own.
/// </summary>
public sealed class IACProduct(string productIdentifier, string? physicalSkuIdentifier, float price, string? priceLocale)
{
    /// <summary>What <see cref="GetPrice"/> gives where there is no price.</summary>
    public const float NoPrice = -1f;

    public string productIdentifier { get; } = productIdentifier ?? throw new ArgumentNullException(null, "productIdentifier can NOT be null");

    public string? physicalSkuIdentifier { get; } = physicalSkuIdentifier;

    public string? virtualSkuIdentifier { get; set; }

    /// <summary>The price in the store's currency.</summary>
    public float price { get; } = price;

    /// <summary>The same as the player reads it, with the currency.</summary>
    public string? priceLocale { get; } = priceLocale;

    /// <summary>Coins; below 0 the tunables gave no good price, and it is not for sale.</summary>
    public float virtualPrice { get; set; }

    public string? localizedTitle { get; set; }

    public string? localizedDescription { get; set; }

    public string? physicalSkuIdentifierOnSale { get; set; }

    public float priceOnSale { get; set; }

    public string? virtualSkuIdentifierOnSale { get; set; }

    public float virtualPriceOnSale { get; set; }

    /// <summary>Seconds since 1970; negative when there is no sale.</summary>
    public long saleStartTimestamp { get; set; } = -1;

    /// <summary>Seconds since 1970; negative when the sale has no end.</summary>
    public long saleEndTimestamp { get; set; } = -1;

    public bool IsPhysicalGood() => physicalSkuIdentifier is not null;

    public bool IsVirtualGood() => virtualSkuIdentifier is not null;

    public bool Purchasable() => IsPhysicalGood() || IsVirtualGood();

    /// <summary>The price in coins or money. A sale that names none of that kind leaves the regular one in force.</summary>
    public float GetPrice(bool useVirtual, bool onSale)
    {
        if (!(useVirtual ? IsVirtualGood() : IsPhysicalGood())) return NoPrice;
        bool hasSalePrice = onSale && GetSkuIdentifierUnsafe(useVirtual, onSale: true) is not null;
        return useVirtual ? hasSalePrice ? virtualPriceOnSale : virtualPrice : hasSalePrice ? priceOnSale : price;
    }

    /// <summary>The SKU to buy it under; the same rule for sales.</summary>
    public string? GetSkuIdentifier(bool useVirtual, bool onSale)
    {
        string? regular = GetSkuIdentifierUnsafe(useVirtual, onSale: false);
        return regular is not null && onSale ? GetSkuIdentifierUnsafe(useVirtual, onSale: true) ?? regular : regular;
    }

    /// <summary>Exactly the SKU asked for, or null.</summary>
    public string? GetSkuIdentifierUnsafe(bool useVirtual, bool onSale) => (useVirtual, onSale) switch
    {
        (true, true) => virtualSkuIdentifierOnSale,
        (true, false) => virtualSkuIdentifier,
        (false, true) => physicalSkuIdentifierOnSale,
        (false, false) => physicalSkuIdentifier,
    };

    public bool IsOnSale()
    {
        long now = EngineHost.Current.Clock.UnixTime;
        return saleStartTimestamp >= 0 && now > saleStartTimestamp && (saleEndTimestamp < 0 || saleEndTimestamp > now);
    }
}
