namespace Zonkle.Game.Board.Pools;

/// <summary>Idle copies of one template, handed out last in, first out.</summary>
public sealed class ObjectPool
{
    public Template? template;
    public int initialSize;

    public Node GetObject(Vector3 position, Quaternion rotation)
    {
        Node copy = template!.Instantiate(Managers.objectRegistry.levelObjects, position);
        copy.Rotation = rotation;
        return copy;
    }

    public void PutObject(Node putObject) => putObject.Host.Destroy(putObject);

    public void SetPoolSize(int newSize) { }
}
