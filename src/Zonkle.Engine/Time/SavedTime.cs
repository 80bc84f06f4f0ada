using System.Globalization;

namespace Zonkle.Engine.Time;

/// <summary>
/// Dates in saved texts: ISO in every language of the player. UTC carries its mark, local dates carry none and stay
/// the same date wherever the player travels.
/// </summary>
public static class SavedTime
{
    private const string Pattern = "yyyy-MM-dd'T'HH:mm:ss";

    /// <summary>Older files hold the date as the player's language wrote it.</summary>
    private static readonly string[] OlderPatterns =
        ["M/d/yyyy h:mm:ss tt", "d/M/yyyy H:mm:ss", "d.M.yyyy H:mm:ss", "d-M-yyyy H:mm:ss"];

    public static string ToText(DateTime time) =>
        time.ToString(time.Kind == DateTimeKind.Utc ? Pattern + "'Z'" : Pattern, CultureInfo.InvariantCulture);

    /// <summary>Reads a moment; texts without a mark are taken for UTC.</summary>
    public static bool TryReadUtc(string? text, out DateTime time) =>
        TryRead(text, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out time);

    /// <summary>Reads a date of the player's own calendar.</summary>
    public static bool TryReadLocal(string? text, out DateTime time) => TryRead(text, DateTimeStyles.AssumeLocal, out time);

    private static bool TryRead(string? text, DateTimeStyles styles, out DateTime time) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, styles, out time)
        || DateTime.TryParseExact(text, OlderPatterns, CultureInfo.InvariantCulture, styles, out time);
}
