using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Audio;

/// <summary>A sound file that tables name; in memory while somebody needs it.</summary>
internal sealed class SoundFile(string path)
{
    private volatile Samples? samples;
    private volatile int users;

    public string Name => Path.GetFileNameWithoutExtension(path);

    /// <summary>Null until the first of it is decoded, and when nobody needs it.</summary>
    public Samples? Samples => samples;

    public void Need() => users++;

    public void Release()
    {
        if (--users == 0) samples = null;
    }

    /// <summary>Decodes it; called in the background.</summary>
    public void Load()
    {
        if (users == 0 || samples is not null) return;
        try
        {
            Samples.Load(path, decoded => samples = decoded);
        }
        catch (Exception exception)
        {
            Log.Warning($"The sound '{path}' can't be read and stays silent: {exception.Message}");
        }
        if (users == 0) samples = null;
    }
}
