/*
 * Answers whether the player is old enough for the country that the platform names, from a
 * birthdate in seconds since the Unix epoch, held in memory for each host. StatusOf decides for
 * all the checks. The entries with a handler call it before they return, and release its key right
 * after.
 */
using Zonkle.Engine.Json;
using Zonkle.Services.ZibSdk;
using static Zonkle.Services.SdkBridge.TavrinBridge_AgeCompliance;

namespace Zonkle.Services.Local;

/// <summary>The rules about age: where the device stands, and what the player has told about himself.</summary>
public static partial class LocalSdk
{
    /// <summary>
    /// int.MinValue marks a date not given yet; a double holds it exactly, so StatusOf can compare
    /// with ==.
    /// </summary>
    private static readonly PerHost<double> Birthdate = new(_ => int.MinValue);

    private static void TavrinBridge_AgeCompliance_setBirthdate(double seconds) => Birthdate.Value = seconds;

    private static double TavrinBridge_AgeCompliance_getBirthdate() => Birthdate.Value;

    private static nint TavrinBridge_AgeCompliance_checkAgeCompliance(TavrinBridge_AgeCompliance_checkAgeComplianceCallback handler, nint key) =>
        TavrinBridge_AgeCompliance_checkAgeComplianceWithBirthdate(Birthdate.Value, handler, key);

    private static nint TavrinBridge_AgeCompliance_checkAgeComplianceWithBirthdate(
        double seconds, TavrinBridge_AgeCompliance_checkAgeComplianceCallback handler, nint key)
    {
        handler(StatusOf(seconds) == ComplianceStatus.COMPLIANT, 0, key);
        Keys.Value.Dispose(key);
        return key;
    }

    private static nint TavrinBridge_AgeCompliance_requestRequirements(TavrinBridge_AgeCompliance_requestRequirementsCallback handler, nint key)
    {
        // The handler can count on this text only during its call, as the loan ends with this
        // method.
        using var requirements = new MarshalUtility.LentText(JsonText.Write(new JsonMap { ["country"] = Platform.GetCountryShortCode() }));
        handler(requirements.Pointer, 0, key);
        Keys.Value.Dispose(key);
        return key;
    }

    private static int TavrinBridge_AgeCompliance_getComplianceStatus() => (int)StatusOf(Birthdate.Value);

    private static ComplianceStatus StatusOf(double birthdate)
    {
        if (birthdate == int.MinValue) return ComplianceStatus.USER_DOB_NOT_AVAILABLE;
        int limit = CountryUtils.GetCompliantAge(Platform.GetCountryShortCode());
        // With a limit of 13, a birthdate of 0, which is 1 January 1970, is compliant from the
        // start of 1 January 1983 in UTC: the birthday itself counts.
        return DateTime.UnixEpoch.AddSeconds(birthdate).AddYears(limit) <= EngineHost.Current.Clock.UtcNow ? ComplianceStatus.COMPLIANT : ComplianceStatus.NOT_COMPLIANT;
    }
}
