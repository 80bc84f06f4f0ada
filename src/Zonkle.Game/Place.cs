/*
 * Fixed names that go to the servers as they stand. A constant's own name may change freely, but a
 * changed value reaches the servers as a different place. The two can differ: MapLives sends
 * LIFEBANK_TAP, while LifeBank sends LIFEBANK.
 */
namespace Zonkle.Game;

/// <summary>Where in the game something is offered, asked or bought. The servers know these names.</summary>
public static class Place
{
    public const string Map = "MAP";
    public const string MapNode = "MAP_NODE";
    public const string MapLives = "LIFEBANK_TAP";
    public const string AutoStartup = "AUTO_STARTUP";
    public const string Challenges = "CHALLENGES_DIALOG";
    public const string EventIntroDialog = "EVENT_INTRO_DIALOG";
    public const string LifeBank = "LIFEBANK";
    public const string CoinStore = "COIN_STORE";
    public const string MessageCenter = "MESSAGE_CENTER";
    public const string HelpFriends = "HELP_FRIENDS";
    public const string FBDisconnectWarning = "WARNING_DIALOG_RECONNECT";
    /// <summary>
    /// DeepLinkController passes this same text as a literal when it logs in, so the two must
    /// change together.
    /// </summary>
    public const string DeepLink = "DeepLink";

    // On a board

    public const string PointOfLoss = "POINT_OF_LOSS";
    public const string PreSession = "PRE_SESSION";
    public const string InSession = "IN_SESSION";
    public const string Retry = "POST_LEVEL_DIALOG_RETRY";
    public const string EventBoostUpsell = "EVENT_BOOST_UPSELL";
}
