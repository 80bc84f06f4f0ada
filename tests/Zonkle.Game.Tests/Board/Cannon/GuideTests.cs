/*
 * Compares the guide that the cannon computes in advance with the flight of a real ball, and
 * checks how the guide is drawn, shortened and paid for. Aiming changes the path only when a frame
 * runs, so tests run one before they read GetSimulationPath. That list is live and shrinks during
 * a shot, which is why tests copy it before firing. Positions are compared exactly, as guide and
 * ball have to go through the same physics steps.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Board.Cannon;

public sealed class GuideTests
{
    [Theory]
    [InlineData(0f)]
    [InlineData(-31.7f)]
    [InlineData(24.3f)]
    [InlineData(77f)]
    [InlineData(-108f)]
    public void A_ball_flies_to_the_last_bit_where_the_guide_says(float degrees)
    {
        using var range = new ShootingRange();
        // Lets the guide go on past its first contact, so that bounces are compared too.
        range.ShowFullGuide();
        range.Aim(degrees);
        range.Game.Run(1f / 60f);
        DromVector2[] guide = [.. range.Cannon.GetSimulationPath()];
        int bounces = range.Cannon.GetCollisionPoints().Count;

        Ball ball = range.Fire();
        int met = 0;
        int frames = 0;
        while (ball.Alive() is not null && frames++ < 600)
        {
            range.Game.Run(1f / 60f);
            Vector3 place = ball.Node.Position;
            // Searches from the last match onwards, so the ball may skip points or stay on one but
            // can never match an earlier part of the guide.
            int next = Array.IndexOf(guide, new DromVector2(place.X, place.Y), met);
            // A ball that ended in this very frame may have no matching point; any other miss is a
            // deviation.
            Assert.True(next >= 0 || ball.Alive() is null, $"after {met} of {guide.Length} points the ball left the guide at {place}");
            if (next >= 0) met = next;
        }
        // Without a bounce the test would only compare free fall.
        Assert.True(bounces > 0);
        Assert.True(met >= guide.Length - 3, $"the guide goes on after {met} of {guide.Length} points");
    }

    [Fact]
    public void The_default_guide_ends_at_the_first_contact_with_the_marker_on_it()
    {
        using var range = new ShootingRange();
        range.Aim(-31.7f);
        range.Game.Run(1f / 60f);
        List<DromVector2> path = range.Cannon.GetSimulationPath();
        DromVector2 contact = Assert.Single(range.Cannon.GetCollisionPoints());
        // The path closes with the contact point twice.
        Assert.Equal([contact, contact], path[^2..]);
        Assert.True(range.Cannon.guideHitObject!.ActiveInTree);
        Assert.Equal(contact.x, range.Cannon.guideHitObject.Position.X, 1e-5f);
        Assert.Equal(contact.y, range.Cannon.guideHitObject.Position.Y, 1e-5f);

        Ball ball = range.Fire();
        DromVector2? touched = null;
        // Keeps only the first contact; later collisions leave the value alone.
        ball.OnBallCollision += _ => touched ??= ball.GetPhysShape()!.GetPos();
        range.Game.Run(2f);
        Assert.Equal(contact, touched);
    }

    [Fact]
    public void A_guide_without_contact_shows_two_seconds_and_no_marker()
    {
        using var range = new ShootingRange(ShootingRange.Bar("-4, 20, 0"));
        // Slow enough that the ball meets nothing within the two seconds. At 50 physics steps a
        // second they make about 100 points.
        range.Cannon.ballVelocity = 2f;
        range.Game.Run(1f / 60f);
        Assert.InRange(range.Cannon.GetSimulationPath().Count, 100, 101);
        Assert.False(range.Cannon.guideHitObject!.ActiveInTree);
    }

    [Fact]
    public void A_fast_ball_has_as_many_dots_on_its_way_as_a_slow_one()
    {
        using var range = new ShootingRange();
        var guide = range.Cannon.Node.Require<GuideRenderer>();
        var display = (SilentDisplay)range.Game.Host.Display;
        // Each guide is drawn on top of those before it, all with the dots of the last one.
        long[] drawn = [.. new[] { 100, 100, 10 }.Select(steps =>
        {
            // The line is 10 units long in every case; only the number of steps on it differs, as
            // it would with a slower or faster ball.
            guide.DrawNormalGuide([.. Enumerable.Range(0, steps + 1).Select(step => new DromVector2(0f, -10f * step / steps))], 0f);
            long before = display.Triangles;
            range.Game.Host.Service<Painter>().RunFrame();
            return display.Triangles - before;
        })];
        // With n dots per guide the frames hold n, 2n and 3n, plus whatever else is drawn. Equal
        // differences therefore mean that the guide with 10 steps has as many dots as those with
        // 100.
        Assert.Equal(drawn[1] - drawn[0], drawn[2] - drawn[1]);
    }

    [Fact]
    public void During_the_shot_the_guide_shortens_from_the_cannon_and_a_pause_keeps_it()
    {
        using var range = new ShootingRange();
        range.ShowFullGuide();
        range.Game.Run(1f / 60f);
        DromVector2[] before = [.. range.Cannon.GetSimulationPath()];
        range.Fire();
        range.Game.Run(0.5f);
        List<DromVector2> left = range.Cannon.GetSimulationPath();
        // Half a second at 50 steps a second uses up 25 points; the tolerance of 1 allows for
        // where the frame falls between steps.
        Assert.Equal(before.Length - 25, left.Count, 1d);
        // What remains must be the tail of the old path, so points are taken off at the cannon and
        // none is computed anew.
        Assert.Equal(before[^left.Count..], left);

        Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        int count = left.Count;
        range.Game.Run(0.5f);
        Assert.Equal(count, left.Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_frame_of_aiming_allocates_nothing(bool hasLongGuide)
    {
        using var range = new ShootingRange();
        range.ShowFullGuide();
        Managers.masterPowersManager.activateForEntireLevel = hasLongGuide;
        range.Aim(5f);
        // In the first sweep lists grow to their size, and the save file is written.
        Sweep(1f);
        // What allocates only now and then may fall into one sweep, but not into all of them.
        long least = long.MaxValue;
        // One sweep without any allocation is enough, and it ends the loop. The direction
        // alternates, so the cannon swings back and forth over the same stretch.
        for (int i = 0; i < 5 && least > 0; i++)
        {
            // Counts this thread only, so work on other threads does not disturb the result.
            long before = GC.GetAllocatedBytesForCurrentThread();
            Sweep(i % 2 == 0 ? -1f : 1f);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);

        void Sweep(float degrees)
        {
            for (int i = 0; i < 60; i++)
            {
                // Each pass turns, updates and draws once, so the measurement covers the whole
                // frame and not just the aiming.
                range.Cannon.Rotate(degrees, true);
                range.Game.Host.RunFrame(1f / 60f);
                range.Game.Host.Draw();
            }
        }
    }
}
