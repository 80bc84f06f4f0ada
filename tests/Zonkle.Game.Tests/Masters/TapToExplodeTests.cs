/*
 * Checks the power that lets a tap blow up what lies around the ball, by driving real managers in
 * a small level without drawing or input. Each test builds an ElementLevel from the same things,
 * calls Arm to make the power current, and then usually throws a ball and calls OnTapGesture
 * directly. The results are read from the pegs, the scene nodes and the static managers, so the
 * level has to exist before Arm is called.
 */
using System.Numerics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Elements;
using Zonkle.Progress;

namespace Zonkle.Game.Tests.Masters;

public sealed class TapToExplodeTests
{
    // Eight things around the middle of the board, within the reach of one explosion.
    private const string Things = """
        { "id": "ring", "position": [0, 0], "circle": { "radius": 0.8, "count": 7 } },
        { "id": "brick", "position": [0, -0.5], "line": { "length": 1, "count": 1, "of": "brick" } },
        { "id": "far", "position": [3, -3], "line": { "length": 2, "count": 3 } }
        """;

    [Fact]
    public void Flowers_bloom_on_coloured_pegs_first_and_go_with_their_pegs()
    {
        using var level = new ElementLevel(Things, orange: 3);
        TapToExplode power = Arm();
        Peg[] ring = [.. Enumerable.Range(0, 7).Select(i => level.Level.Peg($"ring/{i}"))];
        // Overwrites whatever types the level dealt, so that exactly two ring pegs, 2 and 6, are
        // coloured.
        foreach (Peg peg in ring) peg.type = Peg.Type.Default;
        ring[2].type = ring[6].type = Peg.Type.Red;
        level.Throw(Vector2.Zero, new(0f, 0.1f));
        level.Game.Run(1f / 60f);

        power.OnTapGesture(new TapGesture());
        Assert.True(level.Level.Peg("brick/0").IsTouched());
        Assert.Null(level.Level.Peg("brick/0").bloom);
        // Five flowers for seven touched ring pegs: both red ones must have one, which leaves
        // three for the five plain pegs. The brick is hit too but gets none.
        Assert.Equal(5, ring.Count(peg => peg.bloom is not null));
        Assert.True(ring[2].bloom is not null && ring[6].bloom is not null);
        // Half way through blooming one peg is removed, and its flower must go at once; the others
        // then finish without a problem being reported.
        level.Game.Run(power.bloomTime / 2f);
        Managers.pegManager.RemovePeg(ring[2]);
        Assert.Null(ring[2].bloom);
        level.Game.Run(power.bloomTime);
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void A_strike_of_lightning_suspends_the_sunburst()
    {
        using var level = new ElementLevel(Things, orange: 3);
        Arm();
        Node sunburst = Managers.objectRegistry.levelObjects.Find("Sunburst")!;
        Assert.True(sunburst.ActiveSelf);
        SharedManagers.boostManager.GrantBoosts(Boost.BoostType.RockIt, 1, isSeeded: false, isFree: true);
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.RockIt);
        Assert.False(sunburst.ActiveSelf);
        SharedManagers.boostManager.DeactivateBoost(Boost.BoostType.RockIt);
        Assert.True(sunburst.ActiveSelf);
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void A_tap_after_the_ball_is_gone_does_nothing()
    {
        using var level = new ElementLevel(Things, orange: 3);
        TapToExplode power = Arm();
        Ball ball = level.Throw(Vector2.Zero, new(0f, 0.1f));
        Managers.boardManager.IncrementPendingBallCount(1);
        Managers.boardManager.BallFinished(ball);
        level.Game.Run(1f / 60f);
        // The ball has been reported finished, so this tap must neither touch a peg nor alter the
        // speed of time.
        power.OnTapGesture(new TapGesture());
        Assert.False(level.Level.Peg("ring/0").IsTouched());
        Assert.Equal(1f, Managers.physLibManager.timeStepModifier);
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// Chooses the power, activates it and only then announces the shot setup.
    /// </summary>
    private static TapToExplode Arm()
    {
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.TAP_TO_EXPLODE, false);
        var power = (TapToExplode)Managers.masterPowersManager.currentMasterPower!;
        power.ActivatePower(null, null);
        Managers.masterPowersManager.OnShotSetup();
        return power;
    }
}
