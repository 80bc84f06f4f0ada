using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tasks;

/// <summary>A running deferred task: it can be stopped and asked whether it ended.</summary>
public sealed class TaskHandle
{
    internal readonly IEnumerator<Wait> Routine;
    internal readonly Component? Owner;
    internal Wait Current;
    internal int Frame;
    internal double Due;
    internal bool Running;

    internal TaskHandle(IEnumerator<Wait> routine, Component? owner)
    {
        Routine = routine;
        Owner = owner;
    }

    public bool IsDone { get; private set; }

    /// <summary>Ends the task where it stands; nothing of it runs any more.</summary>
    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        // A task that stops itself is inside its own MoveNext, where it can't be disposed of.
        if (!Running) Routine.Dispose();
    }

    internal void Finish() => IsDone = true;
}
