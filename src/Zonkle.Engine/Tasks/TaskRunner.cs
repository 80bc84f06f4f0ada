/*
 * Drives iterator routines against the clock, each yielded Wait saying when its routine goes on.
 * Start runs a routine up to its first unmet wait and lists it only if it is unfinished; RunFrame
 * then resumes those that are due. Exceptions from a routine or its condition are logged and end
 * that task alone.
 */
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Time;

namespace Zonkle.Engine.Tasks;

/// <summary>
/// Runs deferred tasks: the first stretch inside the call that starts them, the rest once a frame in the
/// order in which they were started. A task dies with its component or when the component's node is switched off.
/// </summary>
public sealed class TaskRunner(Clock clock)
{
    private readonly List<TaskHandle> _tasks = [];

    public TaskHandle Start(IEnumerator<Wait> routine, Component? owner = null)
    {
        var task = new TaskHandle(routine, owner);
        if (owner is not null && (owner.Alive() is null || !owner.Node.ActiveInTree))
        {
            // The caller still gets a handle, already done, instead of null.
            Log.Warning($"A task was started on '{owner.Node.Name}', which is switched off; it does not run.", owner);
            task.Stop();
            return task;
        }
        Continue(task);
        if (!task.IsDone) _tasks.Add(task);
        return task;
    }

    internal void RunFrame()
    {
        // Counted beforehand: tasks started during this pass are appended and wait for the next
        // one.
        int count = _tasks.Count;
        for (int i = 0; i < count; i++)
        {
            TaskHandle task = _tasks[i];
            if (!task.IsDone && IsDue(task)) Continue(task);
        }
        // Finished tasks leave only after the pass, so indices hold while tasks run.
        _tasks.RemoveAll(static task => task.IsDone);
    }

    internal void StopAllOf(Component owner)
    {
        // Only marks the tasks as done; RunFrame takes them off the list.
        for (int i = 0; i < _tasks.Count; i++)
            if (ReferenceEquals(_tasks[i].Owner, owner)) _tasks[i].Stop();
    }

    private bool IsDue(TaskHandle task)
    {
        try
        {
            return task.Current.What switch
            {
                Wait.Kind.Seconds => clock.Time >= task.Due,
                Wait.Kind.RealSeconds => clock.RealTime >= task.Due,
                Wait.Kind.Until => task.Current.Condition!(),
                _ => clock.Frame > task.Frame,
            };
        }
        catch (Exception exception)
        {
            Log.Exception(exception, task.Owner);
            task.Stop();
            return false;
        }
    }

    private void Continue(TaskHandle task)
    {
        try
        {
            do
            {
                task.Running = true;
                bool more = task.Routine.MoveNext();
                task.Running = false;
                if (task.IsDone)
                {
                    // The task was stopped during its own MoveNext, where Stop could not dispose
                    // of it.
                    task.Routine.Dispose();
                    return;
                }
                if (!more)
                {
                    task.Finish();
                    return;
                }
                task.Current = task.Routine.Current;
                task.Frame = clock.Frame;
                // At game time 10, a wait of 0.5 seconds is due at 10.5; a wait of 0 is due
                // already, so the loop goes straight on.
                task.Due = (task.Current.What == Wait.Kind.RealSeconds ? clock.RealTime : clock.Time) + task.Current.Length;
            }
            while (IsDue(task));
        }
        catch (Exception exception)
        {
            task.Running = false;
            task.Finish();
            Log.Exception(exception, task.Owner);
        }
    }
}
