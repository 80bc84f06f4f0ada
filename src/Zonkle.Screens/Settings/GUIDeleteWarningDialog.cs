using Zonkle.Engine.Widgets;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Settings;

/// <summary>Asks whether the player's account is really to be deleted, with everything he has won.</summary>
public sealed class GUIDeleteWarningDialog : Component
{
    public Template deleteAccountManagerPrefab = null!;
    public Label message = null!;

    /// <summary>The player heard in an earlier run that the deletion failed, and may not want it any more.</summary>
    public void AskAgain() => message.Text = DialogManager.Localized("DeleteAgainText");

    public void OnNoButtonRelease() => DialogManager.Answer(this, PersistedDataManager.instance.KeepAccount);

    public void OnYesButtonRelease()
    {
        if (NetworkHelper.CheckForActiveNetworkConnection(Node)) DialogManager.Answer(this, () => DeleteAccountManager.CreateInstance(deleteAccountManagerPrefab));
    }

    public void OnMoreInfoRelease() => Pages.ShowAccountDeletion();
}
