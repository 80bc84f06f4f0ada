/*
 * Checks how a barrel bursts on its second hit, what the blast reaches, and that pegs lit by a
 * late blast are cleared before the next shot. Both tests share one small level, which xUnit
 * builds anew for each of them and disposes afterwards. They call the barrel's own hit methods
 * instead of steering a ball into it, so the moment of each hit is known.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Elements;
using Zonkle.Game.Tests.Board;
using Zonkle.Live;
using Zonkle.Progress;

namespace Zonkle.Game.Tests.Elements;

public sealed class ExplodingBarrelTests : IDisposable
{
    /// <summary>
    /// The distances from the barrel at the origin matter. "near" is about 1.5 away and gets hit,
    /// "far" is about 5.7 away and does not. The egg at 1.2 is closer than "near", so its survival
    /// is not a matter of range.
    /// </summary>
    private readonly TestLevel _level = new("""
        { "balls": 5, "orange": 1, "stars": [10, 20, 30], "pegs": { "far/0": { "orange": "always" }, "near/0": { "armor": "Goop" } },
          "layout": [
            { "template": "elements/barrel", "name": "barrel", "position": [0, 0] }, { "id": "seat", "position": [0, -0.73], "line": { "length": 0.9, "count": 2 } },
            { "template": "elements/egg", "name": "egg", "position": [1.2, 0], "components": { "EggHatcher": { "isDynamicPhysicsObject": false } } },
            { "template": "elements/beacon", "name": "beacon", "position": [0, 1.6] },
            { "id": "near", "points": { "at": [[-1.4, 0.6]] } }, { "id": "far", "points": { "at": [[-4, -4], [4, -4]] } } ] }
        """);

    public void Dispose() => _level.Dispose();

    [Fact]
    public void The_second_hit_bursts_it_and_hits_pegs_and_fires_around_it_but_no_eggs()
    {
        var barrel = Managers.objectRegistry.levelObjects.Find("barrel")!.Require<ExplodingBarrel>();
        // The ball goes off to the side, and its shape is then handed to OnCollision by hand.
        Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle = 80f;
        Ball ball = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        _level.Game.Run(0.3f);
        barrel.OnCollision(ball.GetPhysShape());
        Assert.True(barrel.stateProgression[1].ActiveSelf);
        // One hit only brings up the second stage, and waiting does not burst it.
        _level.Game.Run(0.3f);
        Assert.False(barrel.Exploded);
        barrel.OnCollision(ball.GetPhysShape());
        Assert.True(barrel.Exploded);
        Assert.Equal(1, SharedManagers.challengeManager.pinatasExplodedThisTurn);
        // There is nothing left to put out.
        Assert.False(Managers.objectRegistry.levelObjects.Find("beacon")!.Require<FirePit>().TakeHits(1));
        // The explosion counts at once, but the barrel's removal and the touched pegs are looked
        // at only after some time has run.
        _level.Game.Run(0.3f);
        Assert.Null(barrel.Alive());
        Assert.True(_level.Peg("near/0").IsTouched() && _level.Peg("seat/1").IsTouched());
        Assert.False(_level.Peg("far/0").IsTouched());
        Assert.True(Managers.objectRegistry.levelObjects.Find("egg")!.Require<EggHatcher>().state_whole.ActiveSelf);
    }

    /// <summary>It may roll on after lightning, or fall when the pegs below it are cleared.</summary>
    [Fact]
    public void Pegs_that_it_lights_after_the_others_are_gone_don_t_stay_for_the_next_shot()
    {
        // The order matters: the ball is finished by hand first, and the barrel takes its two hits
        // 0.4 s later, when the shot is already being wound up.
        BoardManager board = Managers.boardManager;
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        board.PreventCoinFlip();
        board.BallFinished(board.GetBallList()[0]);
        _level.Game.Run(0.4f);
        Managers.objectRegistry.levelObjects.Find("barrel")!.Require<ExplodingBarrel>().TakeHits(2);
        _level.Game.RunUntilReady();
        // The level has five pegs. The blast takes "near" and the two of "seat", which leaves the
        // two of "far".
        Assert.Equal(2, _level.Pegs.Count);
    }
}
