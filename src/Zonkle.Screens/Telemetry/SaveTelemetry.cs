/*
 * Connects the save data to the telemetry. Listen waits for a PersistedDataManager to be created
 * and then subscribes to its events: a migration or a load updates the shared Player fields, while
 * failures and changes of account are sent as events. A merge of players is reported only while a
 * login that was started is still marked as such.
 */
using System.Globalization;
using Zonkle.Live.Social;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Telemetry;

/// <summary>Reports what becomes of the save data, and takes over what it knows of the player.</summary>
public static class SaveTelemetry
{
    private const string AccountMerge = "2660";

    /// <summary>Called before anybody asks for the save data, so that its first load is reported too.</summary>
    public static void Listen() => PersistedDataManager.OnCreated += static saved =>
    {
        // Only stored here; it goes out in the fourth block of player data and stays -1 until a
        // migration is announced.
        saved.OnMigrated += static status => MetricsManager.Player.telemetry_mig = (int)status;
        saved.OnLoaded += MetricsManager.SyncPersistedFields;
        saved.OnLoadFailed += LoadFailed;
        saved.OnAccountChanging += MetricsManager.SendIDChange;
        saved.OnPlayersMerged += MetricEventCall;
    };

    private static void LoadFailed(PersistedDataManager.LoadProblem problem, int version)
    {
        // Problems other than these three go unreported. A version is sent only for the two online
        // cases.
        switch (problem)
        {
            case PersistedDataManager.LoadProblem.Migration: MetricsManager.SendErrorData("MIGRATION", "exception"); break;
            case PersistedDataManager.LoadProblem.OnlineLoading: MetricsManager.SendErrorData("ONLINE_LOADING", "exception", $"{version}"); break;
            case PersistedDataManager.LoadProblem.OnlineMigration: MetricsManager.SendErrorData("ONLINE_MIGRATION", "exception", $"{version}"); break;
        }
    }

    /// <summary>The first merge after a login joins two players: the report tells which one lives on.</summary>
    private static void MetricEventCall(int sourceLevel, int targetLevel)
    {
        FacebookManager social = SharedManagers.facebookManager;
        GameServiceCenter services = SharedManagers.gameServiceCenter;
        // Without a login under way the merge is no consequence of one, so nothing is sent.
        if (!social.isStartedFBSigning && !services.isStartedAppleSigning) return;

        const string Apple = "AppleID", Social = "SNSUserID", Device = "deviceID";
        string socialId = social.fbUserId ?? "";
        string first = services.isStartedAppleSigning ? services.IsAppleSignedIn() ? Social : Device : FacebookManager.IsFBLoggedIn() ? Apple : Device;
        string second = social.isStartedFBSigning ? Social : services.isStartedAppleSigning ? Apple : Device;
        (int Level, string Id)[] sides = [(sourceLevel, IdOf(first)), (targetLevel, IdOf(second))];
        // The lower level goes first: 30 and 12 are swapped to 12 and 30. At equal levels the
        // target comes first.
        if (sourceLevel >= targetLevel) Array.Reverse(sides);
        MetricsManager.CaptureWalletDetailsOnAccountMerges(
            AccountMerge, sides[0].Level.ToString(CultureInfo.InvariantCulture), sides[1].Level.ToString(CultureInfo.InvariantCulture), sides[0].Id, sides[1].Id, "", socialId);
        // Ends the login for this report, so that later merges stop at the check above until
        // another login starts.
        social.isStartedFBSigning = services.isStartedAppleSigning = false;

        string IdOf(string type) => type switch { Apple => "", Social => socialId, _ => ZonkleUtil.Instance.EncryptedPlayerId };
    }
}
