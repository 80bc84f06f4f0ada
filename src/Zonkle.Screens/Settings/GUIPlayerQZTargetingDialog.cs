using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Settings;

/// <summary>Whether the game may pick its own ads by how the player plays. An answer counts at once.</summary>
public sealed class GUIPlayerQZTargetingDialog : Component
{
    public YesNoChoice choice = null!;

    public override void OnStart()
    {
        choice.Chosen += Choose;
        choice.UpdateButtonsState(ZibRevSDKManager.Instance.GetInternalTargetedAdsEnabled());
    }

    public void OnCloseRelease() => DialogManager.Answer(this, null);

    private void Choose(bool isPlayerOptIn)
    {
        ZibRevSDKManager.Instance.SetInternalTargetedAdsEnabled(isPlayerOptIn);
        choice.UpdateButtonsState(isPlayerOptIn);
    }
}
