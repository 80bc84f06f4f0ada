namespace Tracking;

/// <summary>A login is over.</summary>
public sealed class YeloLogoutEvent : YeloEvent
{
    public YeloLogoutEvent(string? type, string? endReason) : base("logout")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("end_reason", endReason);
    }

    public void setRealCurrentSessionDuration(uint value) => addParameterAsUInt("sdur", value);

    public static class EndReason
    {
        public const string NORMAL = "normal", ERROR = "error", OPT_OUT_TEL = "opt_out_tel", BACKGROUND = "background", UNKNOWN = "unknown";
    }
}
