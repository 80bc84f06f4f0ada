/*
 * Checks the two ends of a boss duel on a small level: how it is set up and how it is decided.
 * xUnit makes a new instance for each test, so each one gets a fresh level whose settings turn the
 * duel on, and Dispose closes it. The tests then read the state through the global Managers.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Masters;

public sealed class BossBattleTests : IDisposable
{
    private readonly TestLevel level = new("""
        { "name": "Test", "balls": 10, "orange": 1, "stars": [1, 2, 3], "layout": [ { "id": "ring", "circle": { "radius": 2, "count": 8 } } ],
          "settings": { "BossBattleManager": { "isBossBattleActive": true } } }
        """);

    private static BossBattleManager Duel => Managers.bossBattleManager;

    public void Dispose() => level.Dispose();

    [Fact]
    public void A_duel_waits_for_who_goes_first_and_each_side_owns_half_the_balls()
    {
        Assert.Equal(BoardManager.State.BeforeFirstShot, Managers.boardManager.state);
        // The level has 10 balls and each side owns half, so the counter reads 5.
        Assert.Equal("5", Managers.objectRegistry.ballCounterText.Text);
        Assert.Equal(MasterPowersManager.MasterPowerID.ORVIK, Duel.playerMasterPower?.masterPowerID);
        Assert.Equal(MasterPowersManager.MasterPowerID.EVIL_ORVIK, Duel.bossMasterPower?.masterPowerID);

        Managers.boardManager.BossCoinFlipComplete();
        Assert.True(Managers.boardManager.canShoot);
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void Equal_scores_are_the_players_win()
    {
        // No shot was fired, so neither side is ahead.
        Assert.True(Duel.CompareScores());
        level.Game.Run(0.1f);
        Assert.True(Managers.boardManager.IsLevelFinished());
        Assert.Equal(1, Zonkle.Game.Save.PersistedDataManager.instance.GetLevelMaxStars("level001"));
    }
}
