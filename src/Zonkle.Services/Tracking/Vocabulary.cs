/*
 * Holds the fixed texts shared by the tracking events: values in the abstract classes, keys in
 * PlayerId and ContextParameters. Event classes derive empty nested classes from the abstract
 * ones, as YeloConnectionEvent.NetTopo does from NetworkTopologies, so that the constants can be
 * reached under the event's own name. C# can't derive from a static class, so these have to stay
 * abstract.
 */
namespace Tracking;

// Values that several kinds of events share.

public abstract class IdTypes
{
    public const string CORVANE = "corvane", PERSONA = "persona", ORVELLO = "orvello";
}

/// <summary>
/// Inherits the three id kinds, so YeloChallengeEvent.RecipientType offers five texts: those three,
/// GROUP and GLOBAL.
/// </summary>
public abstract class RecipientTypes : IdTypes
{
    public const string GROUP = "group", GLOBAL = "global";
}

public abstract class ClientTypes
{
    public const string USER = "user", LIMITED_USER = "limited_user", WEB_USER = "web_user", DEDICATED_SERVER = "dedicated_server",
        CLIENT_TOOLS = "client_tools";
}

public abstract class ConnectionTechnologies
{
    public const string NORMAL = "normal", PLIMTOR = "plimtor", HADDEX = "haddex";
}

public abstract class NetworkTopologies
{
    public const string CLIENT_SERVER_PEER_HOSTED = "client_server_peer_hosted", CLIENT_SERVER_DEDICATED = "client_server_dedicated",
        NETWORK_DISABLED = "network_disabled", PEER_HOSTED_SKORREL_FAILOVER = "peer_hosted_skorrel_failover",
        PEER_TO_PEER_FULL_MESH = "peer_to_peer_full_mesh", PEER_TO_PEER_PARTIAL_MESH = "peer_to_peer_partial_mesh",
        PEER_TO_PEER_SKORREL_FAILOVER = "peer_to_peer_skorrel_failover";
}

/// <summary>The kinds of ids that a player has.</summary>
public static class PlayerId
{
    /// <summary>
    /// This text and the next two equal those in IdTypes but are written out separately, so a
    /// change there doesn't reach them.
    /// </summary>
    public const string TRACKING_YELO_KEY_CORVANE_ID = "corvane";
    public const string TRACKING_YELO_KEY_PERSONA_ID = "persona";
    public const string TRACKING_YELO_KEY_ORVELLO_ID = "orvello";
    public const string TRACKING_YELO_KEY_ACCOUNT_ID = "account_id";
    public const string TRACKING_YELO_KEY_GAME_ID = "game_id";
    public const string TRACKING_YELO_KEY_STORE_ID = "store_id";
}

/// <summary>What an event may tell of the moment in which it happened.</summary>
public static class ContextParameters
{
    public const string TRACKING_YELO_KEY_LEVEL = "lev";
    public const string TRACKING_YELO_KEY_LEVEL_NAME = "lev_name";
    public const string TRACKING_YELO_KEY_MODE_TYPE = "mode_type";
    public const string TRACKING_YELO_KEY_GAME_TYPE = "game_type";
    public const string TRACKING_YELO_KEY_GAME_MODE = "game_mode";
    public const string TRACKING_YELO_KEY_GAME_MAP = "map";
    public const string TRACKING_YELO_KEY_PLAY_SESSION_ID = "psid";
    public const string TRACKING_YELO_KEY_EXPERIMENT_INFO = "exp_info";
    public const string TRACKING_YELO_KEY_SUBSCRIPTIONS = "subs";
}
