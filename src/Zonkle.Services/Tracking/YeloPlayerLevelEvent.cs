namespace Tracking;

/// <summary>A player has reached a level.</summary>
public sealed class YeloPlayerLevelEvent : YeloEvent
{
    public YeloPlayerLevelEvent(string? type, string? level, bool isPrimary) : base("player_level")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("level", level);
        addRequiredParameterAsBool("is_primary", isPrimary);
    }

    public void setLevelName(string? value) => addParameterAsString("level_name", value);

    public void setInstanceId(string? value) => addParameterAsString("instance_id", value);

    public void setTotalCurrentSessionDuration(uint value) => addParameterAsUInt("gdur", value);

    public void setRealCurrentSessionDuration(uint value) => addParameterAsUInt("sdur", value);

    public void setTotalCumulativeDuration(uint value) => addParameterAsUInt("tdur", value);

    public void setRealCumulativeDuration(uint value) => addParameterAsUInt("cdur", value);
}
