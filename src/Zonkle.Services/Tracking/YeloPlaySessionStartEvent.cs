namespace Tracking;

/// <summary>A player starts to play.</summary>
public sealed class YeloPlaySessionStartEvent : YeloEvent
{
    public YeloPlaySessionStartEvent(string? status) : base("play_sess_start")
    {
        addRequiredParameterAsString("status", status);
    }

    public void setPlaySessionAttribute(object? value) => addParameterAsJsonNode("play_sess_attr", value);

    public void setCharacterAttribute(object? value) => addParameterAsJsonNode("character_attr", value);

    public void setClassAttribute(object? value) => addParameterAsJsonNode("class_attr", value);

    public static class Status
    {
        public const string JOIN = "join", GAME_BEGIN = "game_begin", SUCCESS = "success", ERROR = "error";
    }
}
