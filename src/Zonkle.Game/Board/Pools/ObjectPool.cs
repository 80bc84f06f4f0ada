namespace Zonkle.Game.Board.Pools;

/// <summary>Prebuilt copies of one template. Idle ones are handed out last in, first out; an empty pool grows.</summary>
public sealed class ObjectPool
{
    private readonly List<Node> _objects = [];
    private Node? _rootTransform;
    private Node _levelObjectsTransform = null!;

    public required Template template { get; set; }

    /// <summary>Copies built at the start.</summary>
    [Within(0, 1000)]
    public int initialSize { get; set; }

    public void Initialize()
    {
        _levelObjectsTransform = Managers.objectRegistry.levelObjects;
        _objects.EnsureCapacity(initialSize);
        _rootTransform = _levelObjectsTransform.Host.Scenes.Create("objectPool_" + template.Name, _levelObjectsTransform);
        _rootTransform.SetActive(false);
        for (int i = 0; i < initialSize; i++) AddObject();
    }

    public Node GetObject(Vector3 position, Quaternion rotation)
    {
        if (_objects.Count == 0) AddObject();
        Node copy = _objects[^1];
        _objects.RemoveAt(_objects.Count - 1);
        copy.SetParent(_levelObjectsTransform, keepWorldPose: false);
        copy.Position = position;
        copy.Rotation = rotation;
        copy.SetActive(true);
        return copy;
    }

    /// <summary>Takes a copy back. One that is here already would be handed to two users: it is ignored.</summary>
    public void PutObject(Node putObject)
    {
        if (putObject.Alive() is null || putObject.Parent == _rootTransform) return;
        // First below the root, which is switched off: an effect that now asks to come back is here already.
        putObject.SetParent(_rootTransform, keepWorldPose: false);
        putObject.SetActive(false);
        _objects.Add(putObject);
    }

    /// <summary>Sees to it that at least so many copies are idle, or will be built at the start.</summary>
    public void SetPoolSize(int newSize)
    {
        if (_rootTransform is null || newSize <= initialSize)
        {
            initialSize = newSize;
            return;
        }
        while (_objects.Count < newSize) AddObject();
    }

    private void AddObject()
    {
        // Built switched off: what a copy does when it is switched on belongs to its users.
        _objects.Add(template.Instantiate(_rootTransform, active: false));
    }
}
