/*
 * Plays boards through the managers and checks what the telemetry keeps and sends. One test reads
 * the counters in MetricsManager during a round, after its loss and after the next load; the other
 * records the events that FinishLevel sets off and compares their types in order. Both wait until
 * the board is ready before they act on it.
 */
using Zonkle.Engine.Input;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Screens.Telemetry;

namespace Zonkle.Game.Tests.Telemetry;

public sealed class BoardTelemetryTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_level_reports_how_it_was_played_and_the_next_one_starts_over()
    {
        _game.Load("level001");
        _game.RunUntilReady();
        BoardManager board = Managers.boardManager;
        int balls = board.ballCount;
        Assert.Equal(1, MetricsManager.Player.telemetry_llp);
        Assert.Equal(balls, MetricsManager.Round.telemetry_sbc);
        Assert.Equal(_game.Host.Random.Seed, MetricsManager.Round.telemetry_rs);

        WheelController wheel = Managers.objectRegistry.wheel!;
        wheel.SetTouched(true);
        // Touching the wheel again without letting go adds nothing, so telemetry_swtc is 1, while
        // two full presses of the button make telemetry_ffc 2.
        wheel.SetTouched(true);
        TouchItem fastForward = _game.Host.Scenes.FindComponent<FastForwardButton>()!.Node.Require<TouchItem>();
        for (int i = 0; i < 2; i++)
        {
            fastForward.Press();
            fastForward.Release();
        }
        Assert.Equal((1, 2), (MetricsManager.Round.telemetry_swtc, MetricsManager.Round.telemetry_ffc));

        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(false, false));
        _game.Run(1f);
        Managers.pegManager.allPegsAndBricks.First(peg => peg.type == Peg.Type.Green).OnCollision(null);
        board.GrantFreeBall(false, null, BoardManager.BonusBin, -1);
        board.FinishLevel(false, BoardManager.LoseReasonBalls);
        RoundTelemetry round = MetricsManager.Round;
        // The free ball doesn't show in telemetry_rbc: a level begun with 10 balls must report 9
        // after one shot, with the free ball counted only in telemetry_fbb.
        Assert.Equal((1, balls - 1, 1, 1, "lose"), (round.telemetry_sf, round.telemetry_rbc, round.telemetry_gph, round.telemetry_fbb, round.telemetry_eor));
        Assert.Contains('_', round.telemetry_xyc);

        _game.Load("level002");
        Assert.Equal((0, ""), (MetricsManager.Round.telemetry_sf, MetricsManager.Round.telemetry_eor));
    }

    /// <summary>
    /// The star stands for the same eight event types in a row. A won level002 thus sends 2 + 8 =
    /// 10 events, and a won level001 sends the eight twice with 2642 between them, 19 in all.
    /// </summary>
    [Theory]
    [InlineData("level002", true, "2643 2644 *")]
    [InlineData("level002", false, "2643 2644 * 2642")]
    [InlineData("level001", true, "2643 2644 * 2642 *")]
    public void The_end_of_a_level_reports_all_about_it(string level, bool isWon, string expected)
    {
        _game.Load(level);
        _game.RunUntilReady();
        if (isWon)
            foreach (Peg peg in Managers.pegManager.allPegsAndBricks.Where(peg => peg.type == Peg.Type.Red)) peg.OnCollision(null);
        // Made only after the red pegs are hit, so that the list begins with the end of the level
        // and not with events of loading or hitting.
        var recorder = new EventRecorder();
        Managers.boardManager.FinishLevel(isWon, isWon ? "" : BoardManager.LoseReasonBalls);
        _game.Run(0.1f);
        Assert.Equal(
            expected.Replace("*", "2595 2596 2597 2598 2599 2600 2602 2603"), string.Join(' ', recorder.Events.Select(data => data.GetText("eventType"))));
        // A won level001 has two events of this type; only the first is looked at.
        string? objectivesLeft = recorder.Events.First(data => data.GetText("eventType") == "2597").GetText("keyValue04");
        Assert.Equal(isWon, objectivesLeft == "0");
    }
}
