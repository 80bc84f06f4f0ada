using System.Globalization;

namespace Zonkle.Services.Local;

/// <summary>Stands in for the house's ad server: whoever comes back after some days gets a postcard of the crew.</summary>
public static class LocalAdServer
{
    private const int DaysAway = 3;

    /// <summary>"answers.houseAd" in services.json: with "always" there is one at every place, with "never" none.</summary>
    private static string Frequency => ServiceSettings.Get("answers.houseAd");

    /// <summary>Answers as the server does, in the next frame.</summary>
    public static void Ask(string location, Action<string> answered)
    {
        var service = new LocalService("houseAd");
        service.Answer(() => answered(IsDue(service, location) ? """{ "ads": [{ "provider": "greeting" }] }""" : """{ "ads": [] }"""));
    }

    private static bool IsDue(LocalService service, string location)
    {
        if (Frequency != "") return Frequency == "always";
        if (location != "meta_map") return false;
        DateTime today = EngineHost.Current.Clock.UtcNow.Date;
        bool wasAway = DateTime.TryParse(service.Kept.GetText("last"), CultureInfo.InvariantCulture, out DateTime last) && (today - last).Days >= DaysAway;
        service.Kept["last"] = today.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        return service.Keep() && wasAway;
    }
}
