/*
 * Exercises the power that raises two side cannons, which catch a ball in flight and fire it
 * again. LetLeftCannonCatch brings the board to the point where the left cannon holds the ball;
 * other tests throw a ball themselves, since the power is triggered in mid-shot. They check that
 * ball counts, board states and locks survive the catch, that lent cannons stay up, and that pegs
 * in a cannon's place are hit. Positions are set by hand to make catches and overlaps certain.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Elements;
using Zonkle.Progress.Save;
using Zonkle.Screens;
using Zonkle.Screens.Results;

namespace Zonkle.Game.Tests.Masters;

public sealed class SpawnShootersTests
{
    [Fact]
    public void A_raised_cannon_catches_the_ball_fires_it_again_and_goes_without_holding_the_board()
    {
        using var level = new ElementLevel("""{ "id": "row", "points": { "at": [[0, -6], [1, -6], [2, -6]] } }""");
        LetLeftCannonCatch(level);
        // Counted after the catch, so the later comparison shows that firing from a raised cannon
        // costs no ball.
        int balls = Managers.boardManager.ballCount;
        level.Game.Run(0.5f);
        // A cannon that holds a ball stays until it has fired.
        Shooter raised = Managers.objectRegistry.activeShooter;
        // Ending the power while the cannon is loaded must not remove it. A second later the
        // active shooter is still the same object, and it can fire.
        Managers.masterPowersManager.currentMasterPower!.DeactivatePower();
        level.Game.Run(1f);
        Assert.Same(raised, Managers.objectRegistry.activeShooter);
        Assert.True(raised.Shoot(true, true));
        Assert.Equal(balls, Managers.boardManager.ballCount);
        level.Game.Run(0.7f);
        // The lock keeps the shot from being completed. Once the emptied cannon has gone it must
        // be free, or the board would wait for a cannon that no longer exists.
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void The_guide_shows_the_way_past_a_brick_that_a_raised_cannons_mouth_lies_on()
    {
        using var level = new ElementLevel("""{ "id": "sill", "points": { "at": [[-4.75, 0.06]], "of": "brick" } }, { "id": "row", "points": { "at": [[0, -6], [1, -6], [2, -6]] } }""");
        LetLeftCannonCatch(level);
        level.Game.Run(0.5f);
        // The brick lies near y = 0, so a guide stopped by it would end there. An end between -11
        // and -3 shows that the path goes on down the board.
        Assert.InRange(Managers.objectRegistry.activeShooter.GetSimulationPath()[^1].y, -11f, -3f);
    }

    /// <summary>The close-up shows an egg's fall to its end, while the ball flies on into a side cannon.</summary>
    [Fact]
    public void After_a_rescue_that_took_the_ball_out_of_a_raised_cannon_the_player_can_fire_again()
    {
        using var level = new ElementLevel("""{ "id": "row", "points": { "at": [[0, -6], [1, -6], [2, -6]] } }""");
        // Coins and a dialog template are both put in place beforehand, because the rescue further
        // down goes through the offer of more balls.
        PersistedDataManager.instance.RecordCoinData(20);
        Managers.pointOfLossPurchaseManager.pointOfLossDialogTemplate = level.Game.Host.Content.GetTemplate("dialogs/offer");
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.SetCurrentMaster(MasterPowersManager.MasterPowerID.SPAWN_SHOOTERS, false);
        Ball ball = level.Throw(new(0f, 3f), new(0f, 6f));
        powers.ActivateCurrentPower(null, null);
        level.Game.Run(0.7f);
        // Switching the camera on by hand stands in for the close-up. It holds back the loss after
        // DroppedEgg, which leaves time for the ball to be caught; the loss follows once the
        // camera is off again.
        Managers.objectRegistry.feverUICamera.Enabled = true;
        BoardManager board = Managers.boardManager;
        board.DroppedEgg();
        ball.GetPhysShape()!.SetPos(-4f, 1.3f);
        level.RunUntil(() => board.state == BoardManager.State.ReadyToShootFromSecondaryCannon, "a caught ball");

        Managers.objectRegistry.feverUICamera.Enabled = false;
        level.RunUntil(() => board.state == BoardManager.State.AboutToLose, "the lost egg");
        level.Game.Press(level.Game.Host.Scenes.FindComponent<GUIPointOfLossDialog>()!.OnAddBallsClicked);
        // The state must be the ordinary one, not that of a secondary cannon, since the rescue
        // took the caught ball away. The shot that follows proves that the active shooter is
        // loaded again.
        level.RunUntil(() => board.state == BoardManager.State.ReadyToShoot, "the next shot");
        Assert.True(Managers.objectRegistry.activeShooter.Shoot(false, false));
        level.RunUntil(() => board.state == BoardManager.State.ShotInProgress, "a ball in flight");
    }

    [Fact]
    public void Lent_for_the_whole_level_the_cannons_stay_up_between_shots()
    {
        using var level = new ElementLevel("""{ "id": "row", "points": { "at": [[0, -6], [1, -6], [2, -6]] } }""");
        MasterPowersManager powers = Managers.masterPowersManager;
        (powers.activateForEntireLevel, powers.defaultMasterPowerID) = (true, MasterPowersManager.MasterPowerID.SPAWN_SHOOTERS);
        // Flag and default ID are set before the Master is chosen, and the power is never
        // activated explicitly: lending it for the level has to suffice.
        powers.SetCurrentMaster(powers.defaultMasterPowerID, false);
        powers.OnShotSetup();
        List<Shooter> cannons = level.Game.Host.Scenes.FindComponents<Shooter>();
        // The main cannon and the two at the sides.
        Assert.Equal(3, cannons.Count);
        // Thrown downwards at x = 5, clear of the pegs at 0 to 2, so the shot ends soon without a
        // hit.
        level.Throw(new(5f, -6f), new(0f, -6f));
        level.RunUntil(() => Managers.boardManager.state == BoardManager.State.ReadyToShoot, "the next shot");
        // Compares the shooters themselves, so cannons that were taken down and raised anew
        // between the shots would fail, even though there would still be three.
        Assert.Equal(cannons, level.Game.Host.Scenes.FindComponents<Shooter>());
    }

    [Fact]
    public void Cannons_that_are_always_there_wait_for_the_first_shot()
    {
        using var game = new TestGame();
        game.Load("tentacles");
        MasterPowersManager powers = Managers.masterPowersManager;
        // The kind is changed before the Master is chosen again, so that the choice already meets
        // an always active power while the level is still starting.
        powers.currentMasterPower!.powerType = MasterPowerType.ALWAYS_ACTIVE;
        powers.SetCurrentMaster(powers.defaultMasterPowerID, false);
        game.RunUntilReady();
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
        Assert.Equal(3, game.Host.Scenes.FindComponents<Shooter>().Count);
    }

    [Fact]
    public void A_tentacle_behind_its_post_is_cut_off_at_the_wall()
    {
        using var level = new ElementLevel("""{ "id": "row", "points": { "at": [[0, -6], [1, -6], [2, -6]] } }""");
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.SetCurrentMaster(MasterPowersManager.MasterPowerID.SPAWN_SHOOTERS, false);
        powers.ActivateCurrentPower(null, null);
        level.Game.Run(0.1f);
        SpriteRenderer arm = Managers.objectRegistry.spawnedShooterRoot!.tentacles[0].Node.Require<SpriteRenderer>();
        float wall = Managers.objectRegistry.leftWall!.Position.X;
        // Makes sure that the tentacle really reaches past the wall; otherwise the clip edge
        // checked next would have nothing to cut.
        Assert.True(arm.WorldBounds!.Value.Min.X < wall);
        Assert.Equal(wall, arm.Clip!.Value.Min.X, 0.01f);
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
        // Hitting the green peg triggers the power. The other peg is checked with no frame in
        // between, so it must be hit at the trigger and not when the cannon has come up.
        pegs[0].OnCollision(null);
        Assert.True(pegs[1].IsTouched());
        level.Game.Run(0.7f);
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void A_raised_cannon_hits_every_peg_that_it_lies_on_and_none_beside_it()
    {
        using var level = new ElementLevel("""{ "id": "pegs", "points": { "at": [[0, -6], [1, -6]] } }, { "id": "bricks", "points": { "at": [[2, -6], [3, -6], [4, -6]], "of": "brick" } }""");
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.SPAWN_SHOOTERS, false);
        level.Throw(new(0f, 3f), new(0f, 6f));
        // Two bricks lie flat: one points at the cannon, the other passes above it. The third reaches in with a corner.
        Vector3[] places = [new(0f, 0.7f, 0f), new(0f, 0.8f, 0f), new(0.8f, 0f, 0f), new(0f, 0.7f, 0f), new(0.85f, 0f, 0f)];
        Peg[] pegs = [.. Managers.pegManager.allPegsAndBricks];
        pegs[^1].Node.Angle = 45f;
        // Zip pairs by position, so this relies on the collection keeping the layout's order: two
        // pegs, then three bricks. Another order would give the offsets to the wrong shapes.
        foreach ((Peg peg, Vector3 place) in pegs.Zip(places)) peg.Node.Position = Managers.objectRegistry.spawnedShooterRoot!.shooterPreviewImages[0].Position + place;
        Managers.masterPowersManager.ActivateCurrentPower(null, null);
        Assert.Equal([true, false, true, false, true], pegs.Select(static peg => peg.IsTouched()));
    }

    /// <summary>Raises both cannons during a shot, and lets the left one catch the ball.</summary>
    private static void LetLeftCannonCatch(ElementLevel level)
    {
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.SetCurrentMaster(MasterPowersManager.MasterPowerID.SPAWN_SHOOTERS, false);
        // The ball must be in flight before the power is activated. The 0.7 seconds let the
        // cannons rise, and moving the ball to the left one's place then makes the catch certain.
        Ball ball = level.Throw(new(0f, 3f), new(0f, 6f));
        powers.ActivateCurrentPower(null, null);
        level.Game.Run(0.7f);
        ball.GetPhysShape()!.SetPos(-4f, 1.3f);
        level.RunUntil(() => Managers.boardManager.state == BoardManager.State.ReadyToShootFromSecondaryCannon, "a caught ball");
    }
}
