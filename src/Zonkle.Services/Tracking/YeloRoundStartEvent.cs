namespace Tracking;

/// <summary>A round of a game begins.</summary>
public sealed class YeloRoundStartEvent : YeloEvent
{
    public YeloRoundStartEvent(uint round, string? status) : base("round_start")
    {
        addRequiredParameterAsUInt("round", round);
        addRequiredParameterAsString("status", status);
    }

    public void setCharacterAttribute(object? value) => addParameterAsJsonNode("character_attr", value);

    public void setRoundAttribute(object? value) => addParameterAsJsonNode("round_attr", value);

    public static class Status
    {
        public const string ROUND_BEGIN = "round_begin", JOIN = "join", ERROR = "error";
    }
}
