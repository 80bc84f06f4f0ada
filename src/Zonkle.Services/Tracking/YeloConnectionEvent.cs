/*
 * Builds the record of a connection's quality and circumstances. It requires nothing, so the
 * setters may be called in any order or not at all, and none of them can add to getError: their
 * keys are fixed and empty values are skipped. The nested classes list texts for the string
 * setters, three of them by inheriting from the shared vocabulary.
 */
namespace Tracking;

/// <summary>How well a connection works.</summary>
public sealed class YeloConnectionEvent() : YeloEvent("connection")
{
    public void setPlayerPingSite(string? value) => addParameterAsString("player_ps", value);

    public void setTargetIpAddress(string? value) => addParameterAsString("target_ip", value);

    public void setTargetPingSite(string? value) => addParameterAsString("target_ps", value);

    public void setGamePingSite(string? value) => addParameterAsString("game_ps", value);

    public void setNetworkTopology(string? value) => addParameterAsString("net_topo", value);

    public void setJoinMethod(string? value) => addParameterAsString("join_method", value);

    public void setClientType(string? value) => addParameterAsString("client_type", value);

    public void setLeaveReason(string? value) => addParameterAsString("leave_reason", value);

    public void setConnectionTechnology(string? value) => addParameterAsString("cxn_tech", value);

    /// <summary>
    /// A value of 0 is left out, so a record without pkt_loss can mean 0 or not set. The two
    /// latencies below follow the same rule.
    /// </summary>
    public void setPacketLoss(float value) => addParameterAsFloat("pkt_loss", value);

    public void setAverageLatency(float value) => addParameterAsFloat("avg_lat", value);

    public void setMaxLatency(float value) => addParameterAsFloat("max_lat", value);

    public void setGameSessionId(string? value) => addParameterAsString("goid", value);

    public void setStatus(string? value) => addParameterAsString("status", value);

    public abstract class NetTopo : NetworkTopologies;

    public static class JoinMethod
    {
        public const string MATCHMAKING = "matchmaking", DIRECT = "direct", CREATE = "create";
    }

    public abstract class ClientType : ClientTypes;

    public abstract class CxnTech : ConnectionTechnologies;

    public static class Status
    {
        public const string SUCCESS = "success", FAILURE = "failure";
    }
}
