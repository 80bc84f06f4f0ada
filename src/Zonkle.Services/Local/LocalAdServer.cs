using System.Globalization;

namespace Zonkle.Services.Local;

/// <summary>Stands in for the house's ad server: whoever comes back to the map finds a picture of our own now and then.</summary>
public static class LocalAdServer
{
    private const int DaysBetween = 3;

    /// <summary>"answers.houseAd" in services.json: with "always" there is one at every place, with "never" none.</summary>
    private static string Frequency => ServiceSettings.Get("answers.houseAd");

    /// <summary>Answers as the server does, in the next frame.</summary>
    public static void Ask(string location, Action<string> answered)
    {
        var service = new LocalService("houseAd");
        service.Answer(() => answered(IsDue(service, location) ? """{ "ads": [{ "provider": "fenlow", "payload": { "asset": "ad-earmuffs" } }] }""" : """{ "ads": [] }"""));
    }

    /// <summary>The first days belong to the game.</summary>
    private static bool IsDue(LocalService service, string location)
    {
        if (Frequency != "") return Frequency == "always";
        if (location != "meta_map") return false;
        DateTime today = EngineHost.Current.Clock.UtcNow.Date;
        bool isKnown = DateTime.TryParse(service.Kept.GetText("last"), CultureInfo.InvariantCulture, out DateTime last);
        if (isKnown && (today - last).Days is >= 0 and < DaysBetween) return false;
        service.Kept["last"] = today.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        return service.Keep() && isKnown;
    }
}
