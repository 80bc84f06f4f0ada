namespace Zonkle.Game.Elements;

/// <summary>The board's time bombs.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class TimeBombManager : Component
{
    public List<TimeBomb> timeBombs { get; } = [];

    public void ExplodeBombs() { }
}
