namespace Zonkle.Game.Board.Pegs;

/// <summary>The parent of a row of laid-out pegs or bricks.</summary>
public class PegPath : Component
{
    /// <summary>The row's pegs in path order.</summary>
    public Peg[] pegs = [];
}
