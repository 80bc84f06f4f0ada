/*
 * Checks which of the five boats a falling ball scores in, and what the boats are worth in the
 * finale. Each test fires a real ball, then moves it below the cutoff and runs a single frame, so
 * its flight plays no part.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Elements;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class BonusBucketsTests : IDisposable
{
    private readonly ShootingRange _range = new();

    private static BonusBuckets Boats => Managers.objectRegistry.bonusBuckets;

    public void Dispose() => _range.Dispose();

    /// <summary>
    /// Places far outside the row count for the outermost boat, so -99 and 99 both give 5000.
    /// </summary>
    [Theory]
    [InlineData(-99f, 5000)]
    [InlineData(-3.9f, 5000)]
    [InlineData(0f, 50000)]
    [InlineData(2f, 25000)]
    [InlineData(99f, 5000)]
    public void A_ball_scores_the_boat_that_it_falls_into(float x, int points)
    {
        Boats.BucketBonusPoints = [5000, 25000, 50000, 25000, 5000];
        Boats.Activate();
        Drop(_range.Fire(), x);
        _range.Game.Run(1f / 60f);
        Assert.Equal(points, Managers.scoreManager.feverPoints);
        Assert.Empty(Managers.boardManager.GetBallList());
    }

    [Fact]
    public void Nothing_scores_before_the_finale_and_every_boat_is_worth_most_on_a_cleared_board()
    {
        // Activate has not been called, so the same fall pays nothing.
        Drop(_range.Fire(), 0f);
        _range.Game.Run(1f / 60f);
        Assert.Equal(0, Managers.scoreManager.feverPoints);

        Boats.UltraExtremeBonus = 50000;
        Managers.feverManager.SetFeverMode(FeverManager.Mode.UltraExtreme, null);
        Assert.All(Enumerable.Range(0, 5), boat => Assert.Equal(50000, Boats.GetFeverPointsAt(boat)));
        Assert.All(Boats.bucketTextMeshes, text => Assert.Equal("50,000", text.Text));
    }

    /// <summary>
    /// The shape is moved first and then pushed to the ball's object, so that both agree before the
    /// next frame.
    /// </summary>
    private static void Drop(Ball ball, float x)
    {
        ball.GetPhysShape()!.SetPos(x, Boats.verticalCutoff.Position.Y - 0.5f);
        ball.PushPhysicsStateToObject();
    }
}
