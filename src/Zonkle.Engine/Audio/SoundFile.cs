using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Audio;

/// <summary>A sound file that tables name; in memory while somebody needs it.</summary>
internal sealed class SoundFile(string path)
{
    private volatile Samples? _samples;
    private volatile int _users;

    public string Name => Path.GetFileNameWithoutExtension(path);

    /// <summary>Null until the first of it is decoded, and when nobody needs it.</summary>
    public Samples? Samples => _samples;

    public void Need() => _users++;

    public void Release()
    {
        if (--_users == 0) _samples = null;
    }

    /// <summary>Decodes it; called in the background.</summary>
    public void Load()
    {
        if (_users == 0 || _samples is not null) return;
        try
        {
            Samples.Load(path, decoded => _samples = decoded);
        }
        catch (Exception exception)
        {
            Log.Warning($"The sound '{path}' can't be read and stays silent: {exception.Message}");
        }
        if (_users == 0) _samples = null;
    }
}
