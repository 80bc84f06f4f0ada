
/*
 * Holds what the game reads and sets about the program, such as its language and the player ids.
 * FindMethod reaches the public members of Application through Classes: an entry ending in
 * "getDocumentPath" finds the property DocumentPath. What can be set lives in PerHost fields, so
 * hosts don't share it.
 */
namespace Zonkle.Services.Local;

/// <summary>What this program is, and where it keeps its things.</summary>
public static partial class LocalSdk
{
    private static readonly PerHost<Dictionary<string, string?>> PlayerIds = new(_ => []);
    private static readonly PerHost<string?> LanguageCode = new();
    private static readonly PerHost<string?> SpecifiedPlayerId = new();

    private static class Application
    {
        public static string ApplicationBundleId => "zonkle";
        public static string ApplicationName => Product.Name;
        public static string ApplicationVersion => Platform.GetBundleVersion();
        /// <summary>
        /// Until a language is set, the first two letters of the locale count, "de" of "de-DE";
        /// setting null goes back to that.
        /// </summary>
        public static string ApplicationLanguageCode { get => LanguageCode.Value ?? Platform.GetCurrentLocale()[..2]; set => LanguageCode.Value = value; }
        public static string DocumentPath => EngineHost.Current.Data.Path;
        public static string CachePath => EngineHost.Current.Data.Path;
        public static string TempPath => Path.GetTempPath();
        public static string DeviceString => Hardware.Model;
        public static int AgeCompliance => (int)TavrinBridge_AgeCompliance.GetComplianceStatus();
        public static Dictionary<string, string?> PlayerIdMap => PlayerIds.Value;
        public static string? GameSpecifiedPlayerId { get => SpecifiedPlayerId.Value; set => SpecifiedPlayerId.Value = value; }

        public static void SetPlayerId(string key, string? playerId) => PlayerIds.Value[key] = playerId;
    }
}
