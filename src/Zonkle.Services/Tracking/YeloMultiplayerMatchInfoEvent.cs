namespace Tracking;

/// <summary>What a match is like for those who play it.</summary>
public sealed class YeloMultiplayerMatchInfoEvent : YeloEvent
{
    public YeloMultiplayerMatchInfoEvent(
        string? status, string? phase, IReadOnlyDictionary<string, string?>? teams_stats, IReadOnlyDictionary<string, string?>? player_stats)
        : base("mp_match_info")
    {
        addRequiredParameterAsString("status", status);
        addRequiredParameterAsString("phase", phase);
        addParameterAsStringMap("teams_stats", teams_stats, allowEmpty: true);
        addParameterAsStringMap("player_stats", player_stats, allowEmpty: true);
    }

    public void setDifficultyLevel(string? value) => addParameterAsString("diff", value);

    public void setPlayerPingSite(string? value) => addParameterAsString("player_ps", value);

    public void setGamePingSite(string? value) => addParameterAsString("game_ps", value);

    public void setNetworkTopology(string? value) => addParameterAsString("net_topo", value);

    public void setClientType(string? value) => addParameterAsString("client_type", value);

    public void setEndReason(string? value) => addParameterAsString("end_reason", value);

    public void setSessionCreateTimestamp(DateTime value) => addParameterAsTimestamp("ts_screate", value);

    public void setMatchStartTimestamp(DateTime value) => addParameterAsTimestamp("ts_mstart", value);

    public void setMatchJoinTimestamp(DateTime value) => addParameterAsTimestamp("ts_mjoin", value);

    public void setMatchEndTimestamp(DateTime value) => addParameterAsTimestamp("ts_mend", value);

    public void setPlayerCount(long value) => addParameterAsLong("player_cnt", value);

    public void setMaxPlayers(long value) => addParameterAsLong("max_players", value);

    public void setNumTeams(long value) => addParameterAsLong("num_teams", value);

    public void setMatchId(string? value) => addParameterAsString("mid", value);

    public void setGameSessionId(string? value) => addParameterAsString("goid", value);

    public abstract class NetTopo : NetworkTopologies;

    public abstract class ClientType : ClientTypes;

    public static class Phase
    {
        public const string PRE_GAME = "pre_game", IN_GAME = "in_game", POST_GAME = "post_game";
    }

    public static class Status
    {
        public const string JOIN = "join", MATCH_BEGIN = "match_begin", LEAVE = "leave", MATCH_END = "match_end";
    }

    public static class EndReason
    {
        public const string NORMAL = "normal", ERROR_REASON = "error";
    }
}
