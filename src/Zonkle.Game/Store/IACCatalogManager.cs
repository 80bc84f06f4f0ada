namespace Zonkle.Game.Store;

/// <summary>The store's goods. There are none yet, and nobody has to wait for them.</summary>
public static class IACCatalogManager
{
    public static bool ReadyForSale() => true;
}
