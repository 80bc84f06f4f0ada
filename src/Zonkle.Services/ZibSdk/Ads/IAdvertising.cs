using Extra = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Zonkle.Services.ZibSdk.Ads;

/// <summary>The maker's advertising: every request is answered later by events, on the main thread.</summary>
public interface IAdvertising : IDisposable
{
    event Action<CustomAction>? CustomActionReceived;

    event Action<PlacementEvent>? PlacementEventReceived;

    event Action<Reward>? RewardReceived;

    bool IsLoaded(string advertisementType, string placement, Extra? extra = null);

    void Load(string advertisementType, string placement, Extra? extra = null);

    void Show(string advertisementType, string placement, Extra? extra = null);

    void OnAdvertisementImpression(string advertisementType, string identifier, Extra? extra = null);

    void OnAdvertisementClick(string advertisementType, string identifier, Extra? extra = null);

    void SetUserIdentifier(string userIdentifier, Extra? extra = null);

    void Discard(string advertisementType, string identifier, Extra? extra = null);

    void SetCustomProperties(Extra? properties);

    /// <summary>What the player has earned there and not yet been told of; null for nothing.</summary>
    Reward? GetReward(string advertisementType, string placement);
}
