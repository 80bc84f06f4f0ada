namespace Zonkle.Game.Telemetry;

/// <summary>What play reports about itself: fields that all areas write, and events. Nothing leaves the machine.</summary>
public static class MetricsManager
{
    public const string LocationMap = "MAP";
    public const string LocationPointOfLoss = "POINT_OF_LOSS";
    public const string LocationPreSession = "PRE_SESSION";
    public const string LocationInSession = "IN_SESSION";
    public const string LocationRetry = "POST_LEVEL_DIALOG_RETRY";
    public const string LocationRestart = "RESTART_CONFIRMATION";
    public const string LocationMapNode = "MAP_NODE";
    public const string LocationLifeBank = "LIFEBANK";
    public const string LocationAutoStartup = "AUTO_STARTUP";
    public const string LocationFBDisconnectWarning = "WARNING_DIALOG_RECONNECT";
    public const string LocationHelpFriends = "HELP_FRIENDS";
    public const string LocationMessageCenter = "MESSAGE_CENTER";
    public const string LocationCoinStore = "COIN_STORE";
    public const string LocationEventIntroDialog = "EVENT_INTRO_DIALOG";
    public const string LocationChallenges = "CHALLENGES_DIALOG";

    private static readonly PerHost<PlayerTelemetry> PlayerFields = new(_ => new PlayerTelemetry());
    private static readonly PerHost<RoundTelemetry> RoundFields = new(_ => new RoundTelemetry());

    /// <summary>What lasts as long as the program runs.</summary>
    public static PlayerTelemetry Player => PlayerFields.Value;

    /// <summary>What starts over with every level and every visit to the map.</summary>
    public static RoundTelemetry Round => RoundFields.Value;

    public static void ResetGameplayFields() => RoundFields.Value = new RoundTelemetry();

    /// <summary>Takes over what the save data knows.</summary>
    public static void SyncPersistedFields()
    {
        PersistedDataManager save = PersistedDataManager.instance;
        Player.telemetry_pid = save.GetPlayerID();
        Player.telemetry_hm = save.GetIsMonetizer();
        Player.telemetry_mlp = save.GetMaxLevelPlayed();
        Player.telemetry_fbs = save.GetHasSentFBRequest();
        Player.telemetry_fbid = save.GetFBID() ?? "";
        // The save data may be wanted before the first scene brings the list of levels.
        if (SharedManagers.instance is not null) Player.telemetry_csc = save.GetTotalStars();
    }

    public static void SendQZDPCustomEvents(
        string customEventID, string kv04, string kv05, string kv06, string kv07, string kv08, string kv09, bool sendMetaTelemetry)
    {
    }

    /// <summary>What last happened between the player and his friends.</summary>
    public static void SetSocialFields(
        string location, string eventType, string subEvent, string result, string reward, string requestType = "", string requestId = "", string recipient = "")
    {
    }

    /// <summary>Two players have become one by a login.</summary>
    public static void CaptureWalletDetailsOnAccountMerges(
        string customEventID, string progressionLevelOnID1, string progressionLevelOnID2, string sourceIDType, string TargetIDType, string AppleID, string fbid)
    {
    }

    /// <summary>Another account takes the place of the saved ones.</summary>
    public static void SendIDChange(string persistedDataFacebookID, string persistedDataAppleID)
    {
    }

    public static void SendErrorData(string errorType, string details0, string details1 = "", string details2 = "", string details3 = "", string details4 = "")
    {
    }
}
