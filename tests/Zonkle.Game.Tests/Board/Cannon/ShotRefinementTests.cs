/*
 * Tests the search that tries shots around the present aim and picks one by its quality, and the
 * way Shoot uses it to nudge the player's aim. RefineShot keeps a list of tried shots between
 * calls, so a test that wants independent results has to clear it. The aim starts at 25 degrees,
 * and a change from that value shows that a shot was corrected.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;

namespace Zonkle.Game.Tests.Board.Cannon;

public sealed class ShotRefinementTests : IDisposable
{
    private readonly TestLevel _level = new("""
        { "name": "level001", "balls": 10, "orange": 6, "stars": [100, 200, 300],
          "layout": [
            { "id": "upper", "position": [1.5, 0], "line": { "length": 5, "count": 6 } },
            { "id": "lower", "position": [-1, -3], "line": { "length": 8, "count": 12 } } ] }
        """);

    /// <summary>
    /// The field initializer runs before this body, so the level is loaded and the registry already
    /// holds the cannon.
    /// </summary>
    public ShotRefinementTests() => Cannon.rotationPoint.LocalAngle = 25f;

    private static Shooter Cannon => Managers.objectRegistry.primaryShooter;

    private static ShotRefinementManager Search => Managers.shotRefinementManager;

    public void Dispose() => _level.Dispose();

    [Fact]
    public void The_best_aim_scores_again_what_it_scored_and_the_boss_gets_a_weaker_one()
    {
        ShotDetails best = Search.RefineShot(150, 60f, 1f, false)!;
        // The search must leave the cannon where it was. A window of 60 degrees around 25 reaches
        // from -5 to 55.
        Assert.Equal(25f, Cannon.rotationPoint.LocalAngle);
        Assert.InRange(best.angle, -5f, 55f);
        // The list is not cleared in between, so this call can choose among the shots already
        // tried. A factor of 0.5 must give a shot worth at least half the best one, but never the
        // best itself.
        ShotDetails weaker = Search.RefineShot(0, 60f, 0.5f, false)!;
        Assert.InRange(weaker.quality, best.quality * 0.5f, best.quality * 0.99f);

        best.Apply(Cannon);
        // Exact equality is meant: the same aim must simulate to the same score each time.
        Assert.Equal(best.quality, Search.EvaluateShotAwesomeness());
    }

    [Fact]
    public void A_window_beyond_the_cannons_limit_is_cut_there()
    {
        // The turn stops at the limit of 110. A window of 20 degrees would reach from 100 to 120,
        // and its upper half must be cut off. Clearing the list makes each of the twenty rounds
        // stand on its own single try.
        Cannon.Rotate(200f, true);
        for (int i = 0; i < 20; i++)
        {
            Search.ClearShotList();
            Assert.InRange(Search.RefineShot(1, 20f, 1f, false)!.angle, 100f, 110f);
        }
    }

    [Fact]
    public void The_assisted_shot_leaves_close_to_the_aim()
    {
        // With the total equal to the share per frame, the whole search fits into one frame.
        Cannon.shotRefinementIterationsTotal = Cannon.shotRefinementIterationsPerFrame = 25;
        Assert.True(Cannon.Shoot(false, false));
        _level.Game.Run(0.3f);
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);
        // The aim may move by about 0.075 degrees at most, yet it must move, or the search had no
        // effect.
        Assert.InRange(Cannon.rotationPoint.LocalAngle, 25f - 0.0751f, 25f + 0.0751f);
        Assert.NotEqual(25f, Cannon.rotationPoint.LocalAngle);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(4, true)]
    public void Who_has_lost_the_board_again_and_again_gets_his_aim_corrected(int losses, bool isHelped)
    {
        for (int i = 0; i < losses; i++)
        {
            Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonBalls);
            _level.Load();
        }
        // Set after the last load, so that the comparison with 25 starts from a known angle. One
        // loss must leave it untouched, four must not.
        Cannon.rotationPoint.LocalAngle = 25f;
        Assert.True(Cannon.Shoot(false, false));
        _level.Game.Run(0.3f);
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);
        Assert.Equal(isHelped, Cannon.rotationPoint.LocalAngle != 25f);
    }
}
