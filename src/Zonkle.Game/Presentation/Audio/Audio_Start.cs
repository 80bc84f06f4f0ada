namespace Zonkle.Game.Presentation.Audio;

/// <summary>Posts an event some time after its object appeared, in any scene.</summary>
public sealed class Audio_Start : Component
{
    public string SoundEventName = "";

    /// <summary>Seconds.</summary>
    [Within(0, 600)]
    public float delaySound = 1f;

    public override void OnStart()
    {
        if (SoundEventName.Length > 0) this.InvokeAsync(delaySound, () => Host.Sound.Post(SoundEventName, Node));
    }
}
