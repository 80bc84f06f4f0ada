namespace Zonkle.Game.Board.Snapshots;

/// <summary>
/// Writes the whole board into memory and reads it back: first the managers, then the objects, those that refer to
/// others last. Objects know each other by their ids, and their parents by the ids of the level's containers.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class SerializationManager : Component
{
    /// <summary>Bytes that a snapshot has ready. Only boards of hundreds of bricks need more.</summary>
    public const int MaxSnapshotSize = 65536;

    public const string ManagerMarker = "MANAGER";
    public const string ObjectMarker = "OBJECT";

    private const int NoID = -1;

    // Settings

    [Within(1, 100)]
    public int maxStateSnapshots = 3;

    // State

    private readonly Dictionary<int, ZonkleSerializable> _idToSerializableMap = [];

    /// <summary>What each object was made of, to make it anew when it is gone.</summary>
    private readonly Dictionary<int, Template> _templates = [];
    private readonly OrderedDictionary<SerializableManagerType, ZonkleSerializableManager> _managers = [];
    private readonly List<StateSnapshot> _reservedStateSnapshots = [];
    private readonly List<StateSnapshot> _activeStateSnapshots = [];
    private readonly List<ZonkleSerializable> _serializables = [];
    private readonly List<ZonkleSerializable> _deferredSerializables = [];
    private Dictionary<Node, int>? _parentTransformToIDMap;
    private Dictionary<int, Node> _idToParentTransformMap = [];
    private int _nextSnapshotID;

    public event Action? OnBeforeStateSnapshotRestore;

    /// <summary>A moment after a restore, when all its objects stand.</summary>
    public event Action? OnStateSnapshotRestored;

    public override void OnCreate()
    {
        for (int i = 0; i < maxStateSnapshots; i++) _reservedStateSnapshots.Add(new StateSnapshot());
    }

    // Who takes part

    /// <summary>A later manager of the same type takes the place of the earlier one.</summary>
    public void RegisterManager(ZonkleSerializableManager manager) => _managers[manager.serializableType] = manager;

    public void NotifySerializableCreated(ZonkleSerializable serializable)
    {
        _idToSerializableMap[serializable.serializableID] = serializable;
        if (serializable.Node.Template is { } template) _templates[serializable.serializableID] = template;
    }

    public void NotifySerializableDestroyed(ZonkleSerializable serializable) => _idToSerializableMap.Remove(serializable.serializableID);

    public ZonkleSerializable? GetSerializableByID(int id) => _idToSerializableMap.GetValueOrDefault(id);

    public int GetParentTransformID(Node? parent) =>
        parent is not null && _parentTransformToIDMap is not null && _parentTransformToIDMap.TryGetValue(parent, out int id) ? id : NoID;

    public Node? GetParentTransformByID(int id) => _idToParentTransformMap.GetValueOrDefault(id);

    // Taking

    public void GenerateStateSnapshot()
    {
        if (_parentTransformToIDMap is null) InitializeParentTransformToIDMap();
        StateSnapshot snapshot = TakeBuffer();
        snapshot.id = _nextSnapshotID++;

        MemoryStream stream = snapshot.data;
        stream.Position = 0;
        using var writer = new BinaryWriter(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        writer.Write(_managers.Count);
        for (int i = 0; i < _managers.Count; i++)
        {
            writer.Write(ManagerMarker);
            _managers.GetAt(i).Value.Serialize(writer);
        }
        foreach (ZonkleSerializable item in _idToSerializableMap.Values)
        {
            if (!item.isSerializable) continue;
            (item.hasDependencies ? _deferredSerializables : _serializables).Add(item);
        }
        writer.Write(_serializables.Count + _deferredSerializables.Count);
        WriteObjects(writer, _serializables);
        WriteObjects(writer, _deferredSerializables);
        writer.Flush();

        _activeStateSnapshots.Add(snapshot);
        ZDebug.Log($"Serialized bytes = {stream.Capacity}, {stream.Position}, snapshotID={snapshot.id}");
    }

    /// <summary>The id of the newest snapshot, or -1 when there is none.</summary>
    public int GetLastSnapshotID() => _activeStateSnapshots.Count > 0 ? _activeStateSnapshots[^1].id : NoID;

    private StateSnapshot TakeBuffer()
    {
        List<StateSnapshot> source = _reservedStateSnapshots.Count > 0 ? _reservedStateSnapshots : _activeStateSnapshots;
        StateSnapshot snapshot = source[0];
        source.RemoveAt(0);
        return snapshot;
    }

    private static void WriteObjects(BinaryWriter writer, List<ZonkleSerializable> items)
    {
        foreach (ZonkleSerializable item in items)
        {
            writer.Write(ObjectMarker);
            item.Serialize(writer);
        }
        items.Clear();
    }

    // Restoring

    /// <summary>While the board is ready to shoot, the newest snapshot is the present state.</summary>
    public bool CanRestoreStateSnapshot() =>
        _activeStateSnapshots.Count >= (Managers.boardManager.state == BoardManager.State.ReadyToShoot ? 2 : 1);

    /// <summary>Puts the board back. Objects made since then stay as they are.</summary>
    public void RestoreStateSnapshot(int snapshotID)
    {
        StateSnapshot? snapshot = _activeStateSnapshots.Find(item => item.id == snapshotID);
        if (snapshot is null)
        {
            ZDebug.LogError($"There is no snapshot {snapshotID} to restore.");
            return;
        }
        OnBeforeStateSnapshotRestore.Raise();
        snapshot.data.Position = 0;
        using (var reader = new BinaryReader(snapshot.data, System.Text.Encoding.UTF8, leaveOpen: true))
        {
            if (!Read(reader)) return;
        }
        ZDebug.Log($"Deserialized bytes = {snapshot.data.Capacity}, {snapshot.data.Position}, snapshotID={snapshotID}");

        _reservedStateSnapshots.AddRange(_activeStateSnapshots);
        _activeStateSnapshots.Clear();
        this.InvokeAsync(0.1f, () =>
        {
            OnStateSnapshotRestored.Raise();
            Managers.boardManager.RevealBoard();
        });
    }

    /// <summary>Reads one object, made anew when it is gone; false when nothing can be made of it.</summary>
    internal bool DeserializeObject(BinaryReader reader)
    {
        var type = (SerializableType)reader.ReadByte();
        int id = reader.ReadInt32();
        string name = reader.ReadString();
        ZonkleSerializable? item = GetSerializableByID(id);
        if (item is null)
        {
            if (!_templates.TryGetValue(id, out Template? template))
            {
                ZDebug.LogError($"Invalid serializable type: {(int)type}, {type}");
                return false;
            }
            item = Recreate(template, id, name);
        }
        item.Deserialize(reader);
        return true;
    }

    private bool Read(BinaryReader reader)
    {
        for (int count = reader.ReadInt32(); count > 0; count--)
        {
            string marker = reader.ReadString();
            if (marker != ManagerMarker)
            {
                ZDebug.LogError($"Invalid serialized state: incorrect manager marker = {marker}");
                return false;
            }
            _managers[(SerializableManagerType)reader.ReadByte()].Deserialize(reader);
        }
        int objectCount = reader.ReadInt32();
        for (int i = 0; i < objectCount; i++)
        {
            string marker = reader.ReadString();
            if (marker != ObjectMarker)
            {
                ZDebug.LogError($"Invalid serialized state: incorrect object marker = {marker}, {i}");
                return false;
            }
            if (!DeserializeObject(reader)) return false;
        }
        return true;
    }

    private ZonkleSerializable Recreate(Template template, int id, string name)
    {
        ZonkleSerializable.InitializeSerializableID = false;
        try
        {
            ZonkleSerializable item = template.Instantiate<ZonkleSerializable>(Managers.objectRegistry.levelObjects);
            item.serializableID = id;
            item.Node.Name = name;
            NotifySerializableCreated(item);
            return item;
        }
        finally
        {
            ZonkleSerializable.InitializeSerializableID = true;
        }
    }

    // Containers

    /// <summary>Numbers the level's containers once a scene, inner ones before outer ones; the root of the level is 0.</summary>
    private void InitializeParentTransformToIDMap()
    {
        _parentTransformToIDMap = [];
        _idToParentTransformMap = [];
        Node root = Managers.objectRegistry.levelObjects;
        Add(root);
        AddContainers(root);

        void AddContainers(Node parent)
        {
            foreach (Node child in parent.Children)
            {
                if (child.Children.Count == 0) continue;
                AddContainers(child);
                if (child.Get<ZonkleSerializable>() is null) Add(child);
            }
        }

        void Add(Node container)
        {
            int id = _parentTransformToIDMap!.Count;
            _parentTransformToIDMap[container] = id;
            _idToParentTransformMap[id] = container;
        }
    }
}
