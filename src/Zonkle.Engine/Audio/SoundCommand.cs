namespace Zonkle.Engine.Audio;

internal enum SoundOrder : byte { Post, End, SetParameter, PlaySection, StopMusic, SetQuieter, Suspend, WakeUp }

/// <summary>What the game tells the mixer.</summary>
internal readonly record struct SoundCommand(SoundOrder Order, object? Target = null, int Parameter = 0, float Value = 0f, int Emitter = 0, double Time = 0);

/// <summary>The way from one thread to one other, without locks and without garbage.</summary>
internal sealed class CommandQueue
{
    private readonly SoundCommand[] _ring = new SoundCommand[4096];
    private volatile int _written;
    private volatile int _read;

    /// <summary>Nothing gets lost unless nobody has read for a minute of play: then what is new is dropped.</summary>
    public void Add(in SoundCommand command)
    {
        int next = (_written + 1) % _ring.Length;
        if (next == _read) return;
        _ring[_written] = command;
        _written = next;
    }

    public bool TryTake(out SoundCommand command)
    {
        int place = _read;
        if (place == _written)
        {
            command = default;
            return false;
        }
        command = _ring[place];
        _ring[place] = default;
        _read = (place + 1) % _ring.Length;
        return true;
    }
}
