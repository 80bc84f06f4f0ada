namespace Zonkle.Game.Board.Pools;

/// <summary>Prebuilt copies of one template. Idle ones are handed out last in, first out; an empty pool grows.</summary>
public sealed class ObjectPool
{
    private readonly List<Node> _objects = [];
    private readonly Template _template;
    private readonly Node _rootTransform;
    private readonly Node _levelObjectsTransform;
    private int _size;

    /// <summary>The template's own. A copy that was below an enlarged group comes back with another.</summary>
    private Vector3 _scale;

    public ObjectPool(Template template, Node levelObjects)
    {
        _template = template;
        _levelObjectsTransform = levelObjects;
        _rootTransform = levelObjects.Host.Scenes.Create("objectPool_" + template.Name, levelObjects);
        _rootTransform.SetActive(false);
    }

    public Node GetObject(Vector3 position, Quaternion rotation)
    {
        if (_objects.Count == 0) AddObject();
        Node copy = _objects[^1];
        _objects.RemoveAt(_objects.Count - 1);
        copy.SetParent(_levelObjectsTransform, keepWorldPose: false);
        copy.Position = position;
        copy.Rotation = rotation;
        copy.LocalScale = _scale;
        copy.SetActive(true);
        return copy;
    }

    /// <summary>Takes a copy back. One that is here already would be handed to two users: it is ignored.</summary>
    public void PutObject(Node putObject)
    {
        if (putObject.Alive() is null || putObject.Parent == _rootTransform) return;
        // The root is switched off, so this disables the copy. An effect that is disabled calls this method, too, and is ignored above.
        putObject.SetParent(_rootTransform, keepWorldPose: false);
        putObject.SetActive(false);
        _objects.Add(putObject);
    }

    /// <summary>Sees to it that there are at least so many copies.</summary>
    public void Grow(int size)
    {
        while (_size < size) AddObject();
    }

    private void AddObject()
    {
        // Built switched off: what a copy does when it is switched on belongs to its users.
        Node copy = _template.Instantiate(_rootTransform, active: false);
        if (copy.Get<PoolObject>() is { } member) member.pool = this;
        _scale = copy.LocalScale;
        _objects.Add(copy);
        _size++;
    }
}
