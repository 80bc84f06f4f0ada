/*
 * Loads a board scene and checks that the managers and both shooter references are filled, that a
 * board without a boss has no boss score, and that leaving for another scene takes the hub down.
 */
using Zonkle.Game.Board;

namespace Zonkle.Game.Tests.Board;

public sealed class BoardHubTests
{
    [Fact]
    public void The_shared_board_brings_every_manager_and_every_tagged_object()
    {
        using var game = new TestGame();
        Assert.False(Managers.InstanceInitialized());

        game.Load("board-test");
        game.Run(0.5f);

        Assert.Empty(game.Problems);
        Assert.True(Managers.InstanceInitialized());
        Assert.Same(Managers.playerScoreManager, Managers.scoreManager);
        Assert.Null(Managers.bossScoreManager);
        Assert.Same(Managers.objectRegistry.primaryShooter, Managers.objectRegistry.activeShooter);

        game.Load("demo");
        Assert.False(Managers.InstanceInitialized());
    }
}
