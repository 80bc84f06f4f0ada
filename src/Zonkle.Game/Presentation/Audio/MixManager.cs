using Zonkle.Engine.Logging;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Presentation.Audio;

/// <summary>Keeps the volumes on what the player chose, and the sound still while the game is in the background.</summary>
public sealed class MixManager : Component
{
    /// <summary>The tag of the object that carries the sound's managers through all scenes.</summary>
    public const string StaticInstanceTag = "SoundEngine";

    private const float FullVolume = 100f;

    public static MixManager GetInstance() => EngineHost.Current.Scenes.FindByTag(StaticInstanceTag)!.Require<MixManager>();

    public override void OnStart()
    {
        CheckUserMusic();
        // A new beginning and progress from another computer bring preferences of their own.
        PersistedDataManager.instance.OnLoaded += () =>
        {
            // After the player has deleted his account he only reads that it is gone, and the game ends: no music may begin then.
            if (!ZonkleUtil.Instance.ignoreAllEvents) CheckUserMusic();
        };
        PersistedDataManager.instance.OnPrivateDataLoaded += CheckUserMusic;
    }

    public override void OnPause(bool paused)
    {
        try
        {
            if (paused)
            {
                Host.Sound.Post("Pause_All_Global", Node);
                Host.Sound.Suspend();
                return;
            }
            Host.Sound.WakeUp();
            Host.Sound.Post("Resume_All_Global", Node);
            CheckUserMusic();
        }
        catch (Exception exception)
        {
            Log.Error($"Caught error in MixManager::OnApplicationPause: {exception.Message}", this);
        }
    }

    public void ToggleSFXMute() => Toggle(Preferences.enableSound);

    public void ToggleMusicMute() => Toggle(Preferences.enableMusic);

    private void Toggle(string preference)
    {
        Preferences.Toggle(preference);
        SyncMixToPreferences();
    }

    /// <summary>Music gives way to another program's, and comes back when that ends.</summary>
    private void CheckUserMusic()
    {
        SyncMixToPreferences();
        bool isUserMusicPlaying = Platform.IsOtherAudioPlaying();
        ZDebug.Log("Other Audio is playing: " + isUserMusicPlaying);
        if (!isUserMusicPlaying) return;
        SetMusicVolume(0f);
        this.InvokeWhenConditionIsTrue(CheckUserMusic, static () => !Platform.IsOtherAudioPlaying());
    }

    private void SyncMixToPreferences()
    {
        SetSFXVolume(Preferences.GetPreference(Preferences.enableSound) ? FullVolume : 0f);
        SetMusicVolume(Preferences.GetPreference(Preferences.enableMusic) ? FullVolume : 0f);
    }

    private void SetSFXVolume(float val) => Host.Sound.SetParameter("Options_SFX_Volume", val);

    private void SetMusicVolume(float val) => Host.Sound.SetParameter("Options_Music_Volume", val);
}
