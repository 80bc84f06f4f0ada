namespace Tracking;

/// <summary>A player has come to a point of the story.</summary>
public sealed class YeloMilestoneEvent : YeloEvent
{
    public YeloMilestoneEvent(string? type, string? moment, string? milestoneId) : base("milestone")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("mstid", milestoneId);
        addRequiredParameterAsString("moment", moment);
    }

    public void setInstanceId(string? value) => addParameterAsString("instance_id", value);

    public void setDifficultyLevel(string? value) => addParameterAsString("diff", value);

    public void setTotalCurrentSessionDuration(uint value) => addParameterAsUInt("gdur", value);

    public void setRealCurrentSessionDuration(uint value) => addParameterAsUInt("sdur", value);

    public void setTotalCumulativeDuration(uint value) => addParameterAsUInt("tdur", value);

    public void setRealCumulativeDuration(uint value) => addParameterAsUInt("cdur", value);
}
