using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Core;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;
using Zonkle.Game.Tests.Board;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Scoring;

/// <summary>One ball that hangs in the air touches what the tests let it touch, in the order in which the physics would tell it.</summary>
public sealed class StyleShotTests : IDisposable
{
    private const string Level = """
        { "balls": 5, "orange": 5, "green": 0, "purple": 0, "stars": [10, 20, 30], "layout": [
            { "id": "left", "points": { "at": [[-4.5, 0], [-4.5, -1], [-4.5, -2], [-4.5, -3]] } },
            { "id": "middle", "points": { "at": [[0, 0], [0, -1], [0, -2], [0, -3]] } },
            { "id": "right", "points": { "at": [[4.5, 0], [4.5, -1], [4.5, -2], [4.5, -3]] } } ] }
        """;

    private readonly TestLevel level = new(Level);
    private readonly List<StyleShotsManager.StyleShot> scored = [];
    private readonly Ball ball;

    public StyleShotTests()
    {
        foreach (Peg peg in level.Pegs) peg.type = Peg.Type.Default;
        Managers.boardManager.disableBallFinishInBucket = true;
        Managers.styleShotsManager.suppressOrangeAttack = true;
        Managers.styleShotsManager.OnStyleShot += scored.Add;
        ball = Managers.objectRegistry.primaryShooter.nextBall!.Get<Ball>()!;
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        level.Game.Run(0.1f);
    }

    private static PhysShape Rim => Managers.objectRegistry.bucket!.GetPhysShape()!;

    private string Scored => string.Join(" ", scored);

    public void Dispose() => level.Dispose();

    [Theory]
    [InlineData("Rleft/0 Rmiddle/0 Rright/0 Rmiddle/1 Rright/1", "LongShot DoubleLongShot TripleLongShot LongShot")]
    [InlineData("Rleft/0 Gmiddle/0 Dmiddle/1 Rleft/1 Rmiddle/2", "LongShot LongShot")]
    [InlineData("Rleft/0 Rmiddle/0 Rmiddle/1 Rright/0", "LongShot LongShot")]
    [InlineData("Rleft/0 Rright/0", "SuperLongShot")]
    [InlineData("Dleft/0 Rright/0 Dleft/1", "")]
    public void Long_shots_lead_from_one_coloured_peg_to_another(string way, string expected)
    {
        foreach (string step in way.Split(' ')) Touch(step);
        Assert.Equal(expected, Scored);
        Assert.Equal(scored.Count, Managers.styleShotsManager.GetStyleShotCount(StyleShotsManager.StyleShot.LongShot));
    }

    [Fact]
    public void The_last_orange_peg_counts_only_straight_off_the_bucket()
    {
        for (int i = 0; i < 4; i++) Touch("Rmiddle/" + i);
        Assert.Equal("", Scored);
        ball.OnCollision(Rim);
        Touch("Rleft/3");
        Assert.Equal("LongShot KickTheBucket", Scored);
    }

    [Fact]
    public void Many_orange_pegs_with_one_ball_are_an_attack_once()
    {
        Managers.styleShotsManager.suppressOrangeAttack = false;
        for (int i = 0; i < 4; i++) Touch("Rmiddle/" + i);
        Assert.Equal("OrangeAttack", Scored);
        Touch("Rleft/3");
        Assert.Equal("OrangeAttack LongShot", Scored);
    }

    [Fact]
    public void The_last_peg_of_all_clears_the_board()
    {
        for (int i = 0; i < 7; i++) Touch($"D{(i < 4 ? "left" : "middle")}/{i % 4}");
        for (int i = 7; i < 12; i++) Touch($"R{(i < 8 ? "middle" : "right")}/{i % 4}");
        Assert.EndsWith("CoolClear", Scored);
        Assert.Single(scored, StyleShotsManager.StyleShot.CoolClear);
    }

    [Theory]
    [InlineData(MasterPowersManager.MasterPowerID.KASSO, "TriplePlay")]
    [InlineData(MasterPowersManager.MasterPowerID.ORVIK, "DoubleGuide")]
    [InlineData(MasterPowersManager.MasterPowerID.SONIC_SCREAM, "")]
    public void A_second_green_peg_pleases_two_Masters(MasterPowersManager.MasterPowerID master, string expected)
    {
        Managers.masterPowersManager.SetCurrentMaster(master, false);
        for (int i = 0; i < 3; i++) Touch("Gmiddle/" + i);
        Assert.Equal(expected, Scored);
    }

    [Theory]
    [InlineData("Rright/0", "OffTheWall")]
    [InlineData("Dright/0", "")]
    [InlineData("Rleft/0", "")]
    public void A_wall_sends_the_ball_across_the_board(string peg, string expected)
    {
        ball.OnCollision(Managers.objectRegistry.leftWall!.Get<LinePhysics>()!.GetPhysShape()!);
        Touch(peg);
        Assert.Equal(expected, Scored);
    }

    [Fact]
    public void Long_slides_are_told_at_two_lengths()
    {
        for (int i = 0; i < 30; i++) ball.AddPegToSlide(level.Pegs[i % 2]);
        Assert.Equal("ExtremeSlide MegaExtremeSlide", Scored);
        Assert.Equal(2, Managers.styleShotsManager.GetStyleShotCount(StyleShotsManager.StyleShot.ExtremeSlide));
    }

    private int FreeBallTexts => level.Game.Host.Scenes.FindComponents<GameTextController>()
        .Count(static text => text.Node.Require<TextRenderer>().Text == LocalizationManager.GetInstance().GetLocalizedString("FreeBallText"));

    [Fact]
    public void Catches_are_skill_frenzy_or_luck()
    {
        Managers.boardManager.BallInBucket(ball);
        Assert.Equal(("", 1), (Scored, FreeBallTexts));
        Touch("Dmiddle/0");
        Managers.boardManager.BallInBucket(ball);
        // Their pictures tell of the ball, too.
        Assert.Equal(("FreeBallSkills FreeBallFrenzy", 1), (Scored, FreeBallTexts));
        Touch("Dmiddle/1");
        ball.OnCollision(Rim);
        level.Game.Run(1f);
        Managers.boardManager.BallInBucket(ball);
        Assert.Equal(2, scored.Count);
        level.Game.Run(1f);
        Managers.boardManager.BallInBucket(ball);
        Assert.Equal("FreeBallSkills FreeBallFrenzy LuckyBounce", Scored);
    }

    [Fact]
    public void The_fifth_lit_sail_pays_once()
    {
        int before = Managers.scoreManager.runningTotalScore;
        for (int i = 0; i < 7; i++) Managers.styleShotsManager.NotifyBonusBucketTwompHit();
        Assert.Equal("ZonkleTwomp", Scored);
        Assert.Equal(100000, Managers.scoreManager.runningTotalScore - before);
    }

    [Fact]
    public void A_finale_has_shots_of_its_own()
    {
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.KASSO, false);
        Managers.boardManager.BallBurned(ball);
        Assert.Equal("", Scored);
        for (int i = 0; i < 4; i++) Touch("Rmiddle/" + i);
        Touch("Rleft/3");
        Assert.True(Managers.feverManager.IsFeverModeActive());
        scored.Clear();
        Touch("Gright/0");
        Managers.boardManager.BallBurned(ball);
        Assert.Equal("MultiballMadness BlazeOfGlory", Scored);
    }

    [Fact]
    public void A_dramatic_moment_holds_the_ball_once_a_shot_and_lets_it_go()
    {
        PhysLibManager physics = Managers.physLibManager;
        physics.UseDefaultTimeStep(this);
        Touch("Rleft/0");
        Touch("Rright/0");
        level.Game.Run(0.1f);
        Assert.True(physics.paused);
        Assert.Equal(Managers.styleShotsManager.slowdownFactor, level.Game.Host.Clock.TimeScale, 0.01f);

        // The pause menu has the last word, also in slow motion.
        Managers.boardManager.PauseLevel();
        level.Game.Run(1f);
        Assert.Equal(0f, level.Game.Host.Clock.TimeScale);
        Managers.boardManager.UnpauseLevel();

        level.Game.Run(3f);
        Assert.False(physics.paused);
        Assert.Equal(1f, level.Game.Host.Clock.TimeScale);
        Touch("Rleft/1");
        level.Game.Run(0.1f);
        Assert.False(physics.paused);
    }

    [Fact]
    public void Pictures_in_quick_succession_follow_each_other()
    {
        StyleShotsManager shots = Managers.styleShotsManager;
        shots.OnEggOrGemInBucket(StyleShotsManager.StyleShot.EggBasket, 5000);
        level.Game.Run(0.1f);
        shots.OnEggOrGemInBucket(StyleShotsManager.StyleShot.DropIntoBucket, 7000);
        level.Game.Run(0.6f);
        StyleShotSplash first = Assert.Single(shots.activeSplashes);
        level.Game.Run(0.2f);
        Assert.Equal(2, shots.activeSplashes.Count);
        Assert.Equal("+7,000", shots.activeSplashes[1].points.Text);
        level.Game.Run(0.3f);
        Assert.DoesNotContain(first, shots.activeSplashes);
        level.Game.Run(3f);
        Assert.Empty(shots.activeSplashes);
    }

    /// <summary>A peg by its colour's letter and its name.</summary>
    private void Touch(string peg)
    {
        Peg touched = level.Peg(peg[1..]);
        touched.type = peg[0] switch { 'R' => Peg.Type.Red, 'G' => Peg.Type.Green, _ => Peg.Type.Default };
        touched.OnCollision(ball.GetPhysShape());
        ball.OnCollision(touched.GetPhysShape());
    }
}
