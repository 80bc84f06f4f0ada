/*
 * Finds out the player's country and keeps it for the rest of the program. RestCallForGeoLocation
 * asks a web service and falls back to FetchLocationRequirements; both write the country and the
 * fetched flag into the shared Found, and the two setters can do so as well.
 * GetCurrentDeviceLocale reads the country from there and turns to the carrier's country while it
 * is empty.
 */
using Zonkle.Engine.Json;
using Zonkle.Engine.Net;

namespace Zonkle.Services.ZibSdk;

/// <summary>In which country the player is, as a service saw it, or as his device says.</summary>
public static class GDPRUtils
{
    private const int GeoLocationSeconds = 15;

    private static readonly PerHost<Found> State = new(_ => new Found());

    /// <summary>The service has answered, if only that it doesn't know.</summary>
    public static bool IsLocalRequirementsFetched => State.Value.IsFetched;

    /// <summary>Two letters; "" when nobody knows.</summary>
    public static string GetCurrentDeviceLocale()
    {
        string code = State.Value.Country;
        ZDebug.LogWarning("[Zonkle] deviceLocalCode s:" + code);
        // The stored country comes first; the carrier is asked only when there is none, and its
        // answer isn't stored.
        return code != "" ? code : Platform.GetCarrierCountryCode();
    }

    /// <summary>
    /// Without the carrier's country to fall back on, so it can be "" where GetCurrentDeviceLocale
    /// gives a code.
    /// </summary>
    public static string GetGeoIpCountryCode() => State.Value.Country;

    /// <summary>
    /// Replaces what a service has found, but a later answer with a country replaces this in turn.
    /// The fetched flag stays as it is.
    /// </summary>
    public static void SetDeviceLocale(string countryCode) => State.Value.Country = countryCode;

    public static void setLocalFetchedFromTavrin() => State.Value.IsFetched = true;

    public static bool IsCurrentLocaleInList(IReadOnlyCollection<string>? localeList)
    {
        ZDebug.LogWarning("[Zonkle] IsCurrentLocaleInList:");
        // An exact comparison, so the list needs its codes in the same case. A null or empty list
        // gives false.
        if (localeList is { Count: > 0 }) return localeList.Contains(GetCurrentDeviceLocale());
        ZDebug.LogWarning("Cannot check for current locale in empty locale list!");
        return false;
    }

    public static void FetchLocationRequirements()
    {
        ZDebug.LogWarning("[Zonkle] IsDataAvailable():" + TavrinBridge_OrvelloEnvironment.GetComponent().IsDataAvailable());
        // Taken before the request, so that the answer goes into the state that was current when
        // it was asked for.
        Found found = State.Value;
        TavrinBridge_AgeCompliance.RequestRequirements((requirements, error) =>
        {
            if (error.IsNull())
            {
                // An answer without a country clears the stored one, which brings the carrier's
                // country back into play.
                found.Country = requirements.GetText("country") ?? "";
                ZDebug.Log("geoAgeRequirements - country: " + found.Country);
                ZDebug.LogWarning("[Zonkle] geoAgeRequirements - country:" + found.Country);
            }
            else
            {
                ZDebug.LogError("RequestRequirements() failed with: " + error.GetReason());
                ZDebug.LogWarning("[Zonkle] RequestRequirements() failed with::" + error.GetReason());
            }
            // Set after a failure too, so that whoever waits for the flag isn't held up; the
            // stored country is then left alone.
            found.IsFetched = true;
        });
    }

    /// <summary>Asks a service that tells the country by the device's address; the requirements' service if it doesn't answer.</summary>
    public static IEnumerator<Wait> RestCallForGeoLocation(string url, Action? callback)
    {
        // This is an iterator, so nothing is sent until somebody runs it.
        WebRequest request = new WebRequest(url) { TimeoutSeconds = GeoLocationSeconds }.Send(EngineHost.Current);
        yield return request.Answer;
        // Any status but 200 counts as no answer. A 200 whose text can't be read or has no
        // countryCode leaves the stored country as it was and doesn't start the fallback.
        bool isAnswered = request.Status == 200;
        if (!isAnswered) FetchLocationRequirements();
        else if (JsonText.TryParseMap(request.Text, out JsonMap? answer) && answer.GetText("countryCode") is { } country) State.Value.Country = country;
        State.Value.IsFetched = true;
        callback?.Invoke();
        ZDebug.Log($"[GPRUtils] ReponseCode\t{request.Status}\tError String\t{request.Error}Result String\t{(isAnswered ? request.Text : "")}");
    }

    /// <summary>
    /// Starts out with an unknown country and nothing fetched.
    /// </summary>
    private sealed class Found
    {
        public string Country { get; set; } = "";

        public bool IsFetched { get; set; }
    }

    /// <summary>Where the device keeps what was agreed to.</summary>
    public static class GDPRConstants
    {
        /// <summary>
        /// Each key's text is the constant's own name, so renaming a constant changes the key and
        /// loses sight of what is stored under the old one.
        /// </summary>
        public const string UsageSharingKey = nameof(UsageSharingKey);
        public const string HasChangedUsageSharingKey = nameof(HasChangedUsageSharingKey);
        public const string ThirdPartyOptOutKey = nameof(ThirdPartyOptOutKey);
        public const string HasChangedThirdPartyOptOutKey = nameof(HasChangedThirdPartyOptOutKey);
        public const string QZOptOutKey = nameof(QZOptOutKey);
        public const string HasChangedQZOptOutKey = nameof(HasChangedQZOptOutKey);
        public const string ThirdPartyPopupShownKey = nameof(ThirdPartyPopupShownKey);
    }
}
