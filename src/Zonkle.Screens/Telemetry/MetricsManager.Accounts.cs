using Zonkle.Live.Social;
using Zonkle.Progress.Save;
using Zonkle.Services.SdkBridge;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Telemetry;

/// <summary>Who the player is and what he agreed to.</summary>
public static partial class MetricsManager
{
    private const string IdChange = "2659";
    private const string Consent = "4300";

    private static string SocialId => FacebookManager.IsFBLoggedIn() ? FacebookManager.GetInstance().fbUserId ?? "" : "";

    /// <summary>What the player agreed to about ads, and whether he was asked.</summary>
    public static void SendTelemetryForPPAndATT()
    {
        string socialId = FacebookManager.IsFBLoggedIn() ? SocialId : "0";
        ZibRevSDKManager privacy = ZibRevSDKManager.Instance;
        if (!TavrinBridge_Tracking.GetComponent().IsEnabled()) return;
        Send(
            Consent,
            privacy.IsAgeCompliant() ? "COPPA - N" : "COPPA - Y",
            privacy.GetInternalTargetedAdsEnabled() ? "Opt-Out - N" : "Opt-Out - Y",
            // The servers know these two texts as they are.
            privacy.GetThirdPartyTargetedAdsEnabled() ? "3rd party Ads Opt-Out - N" : "3rd Party Ads Opt Out - Y",
            privacy.IsAgeGateFlowComplete ? "Consent PopUp Shown - Y" : "Consent PopUp Shown - N",
            "", "", "N/A", PersistedDataManager.instance.GetPlayerID(), socialId, GetUnixTimestamp());
        ZDebug.Log("sending Telemetry Data for Privacy Policy and App Tracking transperancy 4300");
    }

    /// <summary>Another account takes the place of the saved ones.</summary>
    public static void SendIDChange(string persistedDataFacebookID, string persistedDataAppleID)
    {
        // Nobody signs in with Apple here.
        const string AppleId = "";
        string socialId = SocialId;
        string apple = Compare(AppleId, persistedDataAppleID), social = Compare(socialId, persistedDataFacebookID);
        if (apple == social && apple != "YES") return;
        ZDebug.Log(
            $"Previous AppleID\t{persistedDataAppleID}\tPrevious FacebookID\t{persistedDataFacebookID}\tCurrent Facebook ID\t{socialId}\tCurrent AppleID\t{AppleId}");
        CapturePlayerIdsAtGameLaunch(IdChange, apple, social, AppleId, socialId);

        static string Compare(string current, string saved) => current.Length == 0 || saved.Length == 0 ? "NA" : current == saved ? "NO" : "YES";
    }

    public static void CapturePlayerIdsAtGameLaunch(string customEventID, string appleIdUpdated, string facebookIdUpdated, string AppleID, string FBID)
    {
        SendAccounts(customEventID, appleIdUpdated, facebookIdUpdated, "", "", AppleID, FBID);
        ZDebug.Log("sending account changed details upon game launch" + customEventID);
    }

    /// <summary>Two players have become one by a login.</summary>
    public static void CaptureWalletDetailsOnAccountMerges(
        string customEventID, string progressionLevelOnID1, string progressionLevelOnID2, string sourceIDType, string TargetIDType, string AppleID, string fbid)
    {
        SendAccounts(customEventID, progressionLevelOnID1, progressionLevelOnID2, sourceIDType, TargetIDType, AppleID, fbid);
        ZDebug.Log("sending Player account details upon account merge" + customEventID);
    }

    /// <summary>Counts as a round of its own. Whether it may be recorded is for the tracking alone to say.</summary>
    private static void SendAccounts(string id, string value03, string value04, string value05, string value06, string appleId, string socialId)
    {
        PersistedDataManager saved = PersistedDataManager.instance;
        Send(
            id, saved.IncrementRoundIDAndSave(), saved.GetPlayerID(), value03, value04, value05, value06, appleId, EngineHost.Current.Data.DeviceId, socialId,
            GetUnixTimestamp());
    }
}
