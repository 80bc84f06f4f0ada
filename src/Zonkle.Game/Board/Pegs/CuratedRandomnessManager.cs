namespace Zonkle.Game.Board.Pegs;

/// <summary>The mode in which removed pegs are refilled between shots.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class CuratedRandomnessManager : Component
{
    public bool refillPegs;

    /// <summary>Touched pegs stay on the board at the end of a shot.</summary>
    public bool doFakeCrumble;

    /// <summary>Colours the opening board.</summary>
    public void RandomizeBoard(IReadOnlyList<Peg> pegList, bool applyRandomness) { }
}
