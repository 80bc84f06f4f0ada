namespace Tracking;

/// <summary>A player stops playing.</summary>
public sealed class YeloPlaySessionEndEvent : YeloEvent
{
    public YeloPlaySessionEndEvent(uint sessionDuration, string? endReason) : base("play_sess_end")
    {
        addRequiredParameterAsUInt("sdur", sessionDuration);
        addRequiredParameterAsString("end_reason", endReason);
    }

    public void setPlaySessionAttribute(object? value) => addParameterAsJsonNode("play_sess_attr", value);

    public void setCharacterAttribute(object? value) => addParameterAsJsonNode("character_attr", value);

    public void setClassAttribute(object? value) => addParameterAsJsonNode("class_attr", value);

    public void setGameSessionDuration(uint value) => addParameterAsUInt("gdur", value);

    public void setGameSessionId(string? value) => addParameterAsString("goid", value);

    public void setPlayerStats(object? value) => addParameterAsJsonNode("player_stats", value);

    public static class EndReason
    {
        public const string LEAVE = "leave", GAME_END = "game_end", ERROR = "error", OPT_OUT_TEL = "opt_out_tel", UNKNOWN = "unknown";
    }
}
