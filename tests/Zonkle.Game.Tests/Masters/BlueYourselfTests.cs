/*
 * Calls the BlueYourself power directly with chosen pegs and checks that it takes along those
 * within its blast radius, after a delay, and sets off a barrel only when it is near.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;

namespace Zonkle.Game.Tests.Masters;

public sealed class BlueYourselfTests
{
    [Fact]
    public void Blue_pegs_that_the_ball_touches_take_their_surroundings_along_and_no_more()
    {
        using var game = new TestGame();
        game.Load("blue-blast");
        game.RunUntilReady();
        var power = (BlueYourself)Managers.masterPowersManager.currentMasterPower!;
        Peg touched = Managers.pegManager.FindPegsInRadius(Vector3.Zero, 1f).First(peg => peg.type == Peg.Type.Default);
        Vector3 place = touched.Node.Position;
        // Collected before the hit, since the search leaves out pegs already touched; the touched
        // peg itself is among them.
        List<Peg> near = Managers.pegManager.FindPegsInRadius(place, power.blastRadius);
        int all = Untouched();
        ExplodingBarrel barrel = game.Host.Scenes.FindComponent<ExplodingBarrel>()!;

        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        power.OnBluePegHit(touched);
        Assert.Equal(all, Untouched());
        // The lock keeps the shot from ending while the blast is still to come.
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        game.Run(power.activationDelay + 0.05f);

        Assert.All(near, peg => Assert.True(peg.IsTouched()));
        Assert.Equal(all - near.Count, Untouched());
        Assert.False(barrel.Exploded);
        power.OnBluePegHit(Managers.pegManager.FindPegsInRadius(barrel.Node.Position, 1.6f)[0]);
        Assert.True(barrel.Exploded);
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// A radius of 100 takes in the whole board, so the count falls by one for each peg touched.
    /// </summary>
    private static int Untouched() => Managers.pegManager.FindPegsInRadius(Vector3.Zero, 100f).Count;
}
