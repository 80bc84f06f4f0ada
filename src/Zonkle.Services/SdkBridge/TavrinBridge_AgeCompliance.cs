using Zonkle.Engine.Json;
using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>Which age the rules of the player's country ask for, and whether he has it.</summary>
public static class TavrinBridge_AgeCompliance
{
    public enum ComplianceStatus { AGE_REQUIREMENTS_NOT_AVAILABLE = 0, USER_DOB_NOT_AVAILABLE = 1, NOT_COMPLIANT = 2, COMPLIANT = 3 }

    public delegate void CheckComplianceCallback(bool isCompliant, TavrinBridge_Error error);

    public delegate void RequestRequirementsCallback(JsonMap requirements, TavrinBridge_Error error);

    public delegate void TavrinBridge_AgeCompliance_checkAgeComplianceCallback(bool isCompliant, nint error, nint key);

    public delegate void TavrinBridge_AgeCompliance_requestRequirementsCallback(nint requirements, nint error, nint key);

    private const string Prefix = "TavrinBridge_AgeCompliance_";

    /// <summary>What the library answers while it knows no date of birth.</summary>
    private const long NoBirthdate = int.MinValue;

    public static void SetBirthdate(DateTime birthdate) => SdkLibrary.Call<object?>(Prefix + "setBirthdate", MarshalUtility.DateTimeToUnixTimeStamp(birthdate));

    /// <summary>In local time; null while it isn't known.</summary>
    public static DateTime? GetBirthdate()
    {
        double seconds = SdkLibrary.Call<double>(Prefix + "getBirthdate");
        return checked((long)Math.Round(seconds)) == NoBirthdate ? null : DateTime.UnixEpoch.AddSeconds(seconds).ToLocalTime();
    }

    public static CheckComplianceHandle CheckCompliance(CheckComplianceCallback cb) =>
        new(SdkLibrary.Call<nint>(Prefix + "checkAgeCompliance", new TavrinBridge_AgeCompliance_checkAgeComplianceCallback(OnRequest), Key(cb)));

    public static CheckComplianceHandle CheckCompliance(DateTime birthdate, CheckComplianceCallback cb) =>
        new(SdkLibrary.Call<nint>(
            Prefix + "checkAgeComplianceWithBirthdate", MarshalUtility.DateTimeToUnixTimeStamp(birthdate), new TavrinBridge_AgeCompliance_checkAgeComplianceCallback(OnRequest), Key(cb)));

    /// <summary>Asks for the rules where the device is; "country" among them names the place.</summary>
    public static RequestRequirementsHandle RequestRequirements(RequestRequirementsCallback cb) =>
        new(SdkLibrary.Call<nint>(Prefix + "requestRequirements", new TavrinBridge_AgeCompliance_requestRequirementsCallback(OnRequest), Key(cb)));

    public static ComplianceStatus GetComplianceStatus() => SdkLibrary.Call<ComplianceStatus>(Prefix + "getComplianceStatus");

    // The same under the library's own names

    public static void setBirthdate(DateTime birthdate) => SetBirthdate(birthdate);

    public static DateTime? getBirthdate() => GetBirthdate();

    public static CheckComplianceHandle checkAgeCompliance(CheckComplianceCallback cb) => CheckCompliance(cb);

    public static CheckComplianceHandle checkAgeCompliance(DateTime birthdate, CheckComplianceCallback cb) => CheckCompliance(birthdate, cb);

    /// <summary>The library may call it on any thread.</summary>
    private static void OnRequest(bool isCompliant, nint error, nint key)
    {
        var wrapped = new TavrinBridge_Error(error);
        Queue<CheckComplianceCallback>(key, callback => callback(isCompliant, wrapped));
    }

    /// <summary>The library may call it on any thread.</summary>
    private static void OnRequest(nint requirements, nint error, nint key)
    {
        string text = MarshalUtility.ReadString(requirements) ?? "{}";
        var wrapped = new TavrinBridge_Error(error);
        Queue<RequestRequirementsCallback>(key, callback => callback(JsonText.TryParseMap(text, out JsonMap? map) ? map : [], wrapped));
    }

    /// <summary>Names a check that is under way.</summary>
    public readonly record struct CheckComplianceHandle(nint Value);

    /// <summary>Names a request that is under way.</summary>
    public readonly record struct RequestRequirementsHandle(nint Value);
}
