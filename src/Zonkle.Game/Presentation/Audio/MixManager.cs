using Zonkle.Engine.Logging;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Presentation.Audio;

/// <summary>Keeps the volumes on what the player chose, and the sound still while the game is in the background.</summary>
public sealed class MixManager : Component
{
    /// <summary>The tag of the object that carries the sound's managers through all scenes.</summary>
    public const string StaticInstanceTag = "SoundEngine";

    private const float FullVolume = 100f;

    /// <summary>Seconds between two looks at whether another program still plays music.</summary>
    private const float CheckSeconds = 1f;

    private bool _isPaused;
    private TaskHandle? _waiting;

    public override void OnStart()
    {
        SyncMixToPreferences();
        Preferences.OnPreferenceSet += OnPreferenceSet;
        // A new beginning and progress from another computer bring preferences of their own.
        PersistedDataManager.instance.OnLoaded += () =>
        {
            // After the player has deleted his account he only reads that it is gone, and the game ends: no music may begin then.
            if (!ZonkleUtil.Instance.ignoreAllEvents) SyncMixToPreferences();
        };
        PersistedDataManager.instance.OnPrivateDataLoaded += SyncMixToPreferences;
    }

    public override void OnDestroy() => Preferences.OnPreferenceSet -= OnPreferenceSet;

    public override void OnPause(bool paused)
    {
        try
        {
            _isPaused = paused;
            if (paused)
            {
                Host.Sound.Post("Pause_All_Global", Node);
                Host.Sound.Suspend();
                return;
            }
            Host.Sound.WakeUp();
            Host.Sound.Post("Resume_All_Global", Node);
            SyncMixToPreferences();
        }
        catch (Exception exception)
        {
            Log.Error($"Caught error in MixManager::OnApplicationPause: {exception.Message}", this);
        }
    }

    /// <summary>Music gives way to another program's, and comes back when that ends.</summary>
    public void SyncMixToPreferences()
    {
        bool isOtherPlaying = Device.IsOtherAudioPlaying();
        SetSFXVolume(Preferences.GetPreference(Preferences.enableSound) ? FullVolume : 0f);
        SetMusicVolume(Preferences.GetPreference(Preferences.enableMusic) && !isOtherPlaying ? FullVolume : 0f);
        if (isOtherPlaying && _waiting is not { IsDone: false }) _waiting = StartTask(WaitForOtherAudio());
    }

    public void SetSFXVolume(float val) => Host.Sound.SetParameter("Options_SFX_Volume", val);

    public void SetMusicVolume(float val) => Host.Sound.SetParameter("Options_Music_Volume", val);

    private IEnumerator<Wait> WaitForOtherAudio()
    {
        while (_isPaused || Device.IsOtherAudioPlaying()) yield return Wait.Seconds(CheckSeconds);
        SyncMixToPreferences();
    }

    private void OnPreferenceSet(string name, bool value)
    {
        if (name is Preferences.enableSound or Preferences.enableMusic) SyncMixToPreferences();
    }
}
