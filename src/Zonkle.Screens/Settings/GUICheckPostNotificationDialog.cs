using Zonkle.Game.Board;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Screens.Dialogs;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Settings;

/// <summary>
/// Asks for the permission to show reminders: once when a certain level opens, and whenever the player switches
/// reminders on without it.
/// </summary>
public sealed class GUICheckPostNotificationDialog : Component, IReminderQuestion
{
    private const string COMPLETED_LEVEL_NOTIFICATION_CHECK = "Completed_Level_Permission_Check";

    public Template dialogForNeedNotifcationAtLevel = null!;
    public Template dialogForDeniedNotificationAtLevel = null!;
    public Template dialogForDeniedAtGameSettings = null!;

    private ServerTunablesManager _tunables = null!;
    private bool _bEnabledInTunables = true;
    private string _strLevelToShowAt = "level005";

    /// <summary>The player was asked in this run, or has played on without being asked.</summary>
    private bool _bLevelAlreadyComplete;

    private static NativePermissionHandler Permission => SharedManagers.nativePermissionHandler;

    public override void OnCreate()
    {
        _tunables = SharedManagers.serverTunablesManager;
        _tunables.OnTunablesLoaded += GameTunablesLoaded;
    }

    public override void OnDestroy() => _tunables.OnTunablesLoaded -= GameTunablesLoaded;

    public bool IsRequiredNotificationPermissionDialogInLevel(string levelName) =>
        _bEnabledInTunables && levelName == _strLevelToShowAt && !_bLevelAlreadyComplete
        && ZibRevSDKManager.Instance.IsAgeCompliant() && !Permission.HasNotifcationPermissionEnabled();

    /// <summary>The game's own question comes first, so that the system's one doesn't surprise; then the level goes on.</summary>
    public void ShowPermissionRequestDialog(Action onComplete)
    {
        _bLevelAlreadyComplete = true;
        YesNoDialog need = Show(dialogForNeedNotifcationAtLevel);
        need.OnNo += Denied;
        need.OnYes += () => Permission.CallNativeNotificationPermission(() =>
        {
            SetCheckNotification(true);
            onComplete();
        }, Denied);

        void Denied()
        {
            SetCheckNotification(false);
            Show(dialogForDeniedNotificationAtLevel).OnYes += onComplete;
        }
    }

    /// <summary>The player has just asked for reminders: the system's question comes at once.</summary>
    public void ShowNativeWithDeniedDialogOnly(Action onAccept, Action onDenied) => Permission.CallNativeNotificationPermission(() =>
    {
        SetCheckNotification(true);
        onAccept();
    }, () =>
    {
        Show(dialogForDeniedAtGameSettings);
        SetCheckNotification(false);
        onDenied();
    });

    private static YesNoDialog Show(Template template) => DialogManager.SpawnDialog(template).Require<YesNoDialog>();

    /// <summary>The player has decided, wherever he was asked: no level asks him again in this run.</summary>
    private void SetCheckNotification(bool allowed)
    {
        _bLevelAlreadyComplete = true;
        Platform.WriteDataToRegistry(COMPLETED_LEVEL_NOTIFICATION_CHECK, allowed ? "1" : "0");
    }

    private void GameTunablesLoaded(ServerTunablesManager.TunablesSource source)
    {
        _bEnabledInTunables = GameDataTunables.IsNotifcationPermissionDialogEnabled();
        if (!_bEnabledInTunables) return;
        if (GameDataTunables.GetLevelForNotifcationPermissionDialog() is { Length: > 0 } level) _strLevelToShowAt = level;
        if (SharedManagers.levelManager.GetLevelNumber(_strLevelToShowAt) >= PersistedDataManager.instance.GetMaxLevelPlayed()) return;
        SetCheckNotification(Permission.HasNotifcationPermissionEnabled());
    }
}
