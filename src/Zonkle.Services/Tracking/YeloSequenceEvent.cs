namespace Tracking;

/// <summary>A film or a lesson is shown.</summary>
public sealed class YeloSequenceEvent : YeloEvent
{
    public YeloSequenceEvent(string? category, uint gameplayDuration, string? status) : base("sequence")
    {
        addRequiredParameterAsString("category", category);
        addRequiredParameterAsUInt("gdur", gameplayDuration);
        addRequiredParameterAsString("status", status);
    }

    public void setType(string? value) => addParameterAsString("type", value);

    public void setSubtype(string? value) => addParameterAsString("sub_type", value);

    public void setInstanceId(string? value) => addParameterAsString("instance_id", value);

    public void setCumulativeGameplayDuration(uint value) => addParameterAsUInt("cdur", value);

    public void setRoundGameplayDuration(uint value) => addParameterAsUInt("rdur", value);

    public void setSequenceId(string? value) => addParameterAsString("seq_id", value);

    public void setSequenceDuration(uint value) => addParameterAsUInt("seq_dur", value);

    public void setViewMode(string? value) => addParameterAsString("view_mode", value);

    public void setGameClock(uint value) => addParameterAsUInt("game_clock", value);

    public static class Status
    {
        public const string START = "start", SKIP = "skip", COMPLETE = "complete", ERROR = "error";
    }
}
