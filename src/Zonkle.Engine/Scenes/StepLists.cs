/*
 * Files each added component under the steps its kind takes part in, and calls them step by step
 * in the order ComponentKind.Compare gives. Every Run method for a step first drains the starting
 * list, so a component's OnStart comes before its first step. Components enter all their lists
 * through Add and leave the step lists through Prune, once they are gone. In between, the enabled
 * state is checked at the moment of each call.
 */
namespace Zonkle.Engine.Scenes;

/// <summary>Keeps the components that take part in each step, in their order, and runs the steps.</summary>
internal sealed class StepLists
{
    private readonly StepList _starting = new();
    private readonly StepList _fixed = new();
    private readonly StepList _updates = new();
    private readonly StepList _lates = new();
    private readonly StepList _beforeDraws = new();
    private readonly StepList _everything = new();

    public void Add(Component component)
    {
        ComponentKind kind = ComponentKind.Of(component);
        // A new component waits here for its start, even if it takes part in no step.
        _starting.Add(component);
        _everything.Add(component);
        if (kind.Fixed) _fixed.Add(component);
        if (kind.Update) _updates.Add(component);
        if (kind.Late) _lates.Add(component);
        if (kind.BeforeDraw) _beforeDraws.Add(component);
    }

    public void RunFixed()
    {
        RunStarts();
        _fixed.Run(static c => c.OnFixedUpdate());
    }

    public void RunUpdates()
    {
        RunStarts();
        _updates.Run(static c => c.OnUpdate());
    }

    public void RunLates()
    {
        RunStarts();
        _lates.Run(static c => c.OnLateUpdate());
    }

    public void RunBeforeDraws()
    {
        RunStarts();
        _beforeDraws.Run(static c => c.OnBeforeDraw());
    }

    /// <summary>A notice to every active component.</summary>
    public void Notify(Action<Component> notice) => _everything.Run(notice);

    public void Prune()
    {
        _fixed.Prune();
        _updates.Prune();
        _lates.Prune();
        _beforeDraws.Prune();
        _everything.Prune();
        _starting.Prune();
    }

    /// <summary>Starts whatever is switched on and has not started; what a start creates is started as well.</summary>
    private void RunStarts()
    {
        // Loops because OnStart may add or switch on further components. Those still switched off
        // don't count, so they can't keep the loop going.
        while (_starting.Any(static c => c.EnabledInTree && !c.Started && !c.IsDestroyed))
        {
            _starting.Run(static c =>
            {
                if (c.Started || c.IsDestroyed) return;
                // Set before the call, so that a start which leads back here does not run OnStart
                // twice.
                c.Started = true;
                c.OnStart();
            });
            // Components that are still switched off stay listed and start in a later step, once
            // they are enabled.
            _starting.RemoveStarted();
        }
    }

    private sealed class StepList
    {
        private readonly List<Component> _components = [];
        private readonly Stack<List<Component>> _walks = new();
        private bool _sorted = true;

        public void Add(Component component)
        {
            // Only the last neighbour needs comparing: orders 1, 3, then 2 clear the flag, while
            // an equal order keeps it.
            if (_components.Count > 0 && ComponentKind.Compare(_components[^1], component) > 0) _sorted = false;
            _components.Add(component);
        }

        public void Run(Action<Component> step)
        {
            if (_components.Count == 0) return;
            if (!_sorted)
            {
                _components.Sort(ComponentKind.Compare);
                _sorted = true;
            }
            // Steps may add and remove components, and may lead back here: each walk has its own copy.
            List<Component> walk = _walks.Count > 0 ? _walks.Pop() : [];
            walk.AddRange(_components);
            foreach (Component component in walk)
                if (component.EnabledInTree) Lifecycle.Run(component, step);
            // Emptied before it goes back, so the spare list keeps its capacity but no components.
            walk.Clear();
            _walks.Push(walk);
        }

        public bool Any(Predicate<Component> test) => _components.Exists(test);

        public void RemoveStarted() => _components.RemoveAll(static c => c.Started || c.IsDestroyed);

        public void Prune() => _components.RemoveAll(static c => c.IsGone);
    }
}
