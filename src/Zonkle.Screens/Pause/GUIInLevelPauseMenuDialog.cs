/*
 * Shows the pause menu and passes the player's choice back through the three callbacks given to
 * Activate. Activate stores them and turns the board's gestures off; resume, replay and quit go
 * through Answer, which turns the gestures on again. Music and sound icons are read anew on each
 * update, while the connect button follows the login event.
 */
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Presentation.Audio;
using Zonkle.Live.Social;
using Zonkle.Progress.Save;
using Zonkle.Screens.Settings;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Pause;

/// <summary>The menu of a paused level. Its owner lets the level go on.</summary>
public sealed class GUIInLevelPauseMenuDialog : Component, IPauseMenuDialog
{
    public Button musicBtn = null!;
    public Button sfxBtn = null!;

    /// <summary>The way to the player's friends, until he is connected with them.</summary>
    public Node facebookButton = null!;

    private Action? _resumeCallback;
    private Action? _replayCallback;
    private Action? _quitCallback;

    public override void OnCreate()
    {
        SharedManagers.facebookManager.OnLoginChanged += ShowConnectButton;
        // The event reports only changes, so the state at creation has to be asked for once.
        ShowConnectButton(FacebookManager.IsFBLoggedIn());
    }

    public override void OnDestroy() => SharedManagers.facebookManager.OnLoginChanged -= ShowConnectButton;

    public void Activate(Action resumeCallback, Action replayCallback, Action quitCallback)
    {
        _resumeCallback = resumeCallback;
        _replayCallback = replayCallback;
        _quitCallback = quitCallback;
        RefreshIcons();
        SetBoardGestures(false);
    }

    /// <summary>
    /// The other program's music and the preferences can change while the menu is open, so both are
    /// polled.
    /// </summary>
    public override void OnUpdate() => RefreshIcons();

    // Called by the dialog's buttons

    public void OnResumeButtonRelease() => Answer(_resumeCallback);

    public void OnReplayButtonRelease() => Answer(_replayCallback);

    public void OnHomeButtonRelease() => Answer(_quitCallback);

    public void OnFacebookButtonRelease() => SharedManagers.facebookManager.FBLogin(Place.InSession);

    public void OnHelpButtonRelease() => Pages.ShowHelp(PersistedDataManager.instance.GetKnownID());

    public void OnToggleMusicButtonRelease() => MixManager.GetInstance().ToggleMusicMute();

    public void OnToggleSoundFXButtonRelease() => MixManager.GetInstance().ToggleSFXMute();

    /// <summary>
    /// The callback runs before the gestures come back, and a null one is skipped. Connecting, help
    /// and the two switches don't come through here, so the board stays without gestures after
    /// them.
    /// </summary>
    private void Answer(Action? callback) => DialogManager.Answer(this, () =>
    {
        callback?.Invoke();
        SetBoardGestures(true);
    });

    private void ShowConnectButton(bool isLoggedIn) =>
        facebookButton.SetActive(!isLoggedIn && ZibRevSDKManager.Instance.IsAgeCompliant());

    private void RefreshIcons()
    {
        // Another program's music wins: the game's own stays off whatever the switches say.
        bool canSwitch = !Platform.GetPlatform().IsOtherAudioPlaying();
        musicBtn.Interactable = canSwitch;
        sfxBtn.Interactable = canSwitch;
        ShowState(musicBtn, Preferences.GetPreference(Preferences.enableMusic) ? "button-music" : "button-music-off");
        ShowState(sfxBtn, Preferences.GetPreference(Preferences.enableSound) ? "button-sound" : "button-sound-off");
    }

    /// <summary>
    /// Runs on each update, so it sets sprites only on a change: with "button-music-off-pressed" in
    /// place, "button-music" differs and both sprites are replaced.
    /// </summary>
    private static void ShowState(Button button, string sprite)
    {
        if (button.PressedSprite != sprite + "-pressed") button.SetSprites(sprite, sprite + "-pressed");
    }

    /// <summary>
    /// Does nothing while no touch target is registered.
    /// </summary>
    private static void SetBoardGestures(bool enabled) => Managers.objectRegistry.touchTarget?.SetGesturesEnabled(enabled);
}
