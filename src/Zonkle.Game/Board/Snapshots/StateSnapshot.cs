namespace Zonkle.Game.Board.Snapshots;

/// <summary>A buffer for one snapshot. It is reused, and grows only for boards that need more than usual.</summary>
public sealed class StateSnapshot
{
    /// <summary>-1 while it holds none.</summary>
    public int id { get; internal set; } = -1;

    /// <summary>Bytes beyond the end of the record are left over from earlier use.</summary>
    internal MemoryStream data { get; } = new(SerializationManager.MaxSnapshotSize);
}
