namespace Zonkle.Game.Store;

/// <summary>Everything that the store sells, as bundles. There are none yet.</summary>
public sealed class MTXBundleManager : Component
{
    public MTXBundle? GetMTXBundle(string bundleID) => null;

    /// <summary>The bundle that sells nothing but this.</summary>
    public MTXBundle? GetSingleItemMTXBundle(StoreItemID itemID) => null;
}
