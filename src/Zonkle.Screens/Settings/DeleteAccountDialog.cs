/*
 * Turns the state of a deletion into title, text, picture and either waiting dots or a continue
 * button. DeleteAccountManager calls ChangeDialogText whenever the state changes and, after a
 * failure, SetErrorText to refine the message. The button hands the remembered outcome back to the
 * manager, which clears the local data only after a success.
 */
using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Settings;

/// <summary>Shows how far the deletion of the account has come, and how it ended.</summary>
public sealed class DeleteAccountDialog : Component
{
    private static readonly string[] TimeOutError = ["timeout", "Cannot connect"];

    public Label title = null!;
    public Node ribbon = null!;
    public Label message = null!;
    public Node continueButton = null!;
    public SpriteWidget scene = null!;

    /// <summary>Dots that tell that something goes on.</summary>
    public Node waiting = null!;

    /// <summary>Whether the account is gone, so that what this computer has of it must go too.</summary>
    private bool _isAndroidDeletion;

    public void ChangeDialogText(DeleteAccountState state)
    {
        (string titleKey, string messageKey, string picture) = state switch
        {
            DeleteAccountState.Success => ("deleted", "deletesuccess_android", "account-deleted"),
            DeleteAccountState.Failed => ("DELETE_FAILURE_TITLE_TEXT", "cannot_connect", "account-failed"),
            _ => ("", "DeletingText", "account-deleting"),
        };
        bool isOver = state is DeleteAccountState.Success or DeleteAccountState.Failed;
        _isAndroidDeletion = state == DeleteAccountState.Success;
        // Of the states, only Failed lets events through again here; after Success they stay
        // ignored until the manager's OnDestroy resets the flag.
        ZonkleUtil.Instance.ignoreAllEvents = state != DeleteAccountState.Failed;
        ribbon.SetActive(isOver);
        continueButton.SetActive(isOver);
        waiting.SetActive(!isOver);
        title.Text = titleKey == "" ? "" : DialogManager.Localized(titleKey);
        message.Text = DialogManager.Localized(messageKey);
        scene.Sprite = picture;
    }

    public void SetErrorText(string error)
    {
        // Must run after ChangeDialogText, which would overwrite the text. Matching is
        // case-sensitive. An error that fits neither check keeps the message already shown, and
        // "Server Error" wins if both fit.
        if (TimeOutError.Any(error.Contains)) message.Text = DialogManager.Localized("cannot_connect");
        if (error.Contains("Server Error")) message.Text = DialogManager.Localized("DELETE_FAILURE_TEXT2");
    }

    public void OnYesButtonRelease() => DialogManager.Answer(this, () => DeleteAccountManager.DestroyDeleteAccountManagerInstance(_isAndroidDeletion));
}
