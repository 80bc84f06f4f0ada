/*
 * Stands in for advertising by failing each load or show at once. Load and Show both go through
 * Refuse, which raises PlacementEventReceived before they return, so a handler runs inside the
 * caller's own call. The other requests do nothing beyond checking some arguments for null, and no
 * reward or custom action ever comes.
 */
using Extra = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Zonkle.Services.ZibSdk.Ads;

/// <summary>Advertising without a library: whoever loads or shows something hears at once that there is nothing.</summary>
public sealed class DummyAdvertising : IAdvertising
{
    /// <summary>
    /// The empty accessors accept handlers without keeping them, as this event is never raised.
    /// </summary>
    public event Action<CustomAction>? CustomActionReceived { add { } remove { } }

    public event Action<PlacementEvent>? PlacementEventReceived;

    public event Action<Reward>? RewardReceived { add { } remove { } }

    /// <summary>
    /// Drops all handlers, so a later Load or Show reaches nobody until someone subscribes again.
    /// </summary>
    public void Dispose() => PlacementEventReceived = null;

    public bool IsLoaded(string advertisementType, string placement, Extra? extra = null)
    {
        ArgumentNullException.ThrowIfNull(advertisementType);
        ArgumentNullException.ThrowIfNull(placement);
        return false;
    }

    public void Load(string advertisementType, string placement, Extra? extra = null) => Refuse(advertisementType, placement, "loadFinished");

    public void Show(string advertisementType, string placement, Extra? extra = null) => Refuse(advertisementType, placement, "showFinished");

    public void OnAdvertisementImpression(string advertisementType, string identifier, Extra? extra = null)
    {
        ArgumentNullException.ThrowIfNull(advertisementType);
        ArgumentNullException.ThrowIfNull(identifier);
    }

    /// <summary>
    /// Reuses the impression method for its null checks alone.
    /// </summary>
    public void OnAdvertisementClick(string advertisementType, string identifier, Extra? extra = null) => OnAdvertisementImpression(advertisementType, identifier);

    public void SetUserIdentifier(string userIdentifier, Extra? extra = null) { }

    public void Discard(string advertisementType, string identifier, Extra? extra = null) => ArgumentNullException.ThrowIfNull(identifier);

    public void SetCustomProperties(Extra? properties) { }

    public Reward? GetReward(string advertisementType, string placement) => null;

    /// <summary>
    /// The event's constructor throws on a null type or placement, even when nobody listens.
    /// Otherwise the status says "finished" while the error tells that it failed, so handlers must
    /// look at both.
    /// </summary>
    private void Refuse(string advertisementType, string placement, string status) =>
        PlacementEventReceived.Raise(new PlacementEvent(advertisementType, placement, status, new NotSupportedException("Dummy."), placementEventId: ""));
}
