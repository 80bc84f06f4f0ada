namespace Tracking;

/// <summary>A page of the program is seen.</summary>
public sealed class YeloPageViewEvent : YeloEvent
{
    public YeloPageViewEvent(string? type, string? pageId) : base("page_view")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("pgid", pageId);
    }

    public void setTimeSpent(uint value) => addParameterAsUInt("pgdur", value);

    public void setNavigatedFrom(string? value) => addParameterAsString("fromid", value);

    public void setLoadDuration(uint value) => addParameterAsUInt("ldur", value);
}
