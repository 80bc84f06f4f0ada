using Zonkle.Engine.Widgets;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Settings;

/// <summary>Switches one kind of reminders. Without the system's permission it is off, and asks for it when it is switched on.</summary>
public sealed class ReminderSwitch : Component
{
    /// <summary>Whether the reminders are about the day's challenges; otherwise they are about full lives.</summary>
    public bool isForChallenges;

    private CheckBox _toggle = null!;

    private string Preference => isForChallenges ? Preferences.getChallengeNotifications : Preferences.getLivesNotifications;

    public override void OnStart()
    {
        _toggle = Node.Require<CheckBox>();
        SetPreference(Preferences.GetPreference(Preference) && SharedManagers.nativePermissionHandler.HasNotifcationPermissionEnabled());
        _toggle.SetSilently(Preferences.GetPreference(Preference));
        _toggle.Changed += OnToggle;
    }

    private void OnToggle(bool isOn)
    {
        if (!isOn || SharedManagers.nativePermissionHandler.HasNotifcationPermissionEnabled()) SetPreference(isOn);
        else SharedManagers.Find<GUICheckPostNotificationDialog>().ShowNativeWithDeniedDialogOnly(() =>
        {
            ZDebug.Log("[OnNotifcationCheckboxToggle]: Native Permission was Allowed !");
            SetPreference(true);
        }, () =>
        {
            ZDebug.Log("[UI_OnNativeDeniedClicked]: Permission was Denied !");
            _toggle.SetSilently(false);
        });
    }

    private void SetPreference(bool isOn)
    {
        if (Preferences.GetPreference(Preference) != isOn) Preferences.SetPreference(Preference, isOn);
        if (isForChallenges) SharedManagers.challengeManager.UpdateLocalNotification();
        else LifeManager.instance.UpdateLocalNotification();
    }
}
