namespace Zonkle.Engine.Audio;

internal enum SoundOrder : byte { Post, End, SetParameter, PlaySection, StopMusic, SetQuieter, Suspend, WakeUp }

/// <summary>What the game tells the mixer.</summary>
internal readonly record struct SoundCommand(SoundOrder Order, object? Target = null, int Parameter = 0, float Value = 0f, int Emitter = 0, double Time = 0);

/// <summary>The way from one thread to one other, without locks and without garbage.</summary>
internal sealed class CommandQueue
{
    private readonly SoundCommand[] ring = new SoundCommand[4096];
    private volatile int written;
    private volatile int read;

    /// <summary>Nothing gets lost unless nobody has read for a minute of play: then what is new is dropped.</summary>
    public void Add(in SoundCommand command)
    {
        int next = (written + 1) % ring.Length;
        if (next == read) return;
        ring[written] = command;
        written = next;
    }

    public bool TryTake(out SoundCommand command)
    {
        int place = read;
        if (place == written)
        {
            command = default;
            return false;
        }
        command = ring[place];
        ring[place] = default;
        read = (place + 1) % ring.Length;
        return true;
    }
}
