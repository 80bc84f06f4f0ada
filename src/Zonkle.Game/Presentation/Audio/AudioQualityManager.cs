namespace Zonkle.Game.Presentation.Audio;

/// <summary>Tells the tables of sounds how good the device is, so that they can spare a weak one. All count as the weakest.</summary>
public sealed class AudioQualityManager : Component
{
    public enum AudioQualityPreset { Low = 0, Normal = 50, High = 100 }

    public AudioQualityPreset AudioQuality { get; private set; } = AudioQualityPreset.Normal;

    public override void OnStart() => UpdateDeviceAudioQualitySettings();

    public void UpdateDeviceAudioQualitySettings()
    {
        AudioQuality = AudioQualityPreset.Low;
        Host.Sound.SetParameter("DeviceQualitySetting", (float)AudioQuality);
    }
}
