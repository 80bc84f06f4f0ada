using System.Globalization;

namespace Zonkle.Services.Local;

/// <summary>Stands in for the house's ad server: whoever comes back after some days gets a postcard of the crew.</summary>
public static class LocalAdServer
{
    private const int DaysAway = 3;

    /// <summary>How long after his return a player is still greeted. Later, after some boards, the greeting would sound odd.</summary>
    private const int MinutesToGreet = 5;

    /// <summary>Until then a player who was away for some days may be greeted. In the past if he wasn't away, or has been greeted.</summary>
    private static readonly PerHost<DateTime> GreetingEnds = new();

    /// <summary>"answers.houseAd" in services.json: with "always" there is one at every place, with "never" none.</summary>
    private static string Frequency => ServiceSettings.Get("answers.houseAd");

    /// <summary>Notes that the player is here today. The map may never ask: he may leave the game from a board.</summary>
    public static void NoteVisit()
    {
        var service = new LocalService("houseAd");
        DateTime now = EngineHost.Current.Clock.UtcNow, today = now.Date;
        bool isKnown = DateTime.TryParse(service.Kept.GetText("last"), CultureInfo.InvariantCulture, out DateTime last);
        if (isKnown && last == today) return;
        service.Kept["last"] = today.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        if (service.Keep() && isKnown && (today - last).Days >= DaysAway) GreetingEnds.Value = now.AddMinutes(MinutesToGreet);
    }

    /// <summary>Answers as the server does, in the next frame.</summary>
    public static void Ask(string location, Action<string> answered)
    {
        new LocalService("houseAd").Answer(() => answered(IsDue(location) ? """{ "ads": [{ "provider": "greeting" }] }""" : """{ "ads": [] }"""));
    }

    private static bool IsDue(string location)
    {
        if (Frequency != "") return Frequency == "always";
        if (location != "meta_map" || EngineHost.Current.Clock.UtcNow > GreetingEnds.Value) return false;
        GreetingEnds.Value = default;
        return true;
    }
}
