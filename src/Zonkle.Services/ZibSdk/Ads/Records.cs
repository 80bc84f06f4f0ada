/*
 * Holds the data that advertising events carry: an action, the progress of a placement, or a
 * reward. The constructors reject missing required texts, so handlers need no null checks for
 * them, and the properties can't be set afterwards. Each class writes itself as JSON through
 * WriteObject, and ToString puts a type mark before that JSON.
 */
using Zonkle.Services.ZibSdk.Json;
using Extra = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Zonkle.Services.ZibSdk.Ads;

/// <summary>Something an advertisement asks the game to do.</summary>
public sealed class CustomAction(string action, Extra? extra = null) : ISerializableJsonObject
{
    /// <summary>
    /// The check runs while the object is being built, so no instance with a null action can exist.
    /// </summary>
    public string Action { get; } = action ?? throw new ArgumentNullException(nameof(action));

    /// <summary>
    /// Keeps the given map itself and not a copy, so later changes by its owner show here.
    /// </summary>
    public Extra? Extra { get; } = extra;

    /// <summary>
    /// Keys are written with a capital, as "Action", whereas AndroidAdvertising reads "action" from
    /// the library's texts.
    /// </summary>
    public void WriteObject(JsonStringer json)
    {
        json.KeyValue("Action", Action);
        JsonUtil.OptionalKeyValue(json, "Extra", Extra);
    }

    public override string ToString() => "#Welk.ZibAds.CustomAction" + JsonUtil.ToJson(this);
}

/// <summary>How far loading or showing an advertisement has come.</summary>
public sealed class PlacementEvent(
    string advertisementType, string placement, string status, Exception? error = null, Extra? extra = null, string? placementEventId = null) : ISerializableJsonObject
{
    public string AdvertisementType { get; } = advertisementType ?? throw new ArgumentNullException(nameof(advertisementType));

    public string Placement { get; } = placement ?? throw new ArgumentNullException(nameof(placement));

    public string Status { get; } = status ?? throw new ArgumentNullException(nameof(status));

    /// <summary>
    /// Null when no error was reported; the status alone doesn't tell whether something failed.
    /// </summary>
    public Exception? Error { get; } = error;

    public Extra? Extra { get; } = extra;

    /// <summary>
    /// Optional, and passed last: AndroidAdvertising fills in the id it gets for the showing,
    /// DummyAdvertising an empty text.
    /// </summary>
    public string? PlacementEventId { get; } = placementEventId;

    public void WriteObject(JsonStringer json)
    {
        json.KeyValue("AdvertisementType", AdvertisementType).KeyValue("Placement", Placement).KeyValue("Status", Status);
        JsonUtil.OptionalKeyValue(json, "Error", Error);
        JsonUtil.OptionalKeyValue(json, "Extra", Extra);
        JsonUtil.OptionalKeyValue(json, "PlacementEventId", PlacementEventId);
    }

    public override string ToString() => "#Welk.ZibAds.PlacementEvent" + JsonUtil.ToJson(this);
}

/// <summary>What the player has earned by watching.</summary>
public sealed class Reward : ISerializableJsonObject
{
    /// <summary>
    /// Checks the texts in order and then the amount, so the first bad argument decides which
    /// exception is thrown.
    /// </summary>
    public Reward(string identifier, string placement, string advertisementType, string item, int amount, string? placementEventId = null)
    {
        Identifier = identifier ?? throw new ArgumentNullException(nameof(identifier));
        Placement = placement ?? throw new ArgumentNullException(nameof(placement));
        AdvertisementType = advertisementType ?? throw new ArgumentNullException(nameof(advertisementType));
        Item = item ?? throw new ArgumentNullException(nameof(item));
        // Zero is accepted: 0 and 5 pass, -1 throws.
        Amount = amount >= 0 ? amount : throw new ArgumentOutOfRangeException(nameof(amount), "amount must be positive.");
        PlacementEventId = placementEventId;
    }

    public string Identifier { get; }

    public string Placement { get; }

    public string AdvertisementType { get; }

    public string Item { get; }

    public int Amount { get; }

    public string? PlacementEventId { get; }

    /// <summary>
    /// The optional id goes between the item and the amount, which is why the chain of calls is
    /// split.
    /// </summary>
    public void WriteObject(JsonStringer json)
    {
        json.KeyValue("Identifier", Identifier).KeyValue("Placement", Placement).KeyValue("AdvertisementType", AdvertisementType).KeyValue("Item", Item);
        JsonUtil.OptionalKeyValue(json, "PlacementEventId", PlacementEventId);
        json.KeyValue("Amount", Amount);
    }

    public override string ToString() => "#Welk.ZibAds.Reward" + JsonUtil.ToJson(this);
}
