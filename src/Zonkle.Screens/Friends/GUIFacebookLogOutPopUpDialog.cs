namespace Zonkle.Screens.Friends;

/// <summary>Asks whether the player wants to leave his friends.</summary>
public sealed class GUIFacebookLogOutPopUpDialog : Component
{
    /// <summary>Comes after a yes, and does it.</summary>
    public Template warningDialogPrefab = null!;

    // Named by the dialog's buttons

    public void OnYesButtonRelease() => DialogManager.Answer(this, () =>
    {
        DialogManager.SpawnDialog(warningDialogPrefab);
        SharedManagers.uiHelper.Tell(ScreenChoice.LeaveFriendsYes);
    });

    public void OnNoButtonRelease() => DialogManager.Answer(this, static () => SharedManagers.uiHelper.Tell(ScreenChoice.LeaveFriendsNo));
}
