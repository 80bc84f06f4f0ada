namespace Zonkle.Game.Board.Snapshots;

public enum SerializableManagerType
{
    NotSerializable = -1,
    BoardManager = 0,
    PlayerScoreManager = 1,
    BossScoreManager = 2,
    MasterPowersManager = 3,
    PegManager = 4,
    ObjectivesManager = 5,
}

/// <summary>A board manager that is part of every snapshot.</summary>
public abstract class ZonkleSerializableManager : Component
{
    public abstract SerializableManagerType serializableType { get; }

    public override void OnCreate() => Managers.serializationManager.RegisterManager(this);

    /// <summary>Writes the manager's type; each manager appends its own numbers.</summary>
    public virtual void Serialize(BinaryWriter writer) => writer.Write((byte)serializableType);

    /// <summary>Reads what the manager appended; its type has been read already.</summary>
    public virtual void Deserialize(BinaryReader reader) { }
}
