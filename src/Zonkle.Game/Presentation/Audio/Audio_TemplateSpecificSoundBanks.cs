namespace Zonkle.Game.Presentation.Audio;

/// <summary>Loads the sounds that only its template needs, until the level ends.</summary>
public sealed class Audio_TemplateSpecificSoundBanks : Component
{
    public List<string> SoundBanks = [];

    public override void OnStart()
    {
        if (Host.Scenes.FindByTag(MixManager.StaticInstanceTag)?.Get<SoundBankManager>() is { } manager)
            manager.CueUnloadSoundBanks(manager.loadSoundBanks(SoundBanks));
    }
}
