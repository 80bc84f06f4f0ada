/*
 * Forwards a UTC date format and a SHA-256 hash to the platform library by way of Ask, keeping no
 * state.
 */
namespace Zonkle.Services.SdkBridge;

public sealed class TavrinBridge_Utility : SdkComponent<TavrinBridge_Utility>
{
    /// <param name="date">In seconds since 1970.</param>
    public static string? GetUTCDateStringFormat(double date) => Ask<string?>("getUTCDateStringFormat", date);

    public static string? SHA256HashString(string str) => Ask<string?>("SHA256HashString", str);
}
