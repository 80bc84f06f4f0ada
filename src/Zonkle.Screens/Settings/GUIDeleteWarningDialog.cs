namespace Zonkle.Screens.Settings;

/// <summary>Asks whether the player's account is really to be deleted, with everything he has won.</summary>
public sealed class GUIDeleteWarningDialog : Component
{
    public Template deleteAccountManagerPrefab = null!;

    public void OnNoButtonRelease() => DialogManager.Answer(this, null);

    public void OnYesButtonRelease()
    {
        if (NetworkHelper.CheckForActiveNetworkConnection(Node)) DialogManager.Answer(this, () => DeleteAccountManager.CreateInstance(deleteAccountManagerPrefab));
    }

    public void OnMoreInfoRelease() => Pages.ShowAccountDeletion();
}
