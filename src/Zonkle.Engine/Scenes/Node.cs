using System.Diagnostics.CodeAnalysis;
using Zonkle.Engine.Content;

namespace Zonkle.Engine.Scenes;

/// <summary>
/// One object of a scene: a name, a tag, a switch, a place in the tree and in the world, and components in order.
/// </summary>
public sealed partial class Node
{
    private readonly List<Component> _components = [];
    private readonly List<Node> _children = [];
    private static int _lastId;

    internal Node(EngineHost host, string name)
    {
        Host = host;
        Name = name;
    }

    public EngineHost Host { get; }

    public int Id { get; } = Interlocked.Increment(ref _lastId);

    public string Name { get; set; }

    /// <summary>What the node is a copy of; null for one that was put together in its scene.</summary>
    public Template? Template { get; internal set; }

    /// <summary>A word by which others find this node; "" for none.</summary>
    public string Tag { get; set; } = "";

    /// <summary>Which cameras draw the node, and which gestures it may take.</summary>
    public int Layer { get; set; }

    public Node? Parent { get; private set; }

    public IReadOnlyList<Node> Children => _children;

    /// <summary>The same for walks that must not allocate.</summary>
    internal List<Node> ChildList => _children;

    public IReadOnlyList<Component> Components => _components;

    /// <summary>The node's own switch.</summary>
    public bool ActiveSelf { get; private set; } = true;

    /// <summary>True when this node and all above it are switched on.</summary>
    public bool ActiveInTree { get; private set; }

    internal bool IsDestroyed { get; set; }

    /// <summary>True for the roots that hold the current scene or the survivors.</summary>
    internal bool IsRoot { get; init; }

    public override string ToString() => Path;

    /// <summary>Names from the top of the scene down, like "/Scene Root/Level Objects".</summary>
    public string Path => Parent is null or { IsRoot: true } ? $"/{Name}" : $"{Parent.Path}/{Name}";

    // Tree

    /// <summary>Puts the node below another one (null: the top of the scene), in the same place of the world or keeping its local numbers.</summary>
    public void SetParent(Node? parent, bool keepWorldPose = true)
    {
        parent ??= Host.Scenes.Root;
        if (ReferenceEquals(parent, Parent)) return;
        for (Node? above = parent; above is not null; above = above.Parent)
            if (ReferenceEquals(above, this)) throw new InvalidOperationException($"'{Path}' can't be put below itself.");

        var position = Position;
        var rotation = Rotation;
        var scale = WorldScale;
        Parent?._children.Remove(this);
        Parent = parent;
        parent._children.Add(this);
        MarkMoved();
        if (keepWorldPose)
        {
            Position = position;
            Rotation = rotation;
            WorldScale = scale;
        }
        RefreshActivity();
    }

    internal void AttachTo(Node parent)
    {
        Parent = parent;
        parent._children.Add(this);
    }

    internal void Detach()
    {
        Parent?._children.Remove(this);
        Parent = null;
    }

    // Activity

    public void SetActive(bool active)
    {
        if (ActiveSelf == active) return;
        ActiveSelf = active;
        if (Parent is not null) RefreshActivity();
    }

    /// <summary>Sets the switch of a node that is still being put together.</summary>
    internal void SetInitiallyActive(bool active) => ActiveSelf = active;

    internal void MakeRootActive() => ActiveInTree = true;

    internal void RefreshActivity()
    {
        bool active = ActiveSelf && !IsDestroyed && (Parent?.ActiveInTree ?? false);
        if (active == ActiveInTree) return;
        var changed = new List<Component>();
        Spread(active, changed);
        Lifecycle.ActivityChanged(changed, active);
    }

    /// <summary>Switches on a whole scene at once, so that execution orders hold across its trees.</summary>
    internal void SwitchOnChildren()
    {
        var changed = new List<Component>();
        foreach (Node child in _children)
            if (child.ActiveSelf && !child.ActiveInTree) child.Spread(true, changed);
        Lifecycle.ActivityChanged(changed, true);
    }

    private void Spread(bool active, List<Component> changed)
    {
        ActiveInTree = active;
        changed.AddRange(_components);
        foreach (Node child in _children)
            if (child.ActiveSelf && child.ActiveInTree != active) child.Spread(active, changed);
    }

    // Components

    /// <summary>Adds a component and creates it within this call; <paramref name="setUp"/> runs before its OnCreate.</summary>
    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        Attach(component);
        setUp?.Invoke(component);
        if (ActiveInTree) Lifecycle.ActivityChanged([component], true);
        return component;
    }

    internal void Attach(Component component)
    {
        component.Node = this;
        component.Serial = Host.NextSerial();
        _components.Add(component);
    }

    internal void Remove(Component component) => _components.Remove(component);

    /// <summary>The first component of a type on this node.</summary>
    public T? Get<T>() where T : class
    {
        foreach (Component component in _components)
            if (component is T found && !component.IsDestroyed) return found;
        return null;
    }

    public bool TryGet<T>([NotNullWhen(true)] out T? found) where T : class => (found = Get<T>()) is not null;

    /// <summary>The component of a type that the node can't do without.</summary>
    public T Require<T>() where T : class =>
        Get<T>() ?? throw new InvalidOperationException($"'{Path}' needs a {typeof(T).Name}: add one to its template.");

    public IEnumerable<T> GetAll<T>() where T : class => _components.ToArray().Where(c => !c.IsDestroyed).OfType<T>();

    /// <summary>The first component of a type on this node or below it, in file order.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class => GetAllBelow<T>(includeInactive).FirstOrDefault();

    /// <summary>The component of a type that the node can't do without, on it or below it.</summary>
    public T RequireBelow<T>(bool includeInactive = false) where T : class =>
        GetBelow<T>(includeInactive) ?? throw new InvalidOperationException($"'{Path}' needs a {typeof(T).Name} on it or below it: add one to its template.");

    /// <summary>Every component of a type on this node and below it, in file order.</summary>
    public List<T> GetAllBelow<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(found, includeInactive);
        return found;
    }

    /// <summary>The first component of a type on this node or above it.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (Node? node = this; node is not null; node = node.Parent)
            if (node.Get<T>() is { } found) return found;
        return null;
    }

    private void Collect<T>(List<T> found, bool includeInactive) where T : class
    {
        if (IsDestroyed || (!includeInactive && !ActiveInTree)) return;
        foreach (Component component in _components)
            if (component is T wanted && !component.IsDestroyed) found.Add(wanted);
        foreach (Node child in _children) child.Collect(found, includeInactive);
    }

    // Lookup

    /// <summary>A node below this one by its relative path, like "Body/Head"; inactive ones too.</summary>
    public Node? Find(string path)
    {
        Node? node = this;
        foreach (string name in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            node = node._children.Find(child => child.Name == name && !child.IsDestroyed);
            if (node is null) return null;
        }
        return node;
    }

    /// <summary>The first node of a name at any depth below this one; inactive ones too.</summary>
    public Node? FindBelow(string name)
    {
        foreach (Node child in _children)
        {
            if (child.IsDestroyed) continue;
            if (child.Name == name) return child;
            if (child.FindBelow(name) is { } found) return found;
        }
        return null;
    }
}
