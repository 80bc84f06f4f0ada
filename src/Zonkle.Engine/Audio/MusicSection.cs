namespace Zonkle.Engine.Audio;

/// <summary>A loop of the music, and how it follows the one before.</summary>
internal sealed class MusicSection(SoundFile file, string cue, int fadeFrames, int everyFrames)
{
    public SoundFile File { get; } = file;

    public string Cue { get; } = cue;

    /// <summary>Frames in which the section before it fades out.</summary>
    public int FadeFrames { get; } = fadeFrames;

    /// <summary>It begins when the section before it has played a multiple of these frames; 0 for at once.</summary>
    public int EveryFrames { get; } = everyFrames;

    /// <summary>Whether it is kept in memory.</summary>
    public bool IsKept { get; set; }
}
