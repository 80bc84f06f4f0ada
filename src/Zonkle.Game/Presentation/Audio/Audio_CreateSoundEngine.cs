namespace Zonkle.Game.Presentation.Audio;

/// <summary>Sees to it that the sound's managers exist. The first scene that has one makes them; they outlive it.</summary>
[ExecutionOrder(-1500)]
public sealed class Audio_CreateSoundEngine : Component
{
    public Template SoundEngineTemplate = null!;

    public override void OnCreate()
    {
        if (Host.Scenes.FindByTag(MixManager.StaticInstanceTag) is null) SoundEngineTemplate.Instantiate(Host.Scenes.Survivors);
    }
}
