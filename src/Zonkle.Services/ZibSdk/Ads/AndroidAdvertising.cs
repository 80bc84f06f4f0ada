/*
 * Bridges the game and a Java advertising object. Initialize must come first, as it creates that
 * object and keeps it in _javaAdvertising; requests then go through Tell or Ask, which put the
 * object before the other arguments of a call to the marshalling class. Answers come back as JSON
 * through the three public AndroidAdvertisingOn methods, which build a record and raise the
 * matching event. Destroying the component also destroys the Java object.
 */
using Zonkle.Services.ZibSdk.Json;
using Extra = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Zonkle.Services.ZibSdk.Ads;

/// <summary>
/// Hands requests to the advertising library and takes its answers: each is one JSON text that the library sends to a
/// method of this component. What can't be read raises no event.
/// </summary>
public sealed class AndroidAdvertising : Component, IAdvertising
{
    private const string Factory = "welk.zibads.MotraZibAdsFactory";
    private const string Util = "welk.zibads.MotraMarshallingUtil";

    /// <summary>Gives every showing an id, by which its reward is known again.</summary>
    private const string PlacementIds = "zibads_shared";

    /// <summary>
    /// The Java object that Initialize creates and OnDestroy releases; null before and after.
    /// </summary>
    private object? _javaAdvertising;

    public event Action<CustomAction>? CustomActionReceived;

    public event Action<PlacementEvent>? PlacementEventReceived;

    public event Action<Reward>? RewardReceived;

    /// <summary>
    /// The node's name is handed over along with the configuration, so the library knows where to
    /// send its answers. A null runtime configuration is sent as an empty text.
    /// </summary>
    public void Initialize(string jsonConfig, Extra? runtimeConfig)
    {
        _javaAdvertising = SystemSide.Call<object>(SystemSide.New(Factory), "createAdvertising", Node.Name, jsonConfig, JsonOf(runtimeConfig));
        SystemSide.Call<object?>(PlacementIds, "ZibAdsPlacementIdReset");
    }

    public void Dispose() => Host.Destroy(this);

    /// <summary>
    /// Clearing the field keeps a second call from destroying the Java object twice.
    /// </summary>
    public override void OnDestroy()
    {
        if (_javaAdvertising is not null) SystemSide.Call<object?>(_javaAdvertising, "destroy");
        _javaAdvertising = null;
    }

    public bool IsLoaded(string advertisementType, string placement, Extra? extra = null) => Ask<bool>("isLoaded", advertisementType ?? "", placement ?? "", JsonOf(extra));

    public void Load(string advertisementType, string placement, Extra? extra = null) => Tell("load", advertisementType, placement, JsonOf(extra));

    public void Show(string advertisementType, string placement, Extra? extra = null) => Tell("show", advertisementType, placement, JsonOf(extra));

    public void OnAdvertisementImpression(string advertisementType, string identifier, Extra? extra = null) =>
        Tell("onAdvertisementImpression", advertisementType, identifier, JsonOf(extra));

    public void OnAdvertisementClick(string advertisementType, string identifier, Extra? extra = null) =>
        Tell("onAdvertisementClick", advertisementType, identifier, JsonOf(extra));

    public void SetUserIdentifier(string userIdentifier, Extra? extra = null) => Tell("setUserIdentifier", userIdentifier, JsonOf(extra));

    public void Discard(string advertisementType, string identifier, Extra? extra = null) => Tell("discard", advertisementType, identifier, JsonOf(extra));

    public void SetCustomProperties(Extra? properties) => Tell("setCustomProperties", JsonOf(properties));

    /// <summary>
    /// A null or empty answer means there is no reward. The id is left empty here, as no showing is
    /// looked up, unlike for a reward that the library sends.
    /// </summary>
    public Reward? GetReward(string advertisementType, string placement) =>
        Ask<string?>("getReward", advertisementType ?? "", placement ?? "") is { Length: > 0 } text ? RewardFromString(text, _ => "") : null;

    // What the library sends

    public void AndroidAdvertisingOnCustomActionReceived(string text) => CustomActionReceived.Raise(new CustomAction(AJson.ParseString(text)["action"]!));

    /// <summary>
    /// An error is made only if "error" is an object, with its "m" as the message. The event is
    /// built twice: the first one rejects missing texts before the id is asked for, and the second
    /// carries that id. An exception on the way means that nothing is raised.
    /// </summary>
    public void AndroidAdvertisingOnPlacementEvent(string text)
    {
        JsonResult json = AJson.ParseString(text);
        Exception? error = json["error"].IsObject ? new InvalidOperationException(json["error"]["m"]) : null;
        var told = new PlacementEvent(json["advertisementType"]!, json["placement"]!, json["status"]!, error);
        string? id = SystemSide.Call<string?>(PlacementIds, "ZibAdsPlacementIdTrackIDFor", told.AdvertisementType, told.Placement, told.Status);
        PlacementEventReceived.Raise(new PlacementEvent(told.AdvertisementType, told.Placement, told.Status, error, null, id));
    }

    public void AndroidAdvertisingOnRewardReceived(string text) => RewardReceived.Raise(RewardFromString(
        text, reward => SystemSide.Call<string?>(PlacementIds, "ZibAdsPlacementIdGetLastShownIDFor", reward.AdvertisementType, reward.Placement)));

    /// <summary>
    /// The first Reward checks the fields, so findId sees only complete data; a missing text or a
    /// negative amount throws before it is called. The second one adds the id found.
    /// </summary>
    private static Reward RewardFromString(string text, Func<Reward, string?> findId)
    {
        JsonResult json = AJson.ParseString(text);
        var told = new Reward(json["identifier"]!, json["placement"]!, json["advertisementType"]!, json["item"]!, json["amount"]);
        return new Reward(told.Identifier, told.Placement, told.AdvertisementType, told.Item, told.Amount, findId(told));
    }

    private static string JsonOf(Extra? map) => map is null ? "" : JsonUtil.ToJson(map);

    /// <summary>
    /// Turns null texts into empty ones and drops the result. Load("video", null) thus calls "load"
    /// with the Java object, "video", "" and "".
    /// </summary>
    private void Tell(string method, params string?[] texts) => Ask<object?>(method, [.. texts.Select(text => text ?? "")]);

    private T Ask<T>(string method, params object?[] arguments) => SystemSide.Call<T>(Util, method, [_javaAdvertising, .. arguments]);
}
