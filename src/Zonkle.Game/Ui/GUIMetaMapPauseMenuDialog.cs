/*
 * Lets the player switch music and sound, storing each change at once and reporting it. Activate
 * has to be called to load the switches and block the map's input; OnResumeRelease lifts the block
 * when the dialog is answered. Without a MetaMapManager instance both skip the map and do the
 * rest.
 */
using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Ui;

/// <summary>The settings, as the map opens them.</summary>
public sealed class GUIMetaMapPauseMenuDialog : Component
{
    public Label title = null!;
    public Label musicText = null!;
    public Label soundText = null!;
    public CheckBox musicBtn = null!;
    public CheckBox sfxBtn = null!;

    public override void OnCreate()
    {
        title.Text = DialogManager.Localized("SettingsTitleID");
        musicText.Text = DialogManager.Localized("SettingsMusicID");
        soundText.Text = DialogManager.Localized("SettingsSoundID");
    }

    /// <summary>Shows the switches as they are set, and keeps the map still meanwhile.</summary>
    public void Activate()
    {
        MetaMapManager.instance?.uiController.BlockInput(true);
        // Set silently, as the toggle handlers would store the value and report a change the
        // player never made.
        musicBtn.SetSilently(Preferences.GetPreference(Preferences.enableMusic));
        sfxBtn.SetSilently(Preferences.GetPreference(Preferences.enableSound));
    }

    // Named by the dialog's buttons

    public void OnToggleMusicRelease()
    {
        // The check box must have flipped before this is called, as its state is what gets stored.
        Preferences.SetPreference(Preferences.enableMusic, musicBtn.IsOn);
        SendEvent("MUSIC_TOGGLE");
    }

    public void OnToggleSoundFXRelease()
    {
        Preferences.SetPreference(Preferences.enableSound, sfxBtn.IsOn);
        SendEvent("SFX_TOGGLE");
    }

    public void OnResumeRelease() => DialogManager.Answer(this, static () =>
    {
        MetaMapManager.instance?.uiController.BlockInput(false);
        SendEvent("RESUME");
    });

    private static void SendEvent(string action) => MetricsManager.SendQZDPCustomEvents("2646", "SETTINGS", action, "", "", "", "", false);
}
