/*
 * Takes boards with refilling switched on through their cycle: RefillPegs, ReadyToShoot,
 * ShotInProgress, ShotComplete and back. The tests check which pegs come back, in what colour and
 * with what armor, and that the board becomes ready again. Most start with Open, which returns
 * once the opening refill is over, then clear some pegs, end the shot and call WaitForShot before
 * looking. A request for ReadyToShoot after a shot leads to RefillPegs first, so looking without
 * that wait would find an unfinished board.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Elements;
using Zonkle.Game.Presentation;
using Zonkle.Physics;
using Zonkle.Progress;

namespace Zonkle.Game.Tests.Board.Pegs;

public sealed class CuratedRandomnessTests
{
    /// <summary>
    /// 6 columns by 4 rows: 24 pegs.
    /// </summary>
    private const string Field = """{ "id": "field", "grid": { "columns": 6, "rows": 4, "width": 8, "height": 5 } }""";

    [Theory]
    [InlineData(10, true)]
    [InlineData(3, false)]
    public void A_board_opens_with_a_shuffle(int balls, bool isAnnounced)
    {
        // Equal minimum and maximum make the outcome certain: exactly three pegs drop. The
        // obstacle minimum of 2 equals the number of places, so both get a bumper.
        using var level = new TestLevel($$"""
            { "orange": 12, "balls": {{balls}}, "layout": [ {{Field}},
                { "template": "elements/obstacle-place", "position": [-5, 0] }, { "template": "elements/obstacle-place", "position": [5, 0] } ],
              "settings": { "CuratedRandomnessManager": { "refillPegs": true, "maxRedPegs": 5, "shuffleMinDropPegs": 3, "shuffleMaxDropPegs": 3,
                "obstaclePrefabs": ["elements/bumper"], "minObstacles": 2, "maxObstacles": 7, "obstacleDropChance": 0 } } }
            """);
        Assert.Equal(BoardManager.State.RefillPegs, Managers.boardManager.state);
        bool wasAnnounced = false, didDrop = false;
        // Gives up after 600 frames, ten seconds of play, so a board that gets stuck fails the
        // state check below instead of hanging the test.
        for (int frame = 0; frame < 600 && Managers.boardManager.state == BoardManager.State.RefillPegs; frame++)
        {
            level.Game.Run(1f / 60f);
            // Collected over all frames, because the text may be gone by the time the board is
            // ready.
            wasAnnounced |= level.Game.Host.Scenes.FindComponents<GameTextController>().Count > 0;
            foreach (Peg peg in level.Pegs.Where(static peg => peg.beingDropped))
            {
                didDrop = true;
                // A falling peg must not get in the way of a ball.
                Assert.False(peg.areCollisionsEnabled);
            }
        }
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
        Assert.Equal(isAnnounced, wasAnnounced);
        // Without this the check inside the loop could pass by never having run.
        Assert.True(didDrop);
        // No obstacle drops here, so the next shot doesn't wait for the pegs that do.
        level.Game.Run(2f);
        // 24 pegs less the three dropped.
        Assert.Equal(21, level.Pegs.Count);
        // The level asks for 12 orange pegs, but maxRedPegs caps them at 5.
        Assert.Equal(5, level.Count(Peg.Type.Red));
        // Counts different places rather than bumpers, so two bumpers in one place wouldn't pass.
        Assert.Equal(2, level.Game.Host.Scenes.FindComponents<Bumper>().Select(static bumper => bumper.Node.Position.X).Distinct().Count());
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void A_board_that_is_left_in_the_middle_of_a_refill_is_over()
    {
        using TestLevel level = Open("\"maxRedPegs\": 2");
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Managers.boardManager.SetState(BoardManager.State.ShotComplete);
        Managers.boardManager.SetState(BoardManager.State.ReadyToShoot);
        // The request for ReadyToShoot has turned into a refill, which is now under way.
        Assert.Equal(BoardManager.State.RefillPegs, Managers.boardManager.state);
        // Subscribed before the load, so it is the abandoned board that must stay silent.
        Managers.boardManager.OnStateChanged += state => Assert.Fail($"The board goes on to {state}.");
        level.Game.Load("empty");
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void Cleared_pegs_come_back_to_their_places_and_only_they_change_colour()
    {
        using TestLevel level = Open("\"minRedPegs\": 2, \"maxRedPegs\": 2, \"newPegTweenDelayMax\": 1");
        // Copied as values before anything is removed, to compare with once the pegs are back.
        Vector3[] places = [.. level.Pegs.Select(static peg => peg.Node.Position)];
        Peg[] cleared = [.. level.Pegs.Take(6)];
        // Pegs that stay must keep their colour, so it is noted for each of them.
        Dictionary<Peg, Peg.Type> others = level.Pegs.Except(cleared).ToDictionary(static peg => peg, static peg => peg.type);

        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        foreach (Peg peg in cleared) level.Manager.RemovePeg(peg);
        Managers.boardManager.SetState(BoardManager.State.ShotComplete);
        Managers.boardManager.SetState(BoardManager.State.ReadyToShoot);
        WaitForShot(level);
        // The last ones still fly.
        level.Game.Run(1f);

        // Sorted on both sides, as returning pegs may stand elsewhere in the list.
        Assert.Equal(places.Order(ByPlace), level.Pegs.Select(static peg => peg.Node.Position).Order(ByPlace));
        // Minimum and maximum are both 2, so exactly two of the returning pegs turn orange. The
        // same Peg objects come back, which is why the old references can be asked.
        Assert.Equal(2, cleared.Count(static peg => peg.type == Peg.Type.Red));
        Assert.All(others, static other => Assert.Equal(other.Value, other.Key.type));
        var world = new PhysWorld();
        foreach (Peg peg in cleared)
        {
            peg.AddPhysicsToWorld(world);
            // The collision shape must sit where the peg has landed, not where its flight began.
            Assert.Equal(peg.Node.Position.Y, peg.GetPhysShape()!.GetYPos(), 0.001f);
        }
        // A report that comes late stops no shot.
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Managers.boardManager.PegRefillComplete();
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// Of 12 orange pegs 4 are reserved, and a refill wants 4. After 7 touched, 5 are left and only
    /// 5 - 4 = 1 may come. After 8 just the reserve is left, so it is released and 4 come. After 11
    /// a single one remains, and after 12 none.
    /// </summary>
    [Theory]
    [InlineData(0, 4)]
    [InlineData(7, 1)]
    [InlineData(8, 4)]
    [InlineData(11, 1)]
    [InlineData(12, 0)]
    public void The_last_orange_pegs_are_held_back(int touched, int added)
    {
        using TestLevel level = Open("\"minRedPegs\": 4, \"maxRedPegs\": 4, \"reserveRedPegs\": 4");
        Managers.objectivesManager.GetPrimaryObjective()!.ModifyCurrentValue(touched);
        // With the board emptied, the orange pegs counted below are exactly those added. The array
        // is a copy, so removal can't disturb the loop.
        foreach (Peg peg in level.Pegs.ToArray()) level.Manager.RemovePeg(peg);
        level.NextShot();
        WaitForShot(level);
        Assert.Equal(added, level.Count(Peg.Type.Red));
    }

    [Fact]
    public void A_shuffle_for_every_shot_keeps_what_orange_pegs_wore()
    {
        using TestLevel level = Open("""
            "shufflePegsEveryShot": true, "minRedPegs": 1, "maxRedPegs": 6, "armorSettings": [{ "armorType": "Goop", "minCount": 0, "maxCount": 0 }]
            """, purple: 2);
        Assert.Equal(2, level.Count(Peg.Type.Purple));
        // The shuffle may add orange pegs up to the maximum of 6 but must not lose any.
        int orange = level.Count(Peg.Type.Red);
        Peg[] gooped = [.. level.Pegs.Where(static peg => peg.type == Peg.Type.Red).Take(2)];
        foreach (Peg peg in gooped) peg.SetArmored(Peg.ArmorType.WebbedGoop, false);
        // A web on a plain peg, in contrast to those on orange pegs, must not survive the shuffle.
        level.Pegs.Last(static peg => peg.type == Peg.Type.Default).AddWeb(0f);
        level.Manager.RemovePeg(level.Pegs.First(static peg => peg.type == Peg.Type.Default));
        level.NextShot();
        WaitForShot(level);
        Assert.InRange(level.Count(Peg.Type.Red), orange, 6);
        Assert.Equal(2, level.Count(Peg.Type.Purple));
        // Goop's maxCount is 0, so no new armor is handed out: these two can only be what the
        // orange pegs wore before. The next check rules out armor on other pegs.
        Assert.Equal(2, level.Pegs.Count(static peg => peg.IsArmored && peg.type == Peg.Type.Red));
        Assert.Equal(2, level.Pegs.Count(static peg => peg.IsArmored));
        // The visible net must agree with the armor: none left behind on a bare peg, none missing
        // on a webbed one.
        Assert.All(level.Pegs, static peg => Assert.Equal(peg.IsArmored, peg.Node.Find("Net") is not null));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_clears_the_whole_board_goes_on_with_new_pegs(bool byLightning)
    {
        using TestLevel level = Open("\"minRedPegs\": 2, \"maxRedPegs\": 2");
        if (byLightning)
        {
            RockIt rocket = SharedManagers.boostManager.rockIt!;
            // Far larger than the 8 by 5 field, so one strike at the centre reaches each peg.
            rocket.blastRadius = 20f;
            rocket.Activate();
            level.Game.Run(0.7f);
            level.Game.Touch(Vector3.Zero, isDown: true);
            level.Game.Touch(Vector3.Zero, isDown: false);
            level.Game.Run(0.5f);
        }
        else
        {
            // The shot comes first, so that the pegs are hit while one is in progress.
            Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
            foreach (Peg peg in level.Pegs.ToArray()) peg.OnCollision(null);
        }
        // Makes sure the board really was cleared; otherwise finding 24 pegs afterwards would
        // prove nothing.
        Assert.DoesNotContain(level.Pegs, static peg => !peg.IsTouched());
        WaitForShot(level);
        Assert.Equal(24, level.Pegs.Count);
    }

    /// <summary>
    /// Vector3 has no order of its own. X decides, then Y; Z is ignored.
    /// </summary>
    private static IComparer<Vector3> ByPlace => Comparer<Vector3>.Create(static (a, b) => (a.X, a.Y).CompareTo((b.X, b.Y)));

    /// <summary>
    /// Takes settings as bare JSON members, without braces, and puts them beside refillPegs. The
    /// caller must dispose the level.
    /// </summary>
    private static TestLevel Open(string settings, int purple = 0)
    {
        var level = new TestLevel($$"""
            { "orange": 12, "purple": {{purple}}, "layout": [ {{Field}} ], "settings": { "CuratedRandomnessManager": { "refillPegs": true, {{settings}} } } }
            """);
        WaitForShot(level);
        return level;
    }

    /// <summary>
    /// Returns at once if the board is ready already, so the shot must have been ended before the
    /// call. Fails after 600 frames rather than waiting forever.
    /// </summary>
    private static void WaitForShot(TestLevel level)
    {
        for (int frame = 0; frame < 600 && Managers.boardManager.state != BoardManager.State.ReadyToShoot; frame++) level.Game.Run(1f / 60f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
    }
}
