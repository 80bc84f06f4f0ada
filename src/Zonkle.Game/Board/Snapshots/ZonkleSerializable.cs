namespace Zonkle.Game.Board.Snapshots;

/// <summary>The kinds of saved board objects; the number is also the index of the template that makes one anew.</summary>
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
}

/// <summary>A board object that writes itself into snapshots and reads itself back.</summary>
public abstract class ZonkleSerializable : Component
{
    private static int _nextSerializableID;

    public int serializableID { get; internal set; } = -1;

    /// <summary>Off while a restore makes objects that bring their own ids.</summary>
    internal static bool InitializeSerializableID { get; set; } = true;

    public abstract SerializableType serializableType { get; }

    /// <summary>True for objects that refer to others by id: they are written, and read, after those.</summary>
    public virtual bool hasDependencies => false;

    public override void OnCreate()
    {
        if (serializableID >= 0 || !InitializeSerializableID || !Managers.InstanceInitialized()) return;
        serializableID = _nextSerializableID++;
        Managers.serializationManager.NotifySerializableCreated(this);
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.serializationManager.NotifySerializableDestroyed(this);
    }

    public virtual void Serialize(BinaryWriter writer) { }

    public virtual void Deserialize(BinaryReader reader) { }
}
