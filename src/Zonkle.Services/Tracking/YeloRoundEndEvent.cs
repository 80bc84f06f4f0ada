namespace Tracking;

/// <summary>A round of a game is over.</summary>
public sealed class YeloRoundEndEvent : YeloEvent
{
    public YeloRoundEndEvent(uint round, object? playerStats) : base("round_end")
    {
        addRequiredParameterAsUInt("round", round);
        addRequiredParameterAsJsonNode("player_stats", playerStats);
    }

    public void setRoundAttribute(object? value) => addParameterAsJsonNode("round_attr", value);

    public void setCharacterAttribute(object? value) => addParameterAsJsonNode("character_attr", value);

    public void setClassAttribute(object? value) => addParameterAsJsonNode("class_attr", value);

    public void setGameSessionDuration(uint value) => addParameterAsUInt("gdur", value);

    public void setRoundDuration(uint value) => addParameterAsUInt("rdur", value);

    public void setEndReason(string? value) => addParameterAsString("end_reason", value);

    public void setTeamsStats(object? value) => addParameterAsJsonNode("teams_stats", value);

    public static class EndReason
    {
        public const string ROUND_END = "round_end", LEAVE = "leave", KICKED = "kicked", RESTART = "restart", OPT_OUT_TEL = "opt_out_tel",
            ERROR = "error", UNKNOWN = "unknown", BACKGROUND = "background";
    }

    public static class StatusCode
    {
        public const string WIN = "win", LOSE = "lose", TIE = "tie", COMPLETE = "complete", FAIL = "fail", ERROR = "error";
    }
}
