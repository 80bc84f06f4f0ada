/*
 * Builds the boot_start record; an empty source or status is noted as an error in getError.
 */
namespace Tracking;

/// <summary>The program starts.</summary>
public sealed class YeloBootStartEvent : YeloEvent
{
    public YeloBootStartEvent(string? source, string? status) : base("boot_start")
    {
        addRequiredParameterAsString("source", source);
        addRequiredParameterAsString("status", status);
    }
}
