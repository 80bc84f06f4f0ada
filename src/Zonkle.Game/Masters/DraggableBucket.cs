namespace Zonkle.Game.Masters;

/// <summary>The player drags the bucket, and each ball it catches fires a rocket.</summary>
public sealed class DraggableBucket : MasterPower;
