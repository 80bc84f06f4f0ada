using Zonkle.Game.Presentation.Audio;

namespace Zonkle.Screens.Map;

/// <summary>While its object stands on the map, the music is that of a finale.</summary>
public sealed class Audio_Feast : Component
{
    public override void OnStart() => MusicManager.instance?.UpdateMusicState(SoundManager.AudioStates.FeverMode);

    public override void OnDestroy() => MusicManager.instance?.UpdateMusicState(SoundManager.AudioStates.MetaMap);
}
