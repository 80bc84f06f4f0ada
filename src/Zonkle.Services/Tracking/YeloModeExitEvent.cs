namespace Tracking;

/// <summary>The player leaves a mode of the game.</summary>
public sealed class YeloModeExitEvent : YeloEvent
{
    public YeloModeExitEvent(string? modeSessionId, string? leaveReason, uint modeDuration) : base("mode_exit")
    {
        addRequiredParameterAsString("msid", modeSessionId);
        addRequiredParameterAsString("leave_reason", leaveReason);
        addRequiredParameterAsUInt("mdur", modeDuration);
    }

    public void setInstanceId(string? value) => addParameterAsString("instance_id", value);

    public void setCumulativeDuration(uint value) => addParameterAsUInt("cdur", value);

    public void setModeDuration(uint value) => addParameterAsUInt("sdur", value);

    public void setGameplayDuration(uint value) => addParameterAsUInt("gdur", value);

    public static class LeaveReason
    {
        public const string LEAVE = "leave", GAME_END = "game_end", ERROR = "error", OPT_OUT_TEL = "opt_out_tel", UNKNOWN = "unknown",
            BACKGROUND = "background";
    }
}
