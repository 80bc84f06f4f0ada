/*
 * Runs two games in turn in one process and checks that the static managers, metrics and
 * preferences follow the game that was last created or run.
 */
using Zonkle.Game.Board;
using Zonkle.Progress.Save;
using Zonkle.Screens.Telemetry;

namespace Zonkle.Game.Tests;

public sealed class TwoGamesTests
{
    [Fact]
    public void Two_games_in_one_process_know_nothing_of_each_other()
    {
        using var first = new TestGame();
        first.Load("level001");
        first.Run(0.5f);
        BoardManager board = Managers.boardManager;
        MetricsManager.Round.telemetry_sf = 7;
        int heard = 0;
        // Subscribed while the first game is current, so the second one's toggle must not raise
        // it.
        Preferences.OnPreferenceSet += (_, _) => heard++;

        using var second = new TestGame();
        Assert.False(Managers.InstanceInitialized());
        second.Load("level002");
        second.Run(0.5f);
        Preferences.Toggle(Preferences.enableSound);
        Assert.NotSame(board, Managers.boardManager);
        Assert.Equal(0, MetricsManager.Round.telemetry_sf);

        // Running the first game makes it current again; until here the statics answer for the
        // second.
        first.Run(0.5f);
        Assert.Same(board, Managers.boardManager);
        Assert.Equal(7, MetricsManager.Round.telemetry_sf);
        Assert.Equal(0, heard);
        Assert.True(Preferences.Should(Preferences.enableSound));
    }
}
