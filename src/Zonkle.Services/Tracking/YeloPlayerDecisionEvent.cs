namespace Tracking;

/// <summary>The player chooses one of several ways.</summary>
public sealed class YeloPlayerDecisionEvent : YeloEvent
{
    public YeloPlayerDecisionEvent(uint gameplayDuration, string? choiceId, string[]? choices, string? decision) : base("player_decision")
    {
        addRequiredParameterAsUInt("gdur", gameplayDuration);
        addRequiredParameterAsString("choice_id", choiceId);
        addRequiredParameterAsStringArray("choices", choices);
        addRequiredParameterAsString("decision", decision);
    }

    public void setCumulativeGameplayDuration(uint value) => addParameterAsUInt("cdur", value);

    public void setRoundGameplayDuration(uint value) => addParameterAsUInt("rdur", value);

    public void setDecisionDuration(uint value) => addParameterAsUInt("ddur", value);

    public void setInstanceId(string? value) => addParameterAsString("instance_id", value);

    public void setChoiceType(string? value) => addParameterAsString("choice_type", value);

    public void setCinematicId(string? value) => addParameterAsString("cine_id", value);
}
