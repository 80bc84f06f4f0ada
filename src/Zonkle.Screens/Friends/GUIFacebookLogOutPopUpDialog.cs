namespace Zonkle.Screens.Friends;

/// <summary>Asks whether the player wants to leave his friends.</summary>
public sealed class GUIFacebookLogOutPopUpDialog : Component
{
    /// <summary>The dialog that follows a yes, and disconnects the player.</summary>
    public Template warningDialogPrefab = null!;

    // Called by the dialog's buttons

    public void OnYesButtonRelease() => DialogManager.Answer(this, () =>
    {
        DialogManager.SpawnDialog(warningDialogPrefab);
        SharedManagers.uiHelper.Tell(ScreenChoice.LeaveFriendsYes);
    });

    public void OnNoButtonRelease() => DialogManager.Answer(this, static () => SharedManagers.uiHelper.Tell(ScreenChoice.LeaveFriendsNo));
}
