namespace Tracking;

/// <summary>The player enters a mode of the game.</summary>
public sealed class YeloModeEnterEvent : YeloEvent
{
    public YeloModeEnterEvent(string? modeSessionId, string? status) : base("mode_enter")
    {
        addRequiredParameterAsString("msid", modeSessionId);
        addRequiredParameterAsString("status", status);
    }

    public void setInstanceId(string? value) => addParameterAsString("instance_id", value);

    public void setIsFirst(bool value) => addParameterAsBool("is_first", value);

    public static class Status
    {
        public const string SUCCESS = "success", ERROR = "error";
    }
}
