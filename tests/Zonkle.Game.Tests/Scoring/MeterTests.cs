/*
 * Checks that the star, free ball and fever meters show what the score and the touched pegs call
 * for. Some tests set a value on a meter directly; others touch pegs, run the game for a moment so
 * that the bars can move, and then read texts, fills and active nodes. The shared level has low
 * prices for free balls, so that a few pegs are enough, and tests with other needs build their own
 * level.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Logging;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Scoring.Meters;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Scoring;

public sealed class MeterTests : IDisposable
{
    /// <summary>
    /// Two plain pegs bring more than 30 points but less than 200, which the tests below rely on.
    /// </summary>
    private readonly TestLevel _level = new("""
        { "balls": 5, "orange": 2, "stars": [1000, 2000, 3000], "settings": { "ScoreManager": { "freeBallThresholds": [30, 200] } },
          "layout": [ { "id": "row", "line": { "length": 8, "count": 12 } } ] }
        """);

    public void Dispose() => _level.Dispose();

    /// <summary>
    /// Between two marks the bar grows evenly: 500 is half of the first third, 1/6, and 2500 is two
    /// thirds and half of the last, 5/6. Beyond the third star it stays full.
    /// </summary>
    [Theory]
    [InlineData(500, 0, 1 / 6f)]
    [InlineData(2500, 2, 5 / 6f)]
    [InlineData(3000, 3, 1f)]
    [InlineData(9999, 3, 1f)]
    public void Every_star_takes_a_third_of_the_bar(int total, int stars, float fill)
    {
        StarMeter meter = Managers.objectRegistry.starMeter;
        meter.SetMeterForValue(total);
        Assert.Equal(stars, meter.activeThresholds);
        Assert.Equal(stars, meter.markers.Count(marker => marker.ActiveSelf));
        Assert.Equal(fill, meter.clippedFill!.Fill, 0.001f);

        // Going back to nothing must also switch off the markers that were lit before.
        meter.SetMeterForValue(0);
        Assert.DoesNotContain(meter.markers, marker => marker.ActiveSelf);
    }

    [Fact]
    public void The_free_ball_meter_names_the_price_that_comes_next_and_starts_over_with_the_next_ball()
    {
        FreeBallMeter meter = _level.Game.Host.Scenes.Root.GetBelow<FreeBallMeter>()!;
        Assert.Contains("30", meter.freeBallText.Text);
        Touch(2);
        _level.Game.Run(0.1f);
        Assert.True(meter.freeBallThresholdPassedText.Node.ActiveInTree);
        Assert.Contains("30", meter.freeBallThresholdPassedText.Text);
        Assert.Equal(1f, meter.meters[0].Fill);
        // The first bar is full, so the second appears for the way to the next price.
        Assert.True(meter.meters[1].Node.ActiveSelf);
        // The ball is announced over the board and at the cannon.
        Assert.Equal(2, _level.Game.Host.Scenes.FindComponents<TextRenderer>().Count(static text => text.Text == "Free ball!"));

        // Long enough for the announcement to give way to the next price.
        _level.Game.Run(3f);
        Assert.True(meter.freeBallText.Node.ActiveInTree);
        Assert.Contains("200", meter.freeBallText.Text);
        _level.NextShot();
        _level.Game.Run(0.1f);
        Assert.Contains("30", meter.freeBallText.Text);
        Assert.False(meter.meters[1].Node.ActiveSelf);

        // Both prices in one frame, before the bar has moved.
        Touch(6);
        // No frame has run since the touch, so the text must change at once and name the later of
        // the two prices passed.
        Assert.Contains("200", meter.freeBallThresholdPassedText.Text);
    }

    [Fact]
    public void A_level_may_have_more_free_balls_than_the_meter_has_colours()
    {
        FreeBallMeter meter = _level.Game.Host.Scenes.Root.GetBelow<FreeBallMeter>()!;
        // Two pegs pass the five low prices but stay far below 5000, so the last bar has to serve
        // for the sixth price and is hardly filled.
        Managers.scoreManager.freeBallThresholds = [10, 11, 12, 13, 14, 5000];
        Touch(2);
        _level.Game.Run(3f);
        Assert.Contains("5,000", meter.freeBallText.Text);
        Assert.InRange(meter.meters[^1].Fill, 0.001f, 0.5f);
    }

    [Theory]
    [InlineData("[]", true)]
    [InlineData("[30]", false)]
    public void Where_no_score_earns_a_ball_the_meter_stays_covered(string prices, bool isCovered)
    {
        // With two dollar signs single braces are plain JSON, and only the doubled ones insert the
        // prices.
        using var level = new TestLevel($$"""{ "orange": 2, "settings": { "ScoreManager": { "freeBallThresholds": {{prices}} } }, "layout": [ { "id": "row", "line": { "length": 8, "count": 8 } } ] }""");
        level.Game.Run(1f);
        Assert.Equal(isCovered, level.Game.Host.Scenes.Root.GetBelow<FreeBallMeter>()!.freeBallMeterCover!.ActiveSelf);
    }

    [Fact]
    public void The_fever_meter_reaches_a_mark_when_its_multiplier_comes()
    {
        // All eight pegs are orange, so each touch moves the fever meter.
        using var few = new TestLevel(""" { "orange": 8, "green": 0, "purple": 0, "layout": [ { "id": "row", "line": { "length": 8, "count": 8 } } ] } """);
        FeverMeter meter = few.Game.Host.Scenes.Root.GetBelow<FeverMeter>()!;
        // The spread runs the query at once and in order, so the pegs are touched one after the
        // other. Taking seven of the eight keeps the finale from starting.
        int[] reached = [.. few.Pegs.Where(peg => peg.type == Peg.Type.Red).Take(7).Select(peg =>
        {
            peg.ForceTouchedState(true);
            few.Game.Run(1.2f);
            // The index is -1 while no mark is lit, and then there is nothing to compare.
            int lit = Array.FindIndex(meter.multipliersFull, mark => mark.ActiveSelf);
            Assert.True(lit < 0 || meter.multipliersFull[lit].LocalPosition.X <= meter.meterBar.LocalPosition.X + 0.001f);
            return Managers.scoreManager.GetMultiplier();
        })];
        // The third peg brings the multiplier 2, the fourth 3, the sixth 5 and the seventh 10.
        Assert.Equal([1, 1, 2, 3, 3, 5, 10], reached);
        Assert.Equal(meter.multipliersFull[3].LocalPosition.X, meter.meterBar.LocalPosition.X, 0.001f);
    }

    [Fact]
    public void The_fever_meter_rests_once_the_finale_has_sent_it_away()
    {
        FeverMeter meter = Managers.objectRegistry.feverMeter;
        meter.Node.SetActive(false);
        foreach (Peg peg in _level.Pegs.Where(static peg => peg.type == Peg.Type.Red).ToArray()) peg.ForceTouchedState(true);
        _level.Game.Run(1f);
        // Warnings are matched by the meter they were logged for, so others don't disturb the
        // test.
        Assert.DoesNotContain(_level.Game.Written, entry => entry.Kind == LogKind.Warning && ReferenceEquals(entry.Context, meter));
    }

    private void Touch(int count)
    {
        // Orange pegs are left out, so touching these doesn't bring the finale closer. The copy
        // fixes the choice before the first touch.
        foreach (Peg peg in _level.Pegs.Where(peg => peg.type == Peg.Type.Default).Take(count).ToArray()) peg.ForceTouchedState(true);
    }
}
