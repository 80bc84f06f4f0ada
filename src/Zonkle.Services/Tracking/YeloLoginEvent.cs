namespace Tracking;

/// <summary>A login begins or ends.</summary>
public sealed class YeloLoginEvent : YeloEvent
{
    public YeloLoginEvent(string? type, string? status) : base("login")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("status", status);
    }

    public void setSource(string? value) => addParameterAsString("source", value);

    public static class Status
    {
        public const string START_FLOW = "start_flow", SUCCESS = "success", ERROR = "error", CANCEL = "cancel";
    }
}
