using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Scenes;

/// <summary>The current scene, the trees that outlive it, and the way from one scene to the next.</summary>
public sealed class SceneManager
{
    private readonly EngineHost _host;
    private SceneLoad? _loading;

    internal SceneManager(EngineHost host)
    {
        _host = host;
        Root = NewRoot("Scene");
        Survivors = NewRoot("Survivors");
    }

    /// <summary>The top of the current scene.</summary>
    public Node Root { get; private set; }

    /// <summary>The top of the trees that live through scene loads.</summary>
    public Node Survivors { get; }

    /// <summary>The name of the current scene; "" before the first.</summary>
    public string CurrentName { get; private set; } = "";

    public bool IsLoading => _loading is not null;

    /// <summary>Replaces the scene by another one at the start of the next frame. One load at a time.</summary>
    public SceneLoad LoadAsync(string name)
    {
        if (_loading is not null) throw new InvalidOperationException($"'{_loading.Name}' is still loading: wait before loading '{name}'.");
        return _loading = new SceneLoad(name);
    }

    /// <summary>Replaces the scene within this call; for the start of a program or test.</summary>
    public void LoadNow(string name)
    {
        SceneLoad load = LoadAsync(name);
        ContinueLoading();
        if (load.Failure is { } failure) throw failure;
    }

    /// <summary>Adds what another scene holds to this one, below a node of its name.</summary>
    public Node Add(string name)
    {
        Content.SceneFile file = _host.Content.ReadScene(name);
        Node top = Create(name);
        _host.Content.BuildScene(file, top);
        return top;
    }

    /// <summary>Keeps a tree through scene loads.</summary>
    public void KeepAlive(Node node) => node.SetParent(Survivors);

    /// <summary>The first active node with a tag, survivors last.</summary>
    public Node? FindByTag(string tag) => FindTagged(Root, tag) ?? FindTagged(Survivors, tag);

    public List<Node> FindAllByTag(string tag)
    {
        var found = new List<Node>();
        CollectTagged(Root, tag, found);
        CollectTagged(Survivors, tag, found);
        return found;
    }

    /// <summary>A node by its path from the top, like "/Scene Root/Level Objects"; inactive ones too.</summary>
    public Node? Find(string path) => Root.Find(path) ?? Survivors.Find(path);

    /// <summary>The first component of a type in the scene, survivors last.</summary>
    public T? FindComponent<T>(bool includeInactive = false) where T : class =>
        Root.GetBelow<T>(includeInactive) ?? Survivors.GetBelow<T>(includeInactive);

    public List<T> FindComponents<T>(bool includeInactive = false) where T : class =>
        [.. Root.GetAllBelow<T>(includeInactive), .. Survivors.GetAllBelow<T>(includeInactive)];

    /// <summary>A new, empty, active node.</summary>
    public Node Create(string name, Node? parent = null)
    {
        var node = new Node(_host, name);
        node.AttachTo(parent ?? Root);
        node.RefreshActivity();
        return node;
    }

    internal void ContinueLoading()
    {
        if (_loading is not null) Load(_loading);
    }

    private void Load(SceneLoad load)
    {
        try
        {
            // The file is read first: a scene that can't be read leaves the current one standing.
            Content.SceneFile file = _host.Content.ReadScene(load.Name);
            Node old = Root;
            _host.DestroyNow(old);
            Root = NewRoot("Scene");
            CurrentName = load.Name;
            _host.Content.BuildScene(file, Root);
            _loading = null;
            load.Finish(null);
            _host.Steps.Notify(c => c.OnSceneLoaded(load.Name));
        }
        catch (Exception exception)
        {
            _loading = null;
            Log.Exception(exception);
            load.Finish(exception);
        }
    }

    private Node NewRoot(string name)
    {
        var root = new Node(_host, name) { IsRoot = true };
        root.MakeRootActive();
        return root;
    }

    private static Node? FindTagged(Node node, string tag)
    {
        foreach (Node child in node.ChildList)
        {
            if (!child.ActiveInTree || child.IsDestroyed) continue;
            if (child.Tag == tag) return child;
            if (FindTagged(child, tag) is { } found) return found;
        }
        return null;
    }

    private static void CollectTagged(Node node, string tag, List<Node> found)
    {
        foreach (Node child in node.ChildList)
        {
            if (!child.ActiveInTree || child.IsDestroyed) continue;
            if (child.Tag == tag) found.Add(child);
            CollectTagged(child, tag, found);
        }
    }
}
