using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Tests.Board.Pegs;

public sealed class PegTests
{
    [Fact]
    public void Touched_pegs_light_up_once_and_leave_in_the_order_of_their_touches()
    {
        using var game = new TestGame();
        game.Load("level001");
        game.Run(0.1f);
        PegManager pegs = Managers.pegManager;
        Peg[] touched = [.. pegs.allPegsAndBricks.Where(peg => !peg.IsArmored).Take(3).Reverse()];
        var left = new List<Peg>();
        pegs.OnPegRemoved += left.Add;

        foreach (Peg peg in touched.Concat(touched)) peg.OnCollision(null);
        Assert.Equal(3, pegs.pegsTouchedThisShot);
        pegs.CrumbleBoard();
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        game.Run(2f);

        Assert.Equal(touched, left);
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());
        Assert.Empty(game.Problems);
    }
}
