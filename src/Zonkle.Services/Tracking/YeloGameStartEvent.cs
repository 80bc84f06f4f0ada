namespace Tracking;

/// <summary>A game begins.</summary>
public sealed class YeloGameStartEvent : YeloEvent
{
    public YeloGameStartEvent(string? status) : base("game_start")
    {
        addRequiredParameterAsString("status", status);
    }

    public void setLoadTime(uint value) => addParameterAsUInt("ldur", value);

    public void setPlayerStats(object? value) => addParameterAsJsonNode("player_stats", value);

    public void setTeamsStats(object? value) => addParameterAsJsonNode("teams_stats", value);

    public void setGameAttribute(object? value) => addParameterAsJsonNode("game_attr", value);

    public void setCharacterAttribute(object? value) => addParameterAsJsonNode("character_attr", value);

    public void setClassAttribute(object? value) => addParameterAsJsonNode("class_attr", value);

    public static class Status
    {
        public const string GAME_BEGIN = "game_begin", JOIN = "join", OPT_IN_TEL = "opt_in_tel", ERROR_STATUS = "error", RESUME = "resume";
    }
}
