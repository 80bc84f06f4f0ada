/*
 * Builds the boot_end record from an end reason, which must not be empty, and the session's
 * length.
 */
namespace Tracking;

/// <summary>The program ends.</summary>
public sealed class YeloBootEndEvent : YeloEvent
{
    public YeloBootEndEvent(string? endReason, uint sessionDuration) : base("boot_end")
    {
        addRequiredParameterAsString("end_reason", endReason);
        // A length of 0 is written too.
        addRequiredParameterAsUInt("sdur", sessionDuration);
    }

    public static class EndReason
    {
        public const string NORMAL = "normal", ERROR = "error", OPT_OUT_TEL = "opt_out_tel", UNKNOWN = "unknown", BACKGROUND = "background";
    }
}
