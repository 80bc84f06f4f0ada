/*
 * Answers the game's advertising calls without showing anything. The factory makes a client tied
 * to the name of one game object, and the static calls take that client and report through its
 * Tell, which sends the object a JSON message. The numbering of showings stands apart: it keeps
 * its own counts for each host and moves on by the statuses it is given.
 */
using Zonkle.Engine.Json;

namespace Zonkle.Game.Platform.Local;

/// <summary>Stands in for the advertising library. It has no films yet: each request ends in an error.</summary>
[SystemClass("welk.zibads.MotraZibAdsFactory")]
internal sealed class LocalAdvertisingFactory
{
    /// <summary>
    /// Both configurations are ignored; the client needs just the name of the object that hears its
    /// messages.
    /// </summary>
    public LocalAdvertising createAdvertising(string gameObject, string config, string runtimeConfig) => new(gameObject);
}

/// <summary>The library's client; it tells how each request goes on.</summary>
internal sealed class LocalAdvertising(string gameObject)
{
    /// <summary>
    /// Kept from the moment of creation, so that messages go to the game that made the client,
    /// whichever host is current later.
    /// </summary>
    private readonly EngineHost host = EngineHost.Current;

    public void destroy() { }

    /// <summary>
    /// The error entry is null on success and otherwise a map with the text under "m", so a
    /// listener must look there and not at the status.
    /// </summary>
    public void Tell(string advertisementType, string placement, string status, string? error = null) =>
        SystemSide.Send(host, gameObject, "AndroidAdvertisingOnPlacementEvent", JsonText.Write(new JsonMap
        {
            ["error"] = error is null ? null : new JsonMap { ["m"] = error },
            ["advertisementType"] = advertisementType,
            ["placement"] = placement,
            ["status"] = status,
        }));
}

/// <summary>The library's calls; each takes the client first.</summary>
[SystemClass("welk.zibads.MotraMarshallingUtil")]
internal static class LocalAdvertisingUtil
{
    public static bool isLoaded(LocalAdvertising client, string advertisementType, string placement, string extra) => false;

    /// <summary>
    /// Ends with loadFinished although it failed; the error entry alone carries the failure. Tell
    /// runs before this returns.
    /// </summary>
    public static void load(LocalAdvertising client, string advertisementType, string placement, string extra) =>
        client.Tell(advertisementType, placement, "loadFinished", "There is no film.");

    /// <summary>
    /// Goes straight to showFinished without a showStarted before it.
    /// </summary>
    public static void show(LocalAdvertising client, string advertisementType, string placement, string extra) =>
        client.Tell(advertisementType, placement, "showFinished", "There is no film.");

    public static void onAdvertisementImpression(LocalAdvertising client, string advertisementType, string identifier, string extra) { }

    public static void onAdvertisementClick(LocalAdvertising client, string advertisementType, string identifier, string extra) { }

    public static void setUserIdentifier(LocalAdvertising client, string userIdentifier, string extra) { }

    public static void discard(LocalAdvertising client, string advertisementType, string identifier, string extra) { }

    /// <summary>The player's switches are kept once for all libraries.</summary>
    public static void setCustomProperties(LocalAdvertising client, string properties) { }

    public static string getReward(LocalAdvertising client, string advertisementType, string placement) => "";
}

/// <summary>Numbers the showings, so that a reward can be told to belong to one.</summary>
[SystemClass("zibads_shared")]
internal static class LocalPlacementIds
{
    private static readonly PerHost<Dictionary<(string Type, string Placement), int>> Shown = new(_ => []);

    /// <summary>
    /// Numbering begins at 1 again afterwards, so ids from before the reset can come up a second
    /// time.
    /// </summary>
    public static void ZibAdsPlacementIdReset() => Shown.Value.Clear();

    public static string ZibAdsPlacementIdTrackIDFor(string type, string placement, string status)
    {
        // Just showStarted counts up; other statuses get the id of the latest showing. For type
        // "video" and placement "shop", the first showStarted gives video-shop-1, and a
        // showFinished after it gives video-shop-1 too.
        if (status == "showStarted") Shown.Value[(type, placement)] = Shown.Value.GetValueOrDefault((type, placement)) + 1;
        return ZibAdsPlacementIdGetLastShownIDFor(type, placement);
    }

    /// <summary>
    /// A pair that was not shown yet counts as 0, as in video-shop-0.
    /// </summary>
    public static string ZibAdsPlacementIdGetLastShownIDFor(string type, string placement) => $"{type}-{placement}-{Shown.Value.GetValueOrDefault((type, placement))}";
}
