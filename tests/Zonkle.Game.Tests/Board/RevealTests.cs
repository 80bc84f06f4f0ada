/*
 * Follows a level from its covered start to its end and checks what is visible, what taps may do
 * and which outside values change the board. Most tests load a real level into one shared TestGame
 * and run it until the board is ready. The last two build a TestLevel and feed it values from
 * outside, one through files in the data folder and one through the test manager. The order of
 * BoardManager.State matters, since the tests compare states as smaller and greater.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Presentation;
using Zonkle.Progress;

namespace Zonkle.Game.Tests.Board;

public sealed class RevealTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_cover_uncovers_the_pegs_from_the_top_down_and_play_begins_when_it_is_off()
    {
        _game.Load("level004");
        // Small steps catch the reveal close to its start; the limit of 300 stops the loop after 5
        // seconds.
        for (int i = 0; i < 300 && Managers.boardManager.state != BoardManager.State.RevealBoard; i++) _game.Run(1f / 60f);
        _game.Run(0.25f);
        // Solid bricks among them.
        Peg[] pegs = [.. _game.Host.Scenes.FindComponents<Peg>()];
        // Min and Max throw on an empty sequence of floats, so this also requires that some pegs
        // are shown and others still hidden at this moment.
        float lowestShown = pegs.Where(peg => peg.IsVisible).Min(peg => peg.Node.Position.Y);
        float highestHidden = pegs.Where(peg => !peg.IsVisible).Max(peg => peg.Node.Position.Y);
        Assert.True(lowestShown > highestHidden);
        Assert.Equal(BoardManager.State.RevealBoard, Managers.boardManager.state);

        _game.Run(1.8f);
        Assert.All(pegs, peg => Assert.True(peg.IsVisible));
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
    }

    [Theory]
    [InlineData(9f / 16f)]
    [InlineData(0.45f)]
    public void The_cover_stops_out_of_sight_in_tall_windows_too(float aspect)
    {
        // The window gets its shape before the level loads, so that the camera and the cover start
        // out with it.
        var window = (SilentDisplay)_game.Host.Display;
        window.Width = (int)(window.Height * aspect);
        _game.Load("level004");
        _game.RunUntilReady();
        Node cloth = Assert.Single(_game.Host.Scenes.FindComponents<BackgroundScreenOverlay>()).sprite;
        // Half the height is added to the centre, so this is the cloth's upper edge. When that
        // lies at or below the lower end of the camera's view, no strip of cloth remains in sight.
        float edge = cloth.Position.Y + cloth.Require<BoxCollider>().Size.Y * 0.5f;
        Assert.True(edge <= -CameraFXManager.CurrentCameraOrthographicSize);
    }

    [Fact]
    public void Elements_wait_under_the_cover_too_and_come_out()
    {
        _game.Load("puffers");
        _game.Run(0.1f);
        // The pictures are collected once and checked twice, so the same ones must be hidden first
        // and shown later.
        SpriteRenderer[] puffers = [.. _game.Host.Scenes.FindComponents<TimeBomb>().Select(static puffer => puffer.Node.RequireBelow<SpriteRenderer>())];
        // Without this, the checks below would pass on a level with no puffers.
        Assert.NotEmpty(puffers);
        Assert.All(puffers, static picture => Assert.False(picture.Visible));
        _game.RunUntilReady();
        Assert.All(puffers, static picture => Assert.True(picture.Visible));
    }

    [Theory]
    [InlineData("level026", "Lock")]
    [InlineData("level026", "Beacon")]
    [InlineData("level027", "Closed")]
    public void What_elements_show_when_they_start_waits_under_the_cover_too(string level, string picture)
    {
        _game.Load(level);
        _game.Run(0.1f);
        Assert.Empty(Shown());
        _game.RunUntilReady();
        Assert.Contains(Shown(), shown => shown.Node.Name == picture);

        // The query runs anew at each call. Objective banners are left out, since they may be
        // visible while the cover is still on.
        static IEnumerable<Renderer> Shown() => Managers.objectRegistry.levelObjects.GetAllBelow<SpriteRenderer>()
            .Where(static thing => thing.Visible && thing.Node.GetAbove<IObjectiveBanner>() is null);
    }

    /// <summary>Also at a ball that still flies.</summary>
    [Fact]
    public void Taps_fire_nothing_before_the_board_is_open_and_the_next_ball_from_then_on()
    {
        _game.Load("juggler");
        // Tapping goes on up to the moment the board opens; the state after the loop shows that
        // none of those taps fired a ball.
        for (int i = 0; i < 100 && !Managers.boardManager.canShoot; i++) Tap();
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);

        // The states are set by hand here: a tap during the shot comes first, then one when the
        // board is ready again, and the latter has to fire.
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Tap();
        Managers.boardManager.SetState(BoardManager.State.ReadyToShoot);
        Tap();
        _game.Run(0.1f);
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);

        void Tap()
        {
            _game.Run(0.05f);
            _game.Touch(Vector3.Zero, true);
            _game.Touch(Vector3.Zero, false);
        }
    }

    /// <summary>Whatever comes in between, and in whichever frame.</summary>
    [Fact]
    public void Taps_pauses_and_a_window_left_alone_never_keep_the_board_closed()
    {
        // Ten starting values shift the pattern of touches, back presses and focus changes against
        // the loading of the level, so that they fall into different frames each time.
        for (int first = 0; first < 10; first++)
        {
            _game.Load("level004");
            BoardManager board = Managers.boardManager;
            for (int frame = first; frame < 900 && board.state < BoardManager.State.ReadyToShoot; frame++)
            {
                // Below the pause menu.
                _game.Touch(new Vector3(0f, -7f, 0f), frame % 10 < 5);
                // Every 30th frame goes back, which can both open and leave the pause.
                if (frame % 30 == 0) _game.PressBack();
                // Focus is lost at 0 and returns at 20 of each 50 frames.
                if (frame % 50 is 0 or 20) _game.Host.NotifyFocus(frame % 50 == 20);
            }
            // ShotInProgress is accepted as well, because one of the touches may fire as soon as
            // the board opens.
            Assert.InRange(board.state, BoardManager.State.ReadyToShoot, BoardManager.State.ShotInProgress);
        }
    }

    /// <summary>The very first level has no Master: its turret stays closed.</summary>
    [Theory]
    [InlineData("level000", false)]
    [InlineData("level001", true)]
    public void The_turret_opens_for_a_Master_and_is_closed_at_the_end(string level, bool opens)
    {
        _game.Load(level);
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        // The closed position is noted before the turret can open, for the comparison at the end.
        Vector3 closed = cannon.masterCover!.Node.LocalPosition;
        _game.RunUntilReady();
        Assert.Equal(opens, !cannon.masterCover.Node.ActiveSelf);
        Assert.Equal(opens, cannon.masterSeat!.LocalScale.Y == 1f);

        // The lost level must close the turret again, and leave a turret that never opened as it
        // was.
        Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonBalls);
        _game.Run(1f);
        Assert.True(cannon.masterCover.Node.ActiveSelf);
        Assert.Equal(closed.Y, cannon.masterCover.Node.LocalPosition.Y, 0.001f);
        Assert.InRange(cannon.masterSeat.LocalScale.Y, 0f, 0.01f);
    }

    [Fact]
    public void Tunables_change_a_board_only_to_what_can_be_played()
    {
        // The callback writes the version and the values into the game's data folder, both marked
        // 999. The keys name level001, the level that TestLevel plays.
        using var level = new TestLevel("""{ "balls": 3, "orange": 1, "layout": [ { "id": "row", "line": { "length": 5, "count": 4 } } ] }""", static game =>
        {
            File.WriteAllText(Path.Combine(game.DataFolder, "latestTunableDataVersion.txt"), "999");
            File.WriteAllText(Path.Combine(game.DataFolder, "latestTunableData.json"), """
                { "version": "999", "gameDataEnabled": true, "gameData": { "abtests": { "populationThrottle": 0 } },
                  "level001-ballCount": 2000000000, "level001-orangePegs": -3, "level001-greenPegs": 2, "level001-purplePegs": 0 }
                """);
        });
        // Two billion balls and -3 oranges are refused, so the level's own 3 and 1 stay. Two
        // greens fit beside the orange on four pegs and are taken over.
        Assert.Equal(3, Managers.boardManager.ballCount);
        Assert.Equal((1, 2), (level.Count(Peg.Type.Red), level.Count(Peg.Type.Green)));
    }

    /// <summary>What came at the first play is known when the second begins, and comes again.</summary>
    [Theory]
    [InlineData("true")]
    [InlineData("false")]
    public void Values_of_a_test_change_a_board_in_the_same_way_at_every_play(string hasTub)
    {
        using var level = new TestLevel("""
            { "balls": 5, "orange": 1, "layout": [ { "id": "row", "line": { "length": 5, "count": 4 } } ], "settings": { "BossBattleManager": { "isBossBattleActive": true } } }
            """, static game => game.UseTunables(static data => data["abtests"]!["populationThrottle"] = 1));
        (int, float, int, int) first = Play();
        // The level is loaded again in the same game, so values received during the first play are
        // still known.
        level.Game.Load("level001");
        Assert.Equal(first, Play());

        (int Balls, float TubAt, int Aims, int FreeBallAt) Play()
        {
            SharedManagers.abTestManager.OnGetUserResourcesDiffResult(new()
            {
                ["level001_tunables"] = new()
                {
                    ["shot_count_additive"] = "2", ["bucket_enabled"] = hasTub, ["shot_refinement_iterations_additive"] = "10", ["free_ball_threshold_1_multiplier"] = "2",
                },
            });
            level.Game.RunUntilReady();
            return (Managers.boardManager.ballCount, Managers.objectRegistry.bucket!.Node.Position.Y,
                Managers.bossBattleManager.shotRefinementIterations, Managers.bossScoreManager!.freeBallThresholds[0]);
        }
    }
}
