using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Elements;

namespace Zonkle.Game.Tests.Masters;

public sealed class SpawnShootersTests
{
    [Fact]
    public void A_raised_cannon_catches_the_ball_fires_it_again_and_goes_without_holding_the_board()
    {
        using var level = new ElementLevel("""{ "id": "row", "points": { "at": [[0, -6], [1, -6], [2, -6]] } }""");
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.SetCurrentMaster(MasterPowersManager.MasterPowerID.SPAWN_SHOOTERS, false);
        Ball ball = level.Throw(new(0f, 3f), new(0f, 6f));
        powers.ActivateCurrentPower(null, null);
        level.Game.Run(0.7f);
        ball.GetPhysShape()!.SetPos(-4f, 1.3f);
        level.RunUntil(() => Managers.boardManager.state == BoardManager.State.ReadyToShootFromSecondaryCannon, "a caught ball");
        int balls = Managers.boardManager.ballCount;
        level.Game.Run(0.5f);
        // A cannon that holds a ball stays until it has fired.
        powers.currentMasterPower!.DeactivatePower();
        level.Game.Run(1f);
        Assert.True(Managers.objectRegistry.activeShooter.Shoot(true, true));
        Assert.Equal(balls, Managers.boardManager.ballCount);
        level.Game.Run(0.7f);
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void Lent_for_the_whole_level_the_cannons_stay_up_between_shots()
    {
        using var level = new ElementLevel("""{ "id": "row", "points": { "at": [[0, -6], [1, -6], [2, -6]] } }""");
        MasterPowersManager powers = Managers.masterPowersManager;
        (powers.activateForEntireLevel, powers.defaultMasterPowerID) = (true, MasterPowersManager.MasterPowerID.SPAWN_SHOOTERS);
        powers.SetCurrentMaster(powers.defaultMasterPowerID, false);
        powers.OnShotSetup();
        List<Shooter> cannons = level.Game.Host.Scenes.FindComponents<Shooter>();
        Assert.Equal(3, cannons.Count);
        level.Throw(new(5f, -6f), new(0f, -6f));
        level.RunUntil(() => Managers.boardManager.state == BoardManager.State.ReadyToShoot, "the next shot");
        Assert.Equal(cannons, level.Game.Host.Scenes.FindComponents<Shooter>());
    }

    [Fact]
    public void Cannons_that_are_always_there_wait_for_the_first_shot()
    {
        using var game = new TestGame();
        game.Load("tentacles");
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.currentMasterPower!.powerType = MasterPowerType.ALWAYS_ACTIVE;
        powers.SetCurrentMaster(powers.defaultMasterPowerID, false);
        game.RunUntilReady();
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
        Assert.Equal(3, game.Host.Scenes.FindComponents<Shooter>().Count);
    }

    [Fact]
    public void A_peg_in_a_cannons_place_is_hit_before_the_cannon_has_risen()
    {
        using var level = new ElementLevel("""{ "id": "row", "points": { "at": [[0, -6], [1, -6], [2, -6]] } }""");
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.SetCurrentMaster(MasterPowersManager.MasterPowerID.SPAWN_SHOOTERS, false);
        level.Throw(new(0f, 3f), new(0f, 6f));
        Peg[] pegs = [.. Managers.pegManager.allPegsAndBricks.Take(2)];
        foreach (Peg peg in pegs) peg.Node.Position = new(-4f, 1.3f, 0f);
        pegs[0].type = Peg.Type.Green;
        // Jelly doesn't save it.
        pegs[1].GoopPeg();
        pegs[0].OnCollision(null);
        Assert.True(pegs[1].IsTouched());
        level.Game.Run(0.7f);
        Assert.Empty(level.Game.Problems);
    }
}
