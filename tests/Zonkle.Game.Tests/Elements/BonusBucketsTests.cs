using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Elements;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class BonusBucketsTests : IDisposable
{
    private readonly ShootingRange _range = new();

    private static BonusBuckets Boats => Managers.objectRegistry.bonusBuckets;

    public void Dispose() => _range.Dispose();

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
        Drop(_range.Fire(), 0f);
        _range.Game.Run(1f / 60f);
        Assert.Equal(0, Managers.scoreManager.feverPoints);

        Boats.UltraExtremeBonus = 50000;
        Managers.feverManager.SetFeverMode(FeverManager.Mode.UltraExtreme, null);
        Assert.All(Enumerable.Range(0, 5), boat => Assert.Equal(50000, Boats.GetFeverPointsAt(boat)));
        Assert.All(Boats.bucketTextMeshes, text => Assert.Equal("50,000", text.Text));
    }

    [Fact]
    public void Points_of_balls_that_land_together_cover_no_others()
    {
        Boats.BucketBonusPoints = [20000, 20000, 20000, 20000, 20000];
        Boats.Activate();
        _range.Game.Run(1.2f);
        Ball[] balls = [.. Enumerable.Range(0, 5).Select(_ =>
        {
            _range.Cannon.SpawnNextBall(null, null, true);
            return _range.Fire();
        })];
        foreach ((Ball ball, float x) in balls.Zip([0f, 2f, 0f, -2f, 4f]))
        {
            Drop(ball, x);
            _range.Game.Run(1f / 60f);
        }
        _range.Game.Run(0.4f);
        Assert.Equal(5, CatchTexts().Length);
        Assert.All(CatchTexts(), text => Assert.Single(CatchTexts(), text.Overlaps));
    }

    [Fact]
    public void Points_do_not_rise_through_those_that_stand_above_the_boat()
    {
        Boats.BucketBonusPoints = [20000, 20000, 20000, 20000, 20000];
        Boats.Activate();
        _range.Game.Run(1.2f);
        Drop(_range.Fire(), 0f);
        _range.Game.Run(0.4f);
        _range.Cannon.SpawnNextBall(null, null, true);
        Drop(_range.Fire(), 0f);
        for (int frame = 0; frame < 20; frame++)
        {
            _range.Game.Run(1f / 60f);
            Assert.All(CatchTexts(), text => Assert.Single(CatchTexts(), text.Overlaps));
        }
        Assert.Equal(2, CatchTexts().Length);
    }

    private Bounds[] CatchTexts() => [.. _range.Game.Host.Scenes.Root.GetAllBelow<GameTextController>()
        .Select(static text => text.Node.Require<TextRenderer>()).Where(static text => text.Text == "+20,000")
        .Select(static text => text.DrawnBounds.Transformed(text.Node.ToWorld))];

    private static void Drop(Ball ball, float x)
    {
        ball.GetPhysShape()!.SetPos(x, Boats.verticalCutoff.Position.Y - 0.5f);
        ball.PushPhysicsStateToObject();
    }
}
