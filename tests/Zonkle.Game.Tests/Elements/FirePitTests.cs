/*
 * Plays balls, explosions, switches and an undone shot against a fire pit and checks how many
 * balls it still takes, which picture it shows and whether it leaves a scorch mark. Most tests go
 * through Shoot, which aims straight at the pit, lets the test change the ball in flight and waits
 * until the board is ready again. Others call TakeHits or Toggle on the pit directly. The pit is
 * looked up again at each use, so a test also gets the right one after a snapshot is restored.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;
using Zonkle.Game.Tests.Board;
using Zonkle.Screens.Telemetry;

namespace Zonkle.Game.Tests.Elements;

public sealed class FirePitTests : IDisposable
{
    /// <summary>
    /// "pit" stands in the line of a ball fired at angle 0 and keeps its own limit of three.
    /// "lasting" stands aside and takes five.
    /// </summary>
    private readonly ShootingRange _range = new("""
        { "template": "elements/beacon", "name": "pit", "position": [0, 1] },
        { "template": "elements/beacon", "name": "lasting", "position": [-4, 1], "components": { "FirePit": { "ballKillLimit": 5 } } }
        """);

    public void Dispose() => _range.Dispose();

    private static FirePit Pit => Managers.objectRegistry.levelObjects.Find("pit")!.Require<FirePit>();

    private static string Picture => Pit.Node.Require<SpriteRenderer>().Sprite;

    [Fact]
    public void Three_balls_put_it_out_and_none_of_them_was_a_miss()
    {
        bool? isCoinFlip = null;
        // Stays null until a shot has finished, so comparing it with false also proves that the
        // event came.
        Managers.boardManager.OnShotFinished += (_, _, flip) => isCoinFlip = flip;
        Assert.Equal("beacon-3", Picture);
        for (int left = 2; left >= 0; left--)
        {
            Shoot();
            Assert.Equal((left, false), (Pit.ballsLeftToKill, isCoinFlip));
            if (left > 0) Assert.Equal($"beacon-{left}", Picture);
        }
        Assert.Equal(3, MetricsManager.Round.telemetry_bls);
        // Once out, the pit has neither picture nor shape, and one mark stays in its place.
        Assert.False(Pit.Node.Require<SpriteRenderer>().Visible);
        Assert.Null(Pit.GetPhysShape());
        Assert.Equal(1, Marks());

        // Out for good, whatever a switch does.
        Pit.Toggle(Managers.physLibManager.world);
        Pit.Toggle(Managers.physLibManager.world);
        Assert.Equal(1, Marks());
        // A further ball is not counted, so the total stays at three.
        Shoot();
        Assert.Equal(3, MetricsManager.Round.telemetry_bls);
    }

    [Fact]
    public void One_that_takes_more_balls_burns_down_with_the_last_three()
    {
        FirePit lasting = Managers.objectRegistry.levelObjects.Find("lasting")!.Require<FirePit>();
        string windows = "";
        // The last character of the picture's name is read before each hit. With 5, 4, 3, 2 and 1
        // balls left it is 3, 3, 3, 2 and 1, so the picture changes only below three.
        for (; lasting.ballsLeftToKill > 0; lasting.TakeHits(1)) windows += lasting.Node.Require<SpriteRenderer>().Sprite[^1];
        Assert.Equal("33321", windows);
    }

    [Fact]
    public void A_ball_on_fire_bounces_and_a_special_one_puts_it_out_at_once()
    {
        // The ball is altered after firing but before any frame runs, so it carries the change
        // when it reaches the pit.
        Shoot(ball => ball.EnableRingOfFire(true, null));
        Assert.Equal(3, Pit.ballsLeftToKill);
        Shoot(ball => ball.killsMultiHitPhysicsObjects = true);
        Assert.Equal(0, Pit.ballsLeftToKill);
    }

    [Fact]
    public void Without_a_limit_only_an_explosion_puts_it_out()
    {
        Pit.ApplyABTestVariables(new Dictionary<string, string> { ["fireball_kill"] = "false" });
        Shoot();
        Assert.Equal(3, Pit.ballsLeftToKill);
        // Even AllHits is refused when it comes by fire. The same count without fire puts the pit
        // out.
        Assert.False(Pit.TakeHits(ZonklePhysicsComponent.AllHits, byFire: true));
        Assert.True(Pit.TakeHits(ZonklePhysicsComponent.AllHits));
        Assert.Equal(0, Pit.ballsLeftToKill);
    }

    [Fact]
    public void Switched_off_it_lets_balls_through()
    {
        Pit.Toggle(Managers.physLibManager.world);
        Shoot();
        Assert.Equal(3, Pit.ballsLeftToKill);
        Pit.Toggle(Managers.physLibManager.world);
        Shoot();
        Assert.Equal(2, Pit.ballsLeftToKill);
    }

    [Fact]
    public void An_undone_shot_lights_it_again()
    {
        // The snapshot's ID is taken before the pit goes out, so restoring it leads back to a
        // burning one.
        int before = Managers.serializationManager.GetLastSnapshotID();
        Pit.TakeHits(ZonklePhysicsComponent.AllHits);
        _range.Game.Run(0.1f);
        Managers.serializationManager.RestoreStateSnapshot(before);
        _range.Game.Run(0.2f);
        for (int i = 0; i < 600 && Managers.boardManager.state != BoardManager.State.ReadyToShoot; i++) _range.Game.Run(1f / 60f);
        Assert.Equal(0, Marks());
        Shoot();
        Assert.Equal(2, Pit.ballsLeftToKill);
    }

    /// <summary>
    /// Only marks active in the tree count, so a mark that is merely hidden is left out.
    /// </summary>
    private static int Marks() => Managers.objectRegistry.levelObjects.Children.Count(node => node.Name == "ScorchMark" && node.ActiveInTree);

    private void Shoot(Action<Ball>? prepare = null)
    {
        _range.Aim(0f);
        Ball ball = _range.Fire();
        prepare?.Invoke(ball);
        // At least ten frames run before the state is looked at, so a ReadyToShoot from before the
        // shot can't end the wait at once. The limit is 15 s.
        for (int i = 0; i < 900 && (i < 10 || Managers.boardManager.state != BoardManager.State.ReadyToShoot); i++) _range.Game.Run(1f / 60f);
    }
}
