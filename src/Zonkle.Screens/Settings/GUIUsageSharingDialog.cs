using Zonkle.Engine.Input;
using Zonkle.Engine.Widgets;
using Zonkle.Screens.Dialogs;
using Zonkle.Services.SdkBridge;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Settings;

/// <summary>Whether the game may share how the player plays. An answer counts at once.</summary>
public sealed class GUIUsageSharingDialog : Component
{
    private const string LinkColor = "7FD6FF";
    private const string PrivacyLink = "0";

    public YesNoChoice choice = null!;
    public Label message = null!;

    public override void OnStart()
    {
        message.Text = CommonUtils.FormatStringWithURL("SETTINGS_USAGE_SHARING_BODY", LinkColor);
        choice.Chosen += Choose;
        choice.UpdateButtonsState(ZibRevSDKManager.Instance.GetUsageSharingEnabled());
    }

    /// <summary>A tap on the message.</summary>
    public void OnClick()
    {
        if (message.LinkAt(message.Node.Require<TouchItem>().TouchPosition) == PrivacyLink) Pages.ShowPrivacy();
    }

    public void OnCloseRelease() => DialogManager.Answer(this, null);

    private void Choose(bool isShared)
    {
        // The next start reads it before anything is recorded.
        Platform.WriteDataToRegistry("TavrinTracking", $"{isShared}");
        TavrinBridge_Tracking.GetComponent().SetEnabled(isShared);
        ZibRevSDKManager.Instance.SetUsageSharingEnabled(isShared);
        choice.UpdateButtonsState(isShared);
    }
}
