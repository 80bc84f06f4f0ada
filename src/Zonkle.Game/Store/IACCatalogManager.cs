namespace Zonkle.Game.Store;

/// <summary>The store's goods. There are none yet, and nobody has to wait for them.</summary>
public sealed class IACCatalogManager : Component
{
    public bool ReadyForSale() => true;

    public bool IsPurchaseInProgress() => false;
}
