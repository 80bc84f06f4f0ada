using System.Globalization;

namespace Zonkle.Services.Local;

/// <summary>Stands in for the house's ad server: whoever comes back after some days gets a postcard of the crew.</summary>
public static class LocalAdServer
{
    private const int DaysAway = 3;

    /// <summary>The player was away for some days, and hasn't been greeted yet.</summary>
    private static readonly PerHost<bool> IsGreetingDue = new();

    /// <summary>"answers.houseAd" in services.json: with "always" there is one at every place, with "never" none.</summary>
    private static string Frequency => ServiceSettings.Get("answers.houseAd");

    /// <summary>Notes that the player is here today. The map may never ask: he may leave the game from a board.</summary>
    public static void NoteVisit()
    {
        var service = new LocalService("houseAd");
        DateTime today = EngineHost.Current.Clock.UtcNow.Date;
        bool isKnown = DateTime.TryParse(service.Kept.GetText("last"), CultureInfo.InvariantCulture, out DateTime last);
        if (isKnown && last == today) return;
        service.Kept["last"] = today.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        if (service.Keep() && isKnown && (today - last).Days >= DaysAway) IsGreetingDue.Value = true;
    }

    /// <summary>Answers as the server does, in the next frame.</summary>
    public static void Ask(string location, Action<string> answered)
    {
        new LocalService("houseAd").Answer(() => answered(IsDue(location) ? """{ "ads": [{ "provider": "greeting" }] }""" : """{ "ads": [] }"""));
    }

    private static bool IsDue(string location)
    {
        if (Frequency != "") return Frequency == "always";
        if (location != "meta_map" || !IsGreetingDue.Value) return false;
        IsGreetingDue.Value = false;
        return true;
    }
}
