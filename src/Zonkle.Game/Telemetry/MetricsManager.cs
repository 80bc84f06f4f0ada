using System.Diagnostics.CodeAnalysis;

namespace Zonkle.Game.Telemetry;

/// <summary>
/// What play reports about itself: fields that all areas write, under the short names of the reports, and events.
/// Nothing leaves the machine.
/// </summary>
[SuppressMessage("Style", "IDE1006", Justification = "The fields bear the names of the reports.")]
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

    // The player

    public static string telemetry_pid = "";
    public static bool telemetry_hm;
    public static string telemetry_fbid = "";
    public static bool telemetry_fbs;

    /// <summary>A <see cref="PersistedDataManager.MIGRATION_STATUS"/>.</summary>
    public static int telemetry_mig = -1;

    /// <summary>Ids of the tests that the player takes part in.</summary>
    public static string telemetry_abti = "";

    // Progress

    /// <summary>All stars.</summary>
    public static int telemetry_csc;

    /// <summary>The level last started, counted from 1.</summary>
    public static int telemetry_llp = -1;

    /// <summary>The highest level started.</summary>
    public static int telemetry_mlp;

    /// <summary>Running number of the round.</summary>
    public static int telemetry_rid;

    /// <summary>Descriptive name of the current level.</summary>
    public static string telemetry_ldn = "";

    /// <summary>Stars earned on the level.</summary>
    public static int telemetry_st;

    /// <summary>Lives held at the end of the level.</summary>
    public static int telemetry_lb;

    /// <summary>Lives lost on the level so far.</summary>
    public static int telemetry_cll;

    // One level; ResetGameplayFields starts them over

    /// <summary>Shots fired.</summary>
    public static int telemetry_sf;

    /// <summary>The player's score.</summary>
    public static int telemetry_scr;

    /// <summary>Free balls from the score.</summary>
    public static int telemetry_fbp;

    /// <summary>Free balls from the bucket.</summary>
    public static int telemetry_fbb;

    /// <summary>Free balls from the coin flip.</summary>
    public static int telemetry_cfw;

    /// <summary>Coin flips.</summary>
    public static int telemetry_cf;

    /// <summary>Green pegs hit.</summary>
    public static int telemetry_gph;

    /// <summary>Purple pegs removed.</summary>
    public static int telemetry_pph;

    /// <summary>The level had no stars when it began.</summary>
    public static bool telemetry_faw;

    /// <summary>Style shots.</summary>
    public static int telemetry_ss;

    /// <summary>Points of the last bonus bucket.</summary>
    public static int telemetry_bbp;

    /// <summary>Objectives at the start.</summary>
    public static int telemetry_sob;

    /// <summary>Objectives left.</summary>
    public static int telemetry_rob;

    /// <summary>Balls left.</summary>
    public static int telemetry_rbc;

    /// <summary>Balls at the start.</summary>
    public static int telemetry_sbc;

    /// <summary>The Master in play.</summary>
    public static string telemetry_mu = "";

    /// <summary>Balls lost in fire pits.</summary>
    public static int telemetry_bls;

    /// <summary>Touches of the aiming wheel.</summary>
    public static int telemetry_swtc;

    /// <summary>Where the guide pointed at the first shot.</summary>
    public static string telemetry_xyc = "";

    /// <summary>Presses of fast forward.</summary>
    public static int telemetry_ffc;

    /// <summary>The seed of the board's colours.</summary>
    public static int telemetry_rs;

    /// <summary>How the last round ended: "win", "lose" or why it was left.</summary>
    public static string telemetry_eor = "";

    public static void ResetGameplayFields()
    {
        telemetry_sf = telemetry_scr = telemetry_fbp = telemetry_fbb = telemetry_cfw = telemetry_cf = 0;
        telemetry_gph = telemetry_pph = telemetry_ss = telemetry_bbp = telemetry_sob = telemetry_rob = 0;
        telemetry_rbc = telemetry_sbc = telemetry_bls = telemetry_swtc = telemetry_ffc = telemetry_rs = 0;
        telemetry_faw = false;
        telemetry_mu = telemetry_xyc = telemetry_eor = telemetry_abti = "";
    }

    /// <summary>Takes over what the save data knows.</summary>
    public static void SyncPersistedFields()
    {
        PersistedDataManager save = PersistedDataManager.instance;
        telemetry_pid = save.GetPlayerID();
        telemetry_hm = save.GetIsMonetizer();
        telemetry_mlp = save.GetMaxLevelPlayed();
        telemetry_fbs = save.GetHasSentFBRequest();
        telemetry_fbid = save.GetFBID() ?? "";
        // The save data may be wanted before the first scene brings the list of levels.
        if (SharedManagers.instance is not null) telemetry_csc = save.GetTotalStars();
    }

    public static void SendQZDPCustomEvents(
        string customEventID, string kv04, string kv05, string kv06, string kv07, string kv08, string kv09, bool sendMetaTelemetry)
    {
    }

    public static void SendErrorData(string errorType, string details0, string details1 = "", string details2 = "", string details3 = "", string details4 = "")
    {
    }
}
