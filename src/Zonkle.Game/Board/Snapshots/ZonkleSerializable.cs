namespace Zonkle.Game.Board.Snapshots;

/// <summary>The kinds of saved board objects.</summary>
public enum SerializableType
{
    NotSerializable = -1,
    Peg = 0,
    Brick = 1,
    Blocker = 2,
    Key = 3,
    Egg = 4,
    Baddie = 5,
    TimeBomb = 6,
    DroppableThing = 7,
    ExplodingBarrel = 8,
    ToggleButton = 9,
    FirePit = 10,
    BaddieTimeBomb = 11,
    Warp = 12,
    AutoCannon = 13,

    /// <summary>All that have no name of their own here.</summary>
    Other = 255,
}

/// <summary>A board object that writes itself into snapshots and reads itself back.</summary>
public abstract class ZonkleSerializable : Component
{
    private static readonly PerHost<int> NextSerializableID = new();
    private static readonly PerHost<bool> BringsOwnID = new();

    public int serializableID { get; internal set; } = -1;

    /// <summary>Off while a restore makes objects that bring their own ids.</summary>
    internal static bool InitializeSerializableID { get => !BringsOwnID.Value; set => BringsOwnID.Value = !value; }

    public virtual SerializableType serializableType => SerializableType.Other;

    /// <summary>Snapshots leave out what keeps its state when the board is put back.</summary>
    public bool isSerializable => serializableType != SerializableType.NotSerializable;

    /// <summary>True for objects that refer to others by id: they are written, and read, after those.</summary>
    public virtual bool hasDependencies => false;

    public override void OnCreate()
    {
        if (serializableID >= 0 || !InitializeSerializableID || !Managers.InstanceInitialized()) return;
        serializableID = NextSerializableID.Value++;
        Managers.serializationManager.NotifySerializableCreated(this);
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.serializationManager.NotifySerializableDestroyed(this);
    }

    /// <summary>Writes what all objects have in common; each kind appends its own.</summary>
    public virtual void Serialize(BinaryWriter writer)
    {
        SerializationManager manager = Managers.serializationManager;
        int number = (int)serializableType;
        if (number < 0) ZDebug.LogError($"Invalid serializable type: {number}, {serializableType}");
        if (serializableID < 0) ZDebug.LogError($"Unintialized serializableID: {serializableID}, {Node.Name}, {serializableType}");
        writer.Write((byte)number);
        writer.Write(serializableID);
        writer.Write(Node.Name);
        writer.Write(Node.ActiveSelf);
        writer.Write(manager.GetParentTransformID(Node.Parent));
        writer.Write(Node.LocalPosition);
        writer.Write(Node.LocalRotation);
        writer.Write(Node.LocalScale);
    }

    /// <summary>Reads back what <see cref="Serialize"/> wrote after the name.</summary>
    public virtual void Deserialize(BinaryReader reader)
    {
        Node.SetActive(reader.ReadBoolean());
        Node.SetParent(Managers.serializationManager.GetParentTransformByID(reader.ReadInt32()));
        Node.LocalPosition = reader.ReadVector3();
        Node.LocalRotation = reader.ReadQuaternion();
        Node.LocalScale = reader.ReadVector3();
    }
}
