namespace Tracking;

/// <summary>A player looks for a match and joins it.</summary>
public sealed class YeloMultiplayerMatchJoinEvent : YeloEvent
{
    public YeloMultiplayerMatchJoinEvent(string? status, string? phase) : base("mp_match_join")
    {
        addRequiredParameterAsString("status", status);
        addRequiredParameterAsString("phase", phase);
    }

    public void setInstanceId(string? value) => addParameterAsString("instance_id", value);

    public void setNetworkTopology(string? value) => addParameterAsString("net_topo", value);

    public void setClientType(string? value) => addParameterAsString("client_type", value);

    public void setJoinMethod(string? value) => addParameterAsString("join_method", value);

    public void setConnectionTechnology(string? value) => addParameterAsString("cxn_tech", value);

    public void setMatchmakingDuration(uint value) => addParameterAsUInt("mmdur", value);

    public void setMaxMatchmakingDuration(uint value) => addParameterAsUInt("max_mmdur", value);

    public void setFitScore(long value) => addParameterAsLong("fitscore", value);

    public void setMaxFitScore(long value) => addParameterAsLong("max_fitscore", value);

    public void setScenario(string? value) => addParameterAsString("scenario", value);

    public void setScenarioSubsession(string? value) => addParameterAsString("scenario_subsession", value);

    public void setScenarioVariant(string? value) => addParameterAsString("scenario_variant", value);

    public void setScenarioVersion(string? value) => addParameterAsString("scenario_version", value);

    public void setScenarioParams(object? value) => addParameterAsJsonNode("scenario_params", value);

    public void setFriendIds(string[]? value) => addParameterAsStringArray("friend_id", value);

    public void setFriendType(string? value) => addParameterAsString("friend_type", value);

    public void setMatchId(string? value) => addParameterAsString("mid", value);

    public void setGameSessionId(string? value) => addParameterAsString("goid", value);

    public void setServerId(string? value) => addParameterAsString("server_id", value);

    public void setServerName(string? value) => addParameterAsString("server_name", value);

    public abstract class NetTopo : NetworkTopologies;

    public abstract class ClientType : ClientTypes;

    public static class JoinMethod
    {
        public const string DIRECT = "direct", MATCHMAKING = "matchmaking", REMATCH = "rematch", CREATED = "created";
    }

    public abstract class CxnTech : ConnectionTechnologies;

    public static class Status
    {
        public const string SUCCESS = "success", CANCELED = "canceled", ERROR_STATUS = "error", FOUND = "found", FOUND_RESERVED = "found_reserved",
            CREATED = "created", CREATED_RESERVED = "created_reserved", TIMEOUT = "timeout", SUCCESS_RESERVED = "success_reserved";
    }

    public static class Phase
    {
        public const string PRE_GAME = "pre_game", IN_GAME = "in_game", POST_GAME = "post_game";
    }

    public abstract class FriendType : IdTypes;
}
