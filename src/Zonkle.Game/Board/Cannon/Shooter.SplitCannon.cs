namespace Zonkle.Game.Board.Cannon;

/// <summary>A second barrel that mirrors the first.</summary>
public sealed partial class Shooter
{
    public void EnableSplitCannon(bool enable) { }
}
