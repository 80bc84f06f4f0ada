namespace Tracking;

/// <summary>A game is over.</summary>
public sealed class YeloGameEndEvent : YeloEvent
{
    public YeloGameEndEvent(string? endReason) : base("game_end")
    {
        addRequiredParameterAsString("end_reason", endReason);
    }

    public void setTotalCurrentSessionDuration(uint value) => addParameterAsUInt("gdur", value);

    public void setRealCurrentSessionDuration(uint value) => addParameterAsUInt("sdur", value);

    public void setRealCumulativeDuration(uint value) => addParameterAsUInt("cdur", value);

    public void setPlayerStats(object? value) => addParameterAsJsonNode("player_stats", value);

    public void setTeamsStats(object? value) => addParameterAsJsonNode("teams_stats", value);

    public void setGameAttribute(object? value) => addParameterAsJsonNode("game_attr", value);

    public void setCharacterAttribute(object? value) => addParameterAsJsonNode("character_attr", value);

    public void setClassAttribute(object? value) => addParameterAsJsonNode("class_attr", value);

    public static class EndReason
    {
        public const string LEAVE = "leave", GAME_END = "game_end", ERROR_REASON = "error", BACKGROUND = "background", OPT_OUT_TEL = "opt_out_tel",
            UNKNOWN = "unknown", KICKED = "kicked", RESTART = "restart";
    }
}
