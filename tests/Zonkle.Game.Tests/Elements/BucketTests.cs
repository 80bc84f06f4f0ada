/*
 * Checks the bucket's swing, the region in which it catches a ball, and the handover between
 * manual and automatic movement. Each test runs on a fresh shooting range and reaches the bucket
 * through the static object registry. Expected places are worked out from the board scale and the
 * bucket's own amplitude, and the expected width from the drawing on disk.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Elements;
using Zonkle.Game.Tests.Board;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Elements;

public sealed class BucketTests : IDisposable
{
    private readonly ShootingRange _range = new();

    private static Bucket Bucket => Managers.objectRegistry.bucket!;

    private static float Reach => Managers.boardManager.boardScale * Bucket.movementAmplitude;

    /// <summary>From the middle of one rim's line to the other, as the artist's file has it: games without a window may know no picture, or a wrong one.</summary>
    private static float DrawnWidth
    {
        get
        {
            string drawing = File.ReadAllText(Path.Combine(ContentFolder.Find(), "art", "bucket.svg"));
            // The path starts at the left rim, at minus half the width. That number is doubled,
            // turned from pixels into units and scaled like the bucket.
            string half = Regex.Match(drawing, """id="bucket-back"><path d="M-([0-9.]+) """).Groups[1].Value;
            return 2f * float.Parse(half, CultureInfo.InvariantCulture) / Sprite.PixelsPerUnit * Bucket.Node.WorldScale.X;
        }
    }

    public void Dispose() => _range.Dispose();

    [Fact]
    public void It_swings_by_a_sine_while_the_player_aims_and_stands_while_paused()
    {
        Bucket.movementFrequency = 0.5f;
        float farthest = 0f;
        // 130 frames are about 2.2 seconds, in which the bucket has to reach its farthest point on
        // the right.
        for (int i = 0; i < 130; i++)
        {
            _range.Game.Run(1f / 60f);
            farthest = MathF.Max(farthest, Bucket.Node.Position.X);
        }
        Assert.Equal(Reach, farthest, 0.02f);
        Bucket.SetBucketPaused(true);
        // The place is read a little after pausing, and from then on it must not change at all.
        _range.Game.Run(0.1f);
        float place = Bucket.Node.Position.X;
        _range.Game.Run(0.5f);
        Assert.Equal(place, Bucket.Node.Position.X);
    }

    [Fact]
    public void It_catches_between_its_lips_until_it_leaves()
    {
        _range.Fire();
        Vector3 middle = Bucket.Node.Position;
        // The mouth reaches 38% of the drawn width to each side of the middle. The ball is tried
        // 0.001 inside that edge and 0.001 outside it.
        float width = Bucket.bucket_sprite_back.Require<SpriteRenderer>().DrawnBounds.Size.X, half = width * 0.38f;
        Assert.InRange(width, DrawnWidth, DrawnWidth * 1.1f);
        var ball = new PhysShapeCircle(null, true);
        ball.SetPos(middle.X + half - 0.001f, middle.Y - 1f);
        Assert.True(Bucket.ContainsPhysShape(ball));
        ball.SetPos(middle.X + half + 0.001f, middle.Y - 1f);
        Assert.False(Bucket.ContainsPhysShape(ball));
        // Level with the mouth but above the bucket, a ball is not caught yet.
        ball.SetPos(middle.X, middle.Y + 1f);
        Assert.False(Bucket.ContainsPhysShape(ball));

        // The finale counts the balls that are left: none may come back from a bucket that is on its way out.
        ball.SetPos(middle.X, middle.Y - 1f);
        Bucket.Deactivate();
        Assert.False(Bucket.ContainsPhysShape(ball));
    }

    [Fact]
    public void Left_as_a_mine_cart_it_swings_on_from_where_it_stands()
    {
        // Under manual control the bucket stays where it was last put, here first at the middle
        // and then at half its reach.
        Bucket.SetManuallyControlled(true);
        _range.Game.Run(0.5f);
        Assert.Equal(0f, Bucket.Node.Position.X, 0.01f);
        Bucket.SetPositionX(Reach * 0.5f);
        _range.Game.Run(0.5f);
        Assert.Equal(Reach * 0.5f, Bucket.Node.Position.X, 0.001f);
        Bucket.SetManuallyControlled(false);
        _range.Game.Run(0.05f);
        // After 0.05 seconds it may have gone only a little farther out. A swing that followed its
        // old clock would jump elsewhere.
        Assert.InRange(Bucket.Node.Position.X, Reach * 0.5f, Reach * 0.6f);
    }
}
