/*
 * Loads each named scene in a new game and fires up to five shots into it, each at another angle.
 * A shot gets a limited stretch of game time to finish, and firing ends early once the board takes
 * no more shots. At the end the list of problems that the game has gathered must be empty, so a
 * fault in any of the shots fails the scene.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;

namespace Zonkle.Game.Tests.Elements;

/// <summary>The small boards on which elements can be watched, played in all directions.</summary>
public sealed class ElementScenesTests
{
    [Theory]
    [InlineData("lighthouses")]
    [InlineData("keys")]
    [InlineData("whirls")]
    [InlineData("scallops")]
    [InlineData("board-cannons")]
    [InlineData("busy")]
    [InlineData("puffers")]
    [InlineData("hopping-puffers")]
    [InlineData("voles")]
    [InlineData("crabs")]
    [InlineData("beacons")]
    [InlineData("barrels")]
    [InlineData("eggs")]
    [InlineData("treasures")]
    public void Every_shot_ends_and_nothing_goes_wrong(string scene)
    {
        using var game = new TestGame();
        game.Load(scene);
        game.RunUntilReady();
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        for (int shot = 0; shot < 5 && Managers.boardManager.canShoot; shot++)
        {
            // The angles sweep from one side to the other: -40, -21, -2, 17 and 36 degrees.
            cannon.rotationPoint.LocalAngle = -40f + 19f * shot;
            Assert.True(cannon.Shoot(true, true));
            // At most 80 steps of half a second, so 40 s of game time for each shot.
            for (int i = 0; i < 80 && Managers.boardManager.state is BoardManager.State.ShotInProgress or BoardManager.State.ShotComplete; i++) game.Run(0.5f);
            // Fever mode may keep the state at ShotInProgress, so it is let through.
            Assert.True(Managers.boardManager.state is not BoardManager.State.ShotInProgress || Managers.feverManager.IsFeverModeActive(), $"Shot {shot} goes on.");
        }
        Assert.Equal([], game.Problems.Select(problem => problem.Text));
    }
}
