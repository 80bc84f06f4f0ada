namespace Zonkle.Game.Board.Snapshots;

/// <summary>Keeps the board's snapshots and knows everything that is saved in them.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class SerializationManager : Component
{
    public const int MaxSnapshotSize = 65536;

    public event Action? OnBeforeStateSnapshotRestore;

    public event Action? OnStateSnapshotRestored;

    public void RegisterManager(ZonkleSerializableManager manager) { }

    public void NotifySerializableCreated(ZonkleSerializable serializable) { }

    public void NotifySerializableDestroyed(ZonkleSerializable serializable) { }

    public ZonkleSerializable? GetSerializableByID(int id) => null;

    public void GenerateStateSnapshot() { }

    public int GetLastSnapshotID() => -1;

    public bool CanRestoreStateSnapshot() => false;

    public void RestoreStateSnapshot(int snapshotID)
    {
        OnBeforeStateSnapshotRestore?.Invoke();
        OnStateSnapshotRestored?.Invoke();
    }
}
