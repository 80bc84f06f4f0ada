/*
 * Decides from the platform's network status whether online features can go ahead, and can explain
 * a refusal to the player in a native alert.
 */
using Zonkle.Progress.Texts;

namespace Zonkle.Live;

public static class NetworkHelper
{
    /// <summary>
    /// These are keys for LocalizationManager, not texts to show.
    /// </summary>
    public const string ErrorTitle = "ConnectionErrorTitle";
    public const string ErrorText = "ConnectionErrorNoNetwork";
    public const string SlowConnectionText = "ConnectionErrorSlowNetwork";

    /// <summary>Whether the network can be used; if not, an alert may tell the player.</summary>
    public static bool CheckForActiveNetworkConnection(Node? receiver, bool showWarning = true)
    {
        EPlatform_Network_Status status = Platform.GetNetworkStatus();
        // Only Wi-Fi and 3G count as connected; any other status, Network_Status_Dead among them,
        // gives false.
        bool connected = status is EPlatform_Network_Status.Network_Status_OK_WIFI or EPlatform_Network_Status.Network_Status_OK_3G;
        if (!connected && showWarning)
        {
            LocalizationManager texts = LocalizationManager.GetInstance();
            // Network_Status_Dead is told as a slow connection, any other failure as no network.
            string reason = status == EPlatform_Network_Status.Network_Status_Dead ? SlowConnectionText : ErrorText;
            NativeAlertHelper.ShowNativeAlert(texts.GetLocalizedString(ErrorTitle), texts.GetLocalizedString(reason), receiver, "", "", cancelable: true);
        }
        return connected;
    }
}
