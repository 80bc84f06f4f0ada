/*
 * Checks two powers that strike pegs by their distance: a scream along the line of a shot and an
 * explosion around the ball. ElementLevel builds a small board from JSON, Arm makes a power ready,
 * and the tests then shoot or tap and watch the touched pegs and the pause of the physics.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Elements;

namespace Zonkle.Game.Tests.Masters;

public sealed class AreaPowerTests
{
    private static MasterPowersManager Powers => Managers.masterPowersManager;

    [Fact]
    public void A_scream_strikes_what_lies_near_its_line_freezes_the_board_and_cracks_the_screen()
    {
        using var level = new ElementLevel("""{ "id": "near", "points": { "at": [[0.7, 2], [-1.2, 1], [0, -2]] } }""");
        Arm(MasterPowersManager.MasterPowerID.SONIC_SCREAM);
        level.Game.Run(0.1f);
        Managers.objectRegistry.bucket!.SetBucketPaused(true);
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        // Sideways from x = 0 the pegs lie 0.7, 1.2 and 0 units away, and only the one at 1.2 must
        // be left untouched.
        Assert.Equal([true, false, true], new[] { "near/0", "near/1", "near/2" }.Select(name => level.Level.Peg(name).IsTouched()));
        Assert.True(Managers.physLibManager.paused);
        level.RunUntil(() => !Managers.physLibManager.paused, "the board moves again");
        Assert.NotNull(Managers.objectRegistry.levelObjects.Find("ScreenCrack"));
        level.RunUntil(() => level.Game.Host.Clock.TimeScale == 1f, "time runs as ever");
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void A_tap_sets_off_what_is_near_the_ball_once_and_five_pegs_bloom_at_most()
    {
        using var level = new ElementLevel("""
            { "id": "ring", "position": [0, -2], "circle": { "radius": 0.9, "count": 7 } },
            { "template": "pegs/peg", "position": [3, -4], "components": { "Peg": { "orangeStatus": "Forced" } } }
            """);
        Arm(MasterPowersManager.MasterPowerID.TAP_TO_EXPLODE);
        Ball ball = level.Throw(Vector2.Zero, new Vector2(0f, 1f));
        // The parent of the ring's pegs is its centre, so all seven lie 0.9 units from the ball.
        ball.Node.Position = level.Level.Peg("ring/0").Node.Parent!.Position;
        Powers.currentMasterPower!.OnTapGesture(null!);
        // The orange peg at (3, -4) is out of reach, so seven of the eight are touched, of which
        // five bloom.
        Assert.Equal(7, level.Level.Pegs.Count(peg => peg.IsTouched()));
        Assert.Equal(5, level.Level.Pegs.Count(peg => peg.bloom is not null));
        Assert.True(Managers.physLibManager.paused);
        level.Game.Run(1.1f);
        Assert.False(Managers.physLibManager.paused);
        // The power is used up for this shot: a second tap must not pause the physics again.
        Powers.currentMasterPower.OnTapGesture(null!);
        Assert.False(Managers.physLibManager.paused);
        level.RunUntil(() => Managers.boardManager.state == BoardManager.State.ReadyToShoot, "the next shot");
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// The order matters: the power is chosen, then activated, and only then told that a shot is
    /// being set up.
    /// </summary>
    private static void Arm(MasterPowersManager.MasterPowerID id)
    {
        Powers.SetCurrentMaster(id, false);
        Powers.ActivateCurrentPower(null, null);
        Powers.OnShotSetup();
    }
}
