namespace Zonkle.Engine.Scenes;

/// <summary>Keeps the components that take part in each step, in their order, and runs the steps.</summary>
internal sealed class StepLists
{
    private readonly StepList starting = new();
    private readonly StepList @fixed = new();
    private readonly StepList updates = new();
    private readonly StepList lates = new();
    private readonly StepList beforeDraws = new();
    private readonly StepList everything = new();

    public void Add(Component component)
    {
        ComponentKind kind = ComponentKind.Of(component);
        starting.Add(component);
        everything.Add(component);
        if (kind.Fixed) @fixed.Add(component);
        if (kind.Update) updates.Add(component);
        if (kind.Late) lates.Add(component);
        if (kind.BeforeDraw) beforeDraws.Add(component);
    }

    public void RunFixed()
    {
        RunStarts();
        @fixed.Run(static c => c.OnFixedUpdate());
    }

    public void RunUpdates()
    {
        RunStarts();
        updates.Run(static c => c.OnUpdate());
    }

    public void RunLates()
    {
        RunStarts();
        lates.Run(static c => c.OnLateUpdate());
    }

    public void RunBeforeDraws()
    {
        RunStarts();
        beforeDraws.Run(static c => c.OnBeforeDraw());
    }

    /// <summary>A notice to every active component.</summary>
    public void Notify(Action<Component> notice) => everything.Run(notice);

    public void Prune()
    {
        @fixed.Prune();
        updates.Prune();
        lates.Prune();
        beforeDraws.Prune();
        everything.Prune();
        starting.Prune();
    }

    /// <summary>Starts whatever is switched on and has not started; what a start creates is started as well.</summary>
    private void RunStarts()
    {
        while (starting.Any(static c => c.EnabledInTree && !c.Started && !c.IsDestroyed))
        {
            starting.Run(static c =>
            {
                if (c.Started || c.IsDestroyed) return;
                c.Started = true;
                c.OnStart();
            });
            starting.RemoveStarted();
        }
    }

    private sealed class StepList
    {
        private readonly List<Component> components = [];
        private readonly Stack<List<Component>> walks = new();
        private bool sorted = true;

        public void Add(Component component)
        {
            if (components.Count > 0 && ComponentKind.Compare(components[^1], component) > 0) sorted = false;
            components.Add(component);
        }

        public void Run(Action<Component> step)
        {
            if (components.Count == 0) return;
            if (!sorted)
            {
                components.Sort(ComponentKind.Compare);
                sorted = true;
            }
            // Steps may add and remove components, and may lead back here: each walk has its own copy.
            List<Component> walk = walks.Count > 0 ? walks.Pop() : [];
            walk.AddRange(components);
            foreach (Component component in walk)
                if (component.EnabledInTree) Lifecycle.Run(component, step);
            walk.Clear();
            walks.Push(walk);
        }

        public bool Any(Predicate<Component> test) => components.Exists(test);

        public void RemoveStarted() => components.RemoveAll(static c => c.Started || c.IsDestroyed);

        public void Prune() => components.RemoveAll(static c => c.IsGone);
    }
}
