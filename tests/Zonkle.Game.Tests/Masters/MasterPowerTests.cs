/*
 * Drives master powers through the steps of a shot and checks when they are active, how many turns
 * remain and what they do to the guide and the ball. The timing tests set up the current power
 * with Arm and call the manager's shot steps through Shoot, without firing a real ball. The others
 * run the game itself, since guide, sound and burning need frames to pass. All reach the power
 * through the shared manager, so each test first creates its own range or level.
 */
using Zonkle.Engine.Audio;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Masters;

public sealed class MasterPowerTests
{
    private static MasterPowersManager Powers => Managers.masterPowersManager;

    [Fact]
    public void Turns_last_for_the_rest_of_the_shot_and_then_for_whole_shots()
    {
        using var range = new ShootingRange();
        MasterPower power = Arm(2, MasterPowerType.ACTIVE_FOR_TURNS);

        Shoot(() =>
        {
            Assert.False(power.IsActive());
            Powers.ActivateCurrentPower(null, null);
            Assert.True(power.IsActive());
        });
        // Activation in the first shot grants 2 turns and leaves them whole for later shots.
        // Firing takes a turn at once, so this flight sees 1 and the next sees 0, with the power
        // still active until that shot ends.
        Shoot(() => Assert.Equal(1, power.turnsLeftWithMasterPower));
        Shoot(() =>
        {
            Assert.Equal(0, power.turnsLeftWithMasterPower);
            Assert.True(power.IsActive());
            // Another green peg while the last turn is in use: it must not be lost.
            Powers.ActivateCurrentPower(null, null);
        });
        // One more than the 2 turns set by Arm, because the last turn already covered the rest of
        // this shot. The loop then sees 2, 1 and 0 in flight, and the power is off after the third
        // shot.
        Assert.Equal(3, power.turnsLeftWithMasterPower);
        for (int left = 2; left >= 0; left--) Shoot(() => Assert.Equal(left, power.turnsLeftWithMasterPower));
        Assert.False(power.IsActive());
    }

    /// <summary>
    /// The columns give the kind, whether it is active in the shot that triggers it, whether it is
    /// active once the next shot is set up, and the turns left then. With 2 turns starting next
    /// shot, for instance, the power is idle in flight, then active with both turns unspent.
    /// </summary>
    [Theory]
    [InlineData(MasterPowerType.IMMEDIATE, false, false, 0)]
    [InlineData(MasterPowerType.ACTIVE_FOR_THIS_SHOT, true, false, 0)]
    [InlineData(MasterPowerType.ACTIVE_FOR_TURNS, true, true, 2)]
    [InlineData(MasterPowerType.ACTIVE_FOR_TURNS_STARTING_NEXT_SHOT, false, true, 2)]
    [InlineData(MasterPowerType.ALWAYS_ACTIVE, true, true, 0)]
    public void Each_kind_of_power_has_its_time(MasterPowerType type, bool isActiveNow, bool isActiveNextShot, int turns)
    {
        using var range = new ShootingRange();
        MasterPower power = Arm(2, type);
        Shoot(() =>
        {
            Powers.ActivateCurrentPower(null, null);
            Assert.Equal(isActiveNow, power.IsActive());
        });
        Assert.Equal(isActiveNextShot, power.IsActive());
        Assert.Equal(turns, power.turnsLeftWithMasterPower);
    }

    [Fact]
    public void Lightning_sets_a_power_to_work_at_once_also_right_after_its_last_turn()
    {
        using var range = new ShootingRange();
        MasterPower power = Arm(1, MasterPowerType.ACTIVE_FOR_TURNS);
        // The single turn is granted here and used up by the second shot, so the power is off when
        // it is activated again between shots. That activation must take effect without waiting
        // for a ball to be fired.
        Shoot(() => Powers.ActivateCurrentPower(null, null));
        Shoot(() => Assert.True(power.IsActive()));
        Assert.False(power.IsActive());
        // No ball is fired before lightning hits the green peg.
        Powers.ActivateCurrentPower(null, null);
        Assert.True(power.IsActive());
    }

    [Fact]
    public void Balls_from_elsewhere_cost_no_turn()
    {
        using var range = new ShootingRange();
        MasterPower power = Arm(2, MasterPowerType.ACTIVE_FOR_TURNS);
        power.ActivatePower(null, null);
        power.OnShotSetup();
        // False marks a ball that the player's cannon did not fire as a turn; the count stays at
        // 2, where the same call with true would take one.
        power.OnBallShot(false);
        Assert.Equal(2, power.turnsLeftWithMasterPower);
    }

    [Fact]
    public void An_armed_power_shows_its_turns_and_the_long_guide()
    {
        using var range = new ShootingRange();
        // Aiming comes before the first measurement, so both guide lengths belong to the same
        // angle and differ by the power alone.
        range.Aim(-31.7f);
        range.Game.Run(0.1f);
        int length = range.Cannon.GetSimulationPath().Count;
        Powers.ActivateCurrentPower(null, null);
        Powers.OnShotSetup();
        // The cannon needs some frames to rebuild its path and counter after the set-up; without
        // them the old guide would be measured again.
        range.Game.Run(0.1f);
        Assert.True(range.Cannon.GetSimulationPath().Count > length);
        Assert.True(range.Cannon.masterPowerCounter!.Node.ActiveInTree);
        Assert.Equal(Powers.currentMasterPower!.turnsLeftWithMasterPower.ToString(), range.Cannon.masterPowerCounter.Text);
        Assert.Empty(range.Game.Problems);
    }

    [Fact]
    public void A_long_guide_from_a_green_peg_waits_for_the_next_shot()
    {
        using var range = new ShootingRange();
        range.Game.Run(0.1f);
        // Listening starts after the first frames, so the list holds just the sounds posted from
        // the shot onwards.
        var posted = new List<string>();
        ((SilentSound)range.Game.Host.Sound).Posted += posted.Add;
        range.Fire();
        range.Game.Run(0.1f);
        // A guide path does exist during the flight, so the missing loop sound can't be put down
        // to an empty path.
        Assert.NotEmpty(range.Cannon.GetSimulationPath());
        Powers.ActivateCurrentPower(null, null);
        range.Game.Run(0.1f);
        Assert.DoesNotContain("Play_Orvik_Super_Guide_Loop", posted);
    }

    [Theory]
    [InlineData(MasterPowersManager.MasterPowerID.ORVIK, 6f, true, true)]
    [InlineData(MasterPowersManager.MasterPowerID.EVIL_ORVIK, 9f, false, false)]
    [InlineData(MasterPowersManager.MasterPowerID.GOOD_GRIMBUL, 9f, true, false)]
    public void Each_long_guide_has_its_own_reach(MasterPowersManager.MasterPowerID id, float seconds, bool showsSlides, bool isExact)
    {
        using var range = new ShootingRange();
        // With no power active there is no long guide. Making the chosen power always active is
        // enough for superGuide to find it, with no activation call, and its reach can then be
        // read.
        Assert.Null(Powers.superGuide);
        Powers.GetMasterPower(id)!.powerType = MasterPowerType.ALWAYS_ACTIVE;
        GuideReach reach = Powers.superGuide!.reach;
        Assert.Equal((seconds, showsSlides, isExact), (reach.Seconds, reach.ShowsSlides, reach.IsExact));
    }

    [Fact]
    public void A_Master_who_leaves_the_cannon_takes_his_power_along_unless_the_level_lends_it()
    {
        using var range = new ShootingRange();
        Powers.ActivateCurrentPower(null, null);
        Powers.OnShotSetup();
        Assert.NotNull(Powers.superGuide);
        Powers.SwitchToNextMaster();
        Assert.Null(Powers.superGuide);
        // Setting the flag is enough to bring the guide back: no activation and no change of
        // Master lies between the two assertions.
        Powers.activateForEntireLevel = true;
        Assert.NotNull(Powers.superGuide);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_burning_ball_hits_the_pegs_it_passes(bool burnsForWholeLevel)
    {
        using var level = new TestLevel("""
            { "name": "Test", "balls": 5, "orange": 1, "stars": [1, 2, 3], "layout": [ { "id": "beside", "points": { "at": [[1.1, 2], [-1.1, -3], [4, 2]] } } ] }
            """);
        level.Game.Run(1f);
        Powers.SetCurrentMaster(MasterPowersManager.MasterPowerID.GOOD_GRIMBUL, false);
        // The power comes either from the level, by default ID and flag, or from a single
        // activation. Both must be in place before OnShotSetup prepares the ball.
        if (burnsForWholeLevel) (Powers.defaultMasterPowerID, Powers.activateForEntireLevel) = (MasterPowersManager.MasterPowerID.GOOD_GRIMBUL, true);
        else Powers.ActivateCurrentPower(null, null);
        Powers.OnShotSetup();
        level.Game.Run(0.1f);
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        level.Game.Run(1.2f);
        // The pegs 1.1 to either side of the middle count as hit, while the one at x = 4 is too
        // far away. A count of 3 would mean that the flames reach too wide.
        Assert.Equal(2, Managers.pegManager.pegsTouchedThisShot);
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// Changes the settings of the current power and returns that same object. It doesn't activate
    /// it, so tests can check the idle state first.
    /// </summary>
    private static MasterPower Arm(int turns, MasterPowerType type)
    {
        MasterPower power = Powers.currentMasterPower!;
        power.numberOfTurnsActive = turns;
        power.powerType = type;
        return power;
    }

    /// <summary>The steps of a shot as the board takes them, up to the set-up of the next.</summary>
    private static void Shoot(Action whileInFlight)
    {
        Powers.OnBallShot(true);
        // Runs between firing and the end of the shot, so an activation in here acts like a green
        // peg hit in flight. Assertions placed after Shoot see the state already set up for the
        // next shot.
        whileInFlight();
        Powers.OnShotEnd();
        Powers.OnShotSetup();
    }
}
