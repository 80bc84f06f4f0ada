using System.Globalization;
using Zonkle.Engine.Json;
using Zonkle.Progress.Save;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Screens.Telemetry;

/// <summary>
/// What play reports about itself: fields that all areas write, and events with a number for an id, which the
/// platform's tracking records as far as the player allows.
/// </summary>
public static partial class MetricsManager
{
    /// <summary>The event of an error.</summary>
    public const string ERROR_REPORTING_ID = "2655";

    /// <summary>The servers' number for values that are texts.</summary>
    private const string TextType = "15";

    private const int MostValues = 10;

    /// <summary>Stands for a value that an event leaves out; the next one keeps its number.</summary>
    private static readonly object LeftOut = new();

    private static readonly (string Type, string Value)[] Keys =
        [.. Enumerable.Range(1, MostValues).Select(static number => ($"keyType{number:00}", $"keyValue{number:00}"))];

    private static readonly PerHost<PlayerTelemetry> PlayerFields = new(_ => new PlayerTelemetry());
    private static readonly PerHost<RoundTelemetry> RoundFields = new(_ => new RoundTelemetry());

    /// <summary>What lasts as long as the program runs.</summary>
    public static PlayerTelemetry Player => PlayerFields.Value;

    /// <summary>What starts over with every level and every visit to the map.</summary>
    public static RoundTelemetry Round => RoundFields.Value;

    public static void ResetGameplayFields() => RoundFields.Value = new RoundTelemetry();

    public static void ResetChallengeFields()
    {
        PlayerTelemetry player = Player;
        player.telemetry_chl1 = player.telemetry_chl2 = player.telemetry_chl3 = player.telemetry_chl4 = player.telemetry_chl5 = player.telemetry_chl6 = 0;
    }

    /// <summary>Takes over what the save data knows.</summary>
    public static void SyncPersistedFields()
    {
        PersistedDataManager save = PersistedDataManager.instance;
        Player.telemetry_apv = Platform.GetBundleVersion();
        Player.telemetry_pid = save.GetPlayerID();
        Player.telemetry_hm = save.GetIsMonetizer();
        Player.telemetry_mlp = save.GetMaxLevelPlayed();
        Player.telemetry_fbs = save.GetHasSentFBRequest();
        Player.telemetry_fbid = save.GetFBID() ?? "";
        // The save data may be wanted before the first scene brings the list of levels.
        if (SharedManagers.instance is not null) Player.telemetry_csc = save.GetTotalStars();
    }

    /// <summary>What last happened between the player and his friends.</summary>
    public static void SetSocialFields(
        string location, string eventType, string subEvent, string result, string reward, string requestType = "", string requestId = "", string recipient = "")
    {
        RoundTelemetry round = Round;
        (round.telemetry_rloc, round.telemetry_revt, round.telemetry_rsvt, round.telemetry_rslt) = (location, eventType, subEvent, result);
        (round.telemetry_fbcr, round.telemetry_rtyp, round.telemetry_rqid, round.telemetry_rqrid) = (reward, requestType, requestId, recipient);
    }

    /// <summary>What was last bought.</summary>
    /// <param name="location">Where in the game.</param>
    /// <param name="sku">The boost or bundle.</param>
    /// <param name="kind">"BOOST", "GATES" or "LIVES".</param>
    /// <param name="cents">Its price in the store.</param>
    public static void SetPurchaseFields(string location, string sku, string kind, int cents)
    {
        RoundTelemetry round = Round;
        (round.telemetry_iaploc, round.telemetry_sku, round.telemetry_skuty, round.telemetry_iapcent) = (location, sku, kind, cents);
    }

    // Events

    /// <summary>Reports something under its number, with six values of the caller's.</summary>
    /// <param name="sendMetaTelemetry">Whether all that is known about player and round follows.</param>
    public static void SendQZDPCustomEvents(
        string customEventID, string? kv04, string? kv05, string? kv06, string? kv07, string? kv08, string? kv09, bool sendMetaTelemetry)
    {
        if (!TavrinBridge_Tracking.GetComponent().IsEnabled()) return;
        Send(customEventID, Player.telemetry_rid, Player.telemetry_pid, Player.telemetry_llp, kv04, kv05, kv06, kv07, kv08, kv09, GetUnixTimestamp());
        ZDebug.Log("sending custom event telemetry to QZDP");
        ZDebug.Log("sending player data to QZDP in custom event " + customEventID);
        if (sendMetaTelemetry) SendQZDPPlayerData();
    }

    public static void SendErrorData(string errorType, string details0, string details1 = "", string details2 = "", string details3 = "", string details4 = "") =>
        SendQZDPCustomEvents(ERROR_REPORTING_ID, errorType, details0, details1, details2, details3, details4, false);

    /// <summary>Whole seconds since 1970.</summary>
    public static string GetUnixTimestamp() => EngineHost.Current.Clock.UnixTime.ToString(CultureInfo.InvariantCulture);

    /// <summary>Letters, digits, spaces and hyphens; a space stands for everything else.</summary>
    public static string FilterString(string str) =>
        string.Concat(str.Select(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '-' ? letter : ' '));

    /// <summary>Hands an event over: up to ten values, each behind its type.</summary>
    private static void Send(string id, params ReadOnlySpan<object?> values)
    {
        var data = new OrderedDictionary<string, string?>(1 + 2 * MostValues) { ["eventType"] = id };
        for (int i = 0; i < values.Length; i++)
        {
            if (values[i] == LeftOut) continue;
            data.Add(Keys[i].Type, TextType);
            data.Add(Keys[i].Value, JsonText.ValueText(values[i]));
        }
        TavrinBridge_Tracking.GetComponent().LogEvent(TavrinBridge_TrackingOrvello.EVENT_ORVELLO_CUSTOM, data);
    }
}
