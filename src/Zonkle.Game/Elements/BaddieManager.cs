namespace Zonkle.Game.Elements;

/// <summary>The board's critters.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class BaddieManager : Component
{
    /// <summary>Pegs that critters may jump to.</summary>
    public List<Peg> targetPegs { get; } = [];
}
