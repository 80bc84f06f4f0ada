/*
 * Runs one account deletion from request to clean-up. OnCreate opens the dialog and starts the
 * online delete, whose callback leads to Failed at once or, through the LogOut task, to Success.
 * The manager then stays until the dialog's button calls DestroyDeleteAccountManagerInstance, and
 * OnDestroy takes back the subscription, the block on events and the dialog.
 */
using Zonkle.Live.Social;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Settings;

public enum DeleteAccountState { NotBegin = 0, InProgress = 1, Success = 2, Failed = 3 }

/// <summary>Deletes the player's account: at the service first, then here. Nothing can be touched meanwhile.</summary>
public sealed class DeleteAccountManager : Component
{
    /// <summary>Seconds in which the last save reaches the file, before the player is logged out.</summary>
    private const float SecondsBeforeLogout = 5f;

    /// <summary>
    /// Set in OnCreate and never cleared; readers go through Alive, so a destroyed manager left
    /// here doesn't stop a new deletion.
    /// </summary>
    private static readonly PerHost<DeleteAccountManager?> Instance = new();

    public Template dialogTemplate = null!;

    private DeleteAccountDialog? _deleteDialog;

    public DeleteAccountState deleteState { get; private set; }

    /// <summary>Begins the deletion unless one is under way.</summary>
    public static DeleteAccountManager CreateInstance(Template template) =>
        Instance.Value.Alive() ?? template.Instantiate<DeleteAccountManager>(EngineHost.Current.Scenes.Survivors);

    /// <param name="isAndroidDeletion">Empties the game's folder and closes the game.</param>
    public static void DestroyDeleteAccountManagerInstance(bool isAndroidDeletion)
    {
        // The dialog passes true only after Success, so a failed deletion leaves the local save
        // alone.
        if (isAndroidDeletion) PersistedDataManager.instance.ClearAppData();
        if (Instance.Value.Alive() is { } manager) manager.Host.Destroy(manager.Node);
    }

    public override void OnCreate()
    {
        Instance.Value = this;
        _deleteDialog = DialogManager.SpawnDialog(dialogTemplate).Require<DeleteAccountDialog>();
        Show(DeleteAccountState.InProgress);
        // Subscribed before the request and after InProgress is shown, so that an answer that
        // comes at once is neither missed nor overwritten.
        PersistedDataManager.OnDeleteComplete += DeleteAccountCallBack;
        PersistedDataManager.instance.DoOnlineDelete();
    }

    public override void OnDestroy()
    {
        // The event is static and would otherwise go on calling a destroyed manager.
        PersistedDataManager.OnDeleteComplete -= DeleteAccountCallBack;
        ZonkleUtil.Instance.ignoreAllEvents = false;
        if (_deleteDialog.Alive() is { } dialog) Host.Destroy(dialog.Node);
    }

    private void DeleteAccountCallBack(bool success, string statusStr)
    {
        if (success)
        {
            StartTask(LogOut());
            return;
        }
        Show(DeleteAccountState.Failed);
        _deleteDialog?.SetErrorText(statusStr);
    }

    private IEnumerator<Wait> LogOut()
    {
        yield return Wait.RealSeconds(SecondsBeforeLogout);
        if (FacebookManager.IsFBLoggedIn()) SharedManagers.facebookManager.FBLogout();
        Show(DeleteAccountState.Success);
    }

    private void Show(DeleteAccountState state)
    {
        deleteState = state;
        _deleteDialog.Alive()?.ChangeDialogText(state);
    }
}
