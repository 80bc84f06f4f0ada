using Zonkle.Engine.Json;

namespace Zonkle.Services.Local;

/// <summary>Stands in for the advertising library.</summary>
[SystemClass("welk.zibads.MotraZibAdsFactory")]
internal sealed class LocalAdvertisingFactory
{
    public LocalAdvertising createAdvertising(string gameObject, string config, string runtimeConfig) => new(gameObject);
}

/// <summary>The library's client: it plays short films of our own, in turn, and tells how each request goes on.</summary>
internal sealed class LocalAdvertising(string gameObject)
{
    private const string WithPrize = "rewardedInterstitial";
    private static readonly string[] Stories = ["videos/fish", "videos/comb", "videos/snail"];

    private readonly EngineHost _host = EngineHost.Current;
    private readonly LocalService _service = new("video");
    private readonly HashSet<string> _loaded = [];

    /// <summary>
    /// "answers.video" in services.json watches in the player's place: "watched" or "closed". With "fail" there is
    /// nothing to watch; with "expired" a loaded film is gone again when somebody asks for it.
    /// </summary>
    private static string Answer => ServiceSettings.Get("answers.video");

    public void destroy() => _loaded.Clear();

    public bool IsLoaded(string advertisementType, string placement)
    {
        if (Answer == "expired" && _loaded.Remove(advertisementType)) Tell(advertisementType, placement, "expired");
        return _loaded.Contains(advertisementType);
    }

    public void Load(string advertisementType, string placement)
    {
        string? error = LocalService.IsOffline ? "offline" : Answer == "fail" ? "There is no film." : null;
        if (error is null) _loaded.Add(advertisementType);
        Tell(advertisementType, placement, "loadFinished", error);
    }

    public void Show(string advertisementType, string placement)
    {
        _loaded.Remove(advertisementType);
        Tell(advertisementType, placement, "showStarted");
        if (Answer != "") Finish(advertisementType, placement, Answer == "watched");
        else IGameSide.Current.ShowVideo(TakeStory(), advertisementType == WithPrize, isWatched => Finish(advertisementType, placement, isWatched));
    }

    /// <summary>The next story in turn, also across runs.</summary>
    private string TakeStory()
    {
        int next = Array.IndexOf(Stories, _service.Kept.GetText("last")) + 1;
        string story = Stories[next % Stories.Length];
        _service.Kept["last"] = story;
        _service.Keep();
        return story;
    }

    /// <summary>Only a film watched to the end earns the prize; its end is reported in any case.</summary>
    private void Finish(string advertisementType, string placement, bool isWatched)
    {
        _service.Note(isWatched ? "watched" : "closed");
        if (isWatched && advertisementType == WithPrize) Send("AndroidAdvertisingOnRewardReceived", new JsonMap { ["identifier"] = "wheel", ["placement"] = placement, ["advertisementType"] = advertisementType, ["item"] = "spin", ["amount"] = 1L });
        Tell(advertisementType, placement, "showFinished");
    }

    private void Tell(string advertisementType, string placement, string status, string? error = null) =>
        Send("AndroidAdvertisingOnPlacementEvent", new JsonMap
        {
            ["error"] = error is null ? null : new JsonMap { ["m"] = error },
            ["advertisementType"] = advertisementType,
            ["placement"] = placement,
            ["status"] = status,
        });

    private void Send(string method, JsonMap answer) => SystemSide.Send(_host, gameObject, method, JsonText.Write(answer));
}

/// <summary>The library's calls; each takes the client first.</summary>
[SystemClass("welk.zibads.MotraMarshallingUtil")]
internal static class LocalAdvertisingUtil
{
    public static bool isLoaded(LocalAdvertising client, string advertisementType, string placement, string extra) => client.IsLoaded(advertisementType, placement);

    public static void load(LocalAdvertising client, string advertisementType, string placement, string extra) => client.Load(advertisementType, placement);

    public static void show(LocalAdvertising client, string advertisementType, string placement, string extra) => client.Show(advertisementType, placement);

    public static void onAdvertisementImpression(LocalAdvertising client, string advertisementType, string identifier, string extra) { }

    public static void onAdvertisementClick(LocalAdvertising client, string advertisementType, string identifier, string extra) { }

    public static void setUserIdentifier(LocalAdvertising client, string userIdentifier, string extra) { }

    public static void discard(LocalAdvertising client, string advertisementType, string identifier, string extra) { }

    /// <summary>Does nothing: the player's switches are kept in one place for all libraries.</summary>
    public static void setCustomProperties(LocalAdvertising client, string properties) { }

    public static string getReward(LocalAdvertising client, string advertisementType, string placement) => "";
}

/// <summary>Numbers the showings, so that a reward can be told to belong to one.</summary>
[SystemClass("zibads_shared")]
internal static class LocalPlacementIds
{
    private static readonly PerHost<Dictionary<(string Type, string Placement), int>> Shown = new(_ => []);

    public static void ZibAdsPlacementIdReset() => Shown.Value.Clear();

    public static string ZibAdsPlacementIdTrackIDFor(string type, string placement, string status)
    {
        if (status == "showStarted") Shown.Value[(type, placement)] = Shown.Value.GetValueOrDefault((type, placement)) + 1;
        return ZibAdsPlacementIdGetLastShownIDFor(type, placement);
    }

    public static string ZibAdsPlacementIdGetLastShownIDFor(string type, string placement) => $"{type}-{placement}-{Shown.Value.GetValueOrDefault((type, placement))}";
}
