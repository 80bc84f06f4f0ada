namespace Zonkle.Engine.Audio;

/// <summary>A loop of the music, and how it follows the one before.</summary>
internal sealed class MusicSection(SoundFile file, string cue, int fadeFrames, int everyFrames)
{
    public SoundFile File { get; } = file;

    public string Cue { get; } = cue;

    /// <summary>In which the one before fades out.</summary>
    public int FadeFrames { get; } = fadeFrames;

    /// <summary>It begins when the one before has come to a multiple of this; 0 for at once.</summary>
    public int EveryFrames { get; } = everyFrames;

    /// <summary>Whether it is kept in memory.</summary>
    public bool IsKept { get; set; }
}
