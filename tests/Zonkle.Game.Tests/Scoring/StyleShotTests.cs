/*
 * Checks which style shots a ball earns, how they are counted and paid, and how their pictures,
 * words and slow motion behave. The constructor builds a small level, shoots a ball, holds the
 * physics still and collects what OnStyleShot reports in _scored. The tests then play the physics'
 * part: Touch and OnCollision report contacts, while BallInBucket, BallBurned and similar calls
 * report other events. Scored joins the results in the order they came, so the order of touches
 * matters. Game time still passes through Run, which the tests of pictures and pauses use.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;
using Zonkle.Game.Tests.Board;
using Zonkle.Physics;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Tests.Scoring;

/// <summary>One ball that hangs in the air touches what the tests let it touch, in the order in which the physics would tell it.</summary>
public sealed class StyleShotTests : IDisposable
{
    /// <summary>
    /// Three columns of four pegs. Neighbours in a column are 1 apart, neighbouring columns 4.5,
    /// and the outer ones 9, so a test chooses a short, long or very long way by the names it
    /// touches.
    /// </summary>
    private const string Level = """
        { "balls": 5, "orange": 5, "green": 0, "purple": 0, "stars": [10, 20, 30], "layout": [
            { "id": "left", "points": { "at": [[-4.5, 0], [-4.5, -1], [-4.5, -2], [-4.5, -3]] } },
            { "id": "middle", "points": { "at": [[0, 0], [0, -1], [0, -2], [0, -3]] } },
            { "id": "right", "points": { "at": [[4.5, 0], [4.5, -1], [4.5, -2], [4.5, -3]] } } ] }
        """;

    private readonly TestLevel _level = new(Level);
    private readonly List<StyleShotsManager.StyleShot> _scored = [];
    private readonly Ball _ball;

    public StyleShotTests()
    {
        // Colours are wiped here and given by Touch at the moment of contact. The goal of five
        // orange pegs stays, so the fifth red touch in a test wins the level.
        foreach (Peg peg in _level.Pegs) peg.type = Peg.Type.Default;
        // Lets a test report the same ball in the bucket several times without ending the shot.
        Managers.boardManager.disableBallFinishInBucket = true;
        // Several tests touch four or more red pegs for other reasons, and an attack would mix
        // into their results.
        Managers.styleShotsManager.suppressOrangeAttack = true;
        Managers.styleShotsManager.OnStyleShot += _scored.Add;
        // The ball must be taken before the shot, while it is still the shooter's next one.
        _ball = Managers.objectRegistry.primaryShooter.nextBall!.Get<Ball>()!;
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        // A time step of nothing leaves the ball hanging, so no real contact can slip in between
        // those the tests report. The modifier is held under this object, which can also lift it.
        Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        _level.Game.Run(0.1f);
    }

    private static PhysShape Rim => Managers.objectRegistry.bucket!.GetPhysShape()!;

    private string Scored => string.Join(" ", _scored);

    public void Dispose() => _level.Dispose();

    /// <summary>
    /// Steps of 4.5 in a row climb from LongShot to TripleLongShot, and the fourth begins again. A
    /// default peg (second case) or a step of only 1 (third case) breaks the row, so the next long
    /// step is a plain LongShot. Nine units at once make a SuperLongShot. With a default peg at
    /// either end nothing is scored.
    /// </summary>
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
        // Double, triple and super shots are all counted under LongShot.
        Assert.Equal(_scored.Count, Managers.styleShotsManager.GetStyleShotCount(StyleShotsManager.StyleShot.LongShot));
    }

    [Fact]
    public void The_last_orange_peg_counts_only_straight_off_the_bucket()
    {
        for (int i = 0; i < 4; i++) Touch("Rmiddle/" + i);
        Assert.Equal("", Scored);
        // The touch of the bucket doesn't break the way from the last peg: middle/3 to left/3 is
        // still 4.5 and scores a LongShot beside the kick.
        _ball.OnCollision(Rim);
        Touch("Rleft/3");
        Assert.Equal("LongShot KickTheBucket", Scored);
    }

    [Fact]
    public void Many_orange_pegs_with_one_ball_are_an_attack_once()
    {
        Managers.styleShotsManager.suppressOrangeAttack = false;
        // The attack has come by the fourth red peg, and the fifth doesn't repeat it. That fifth
        // is also the last orange one, but without the bucket before it there is no KickTheBucket.
        for (int i = 0; i < 4; i++) Touch("Rmiddle/" + i);
        Assert.Equal("OrangeAttack", Scored);
        Touch("Rleft/3");
        Assert.Equal("OrangeAttack LongShot", Scored);
    }

    [Fact]
    public void The_last_peg_of_all_clears_the_board()
    {
        // Seven default pegs fill the left column and three of the middle; the five red ones are
        // middle/3 and the right column. The way between those columns earns long shots, too, so
        // only the end of the list is compared.
        for (int i = 0; i < 7; i++) Touch($"D{(i < 4 ? "left" : "middle")}/{i % 4}");
        for (int i = 7; i < 12; i++) Touch($"R{(i < 8 ? "middle" : "right")}/{i % 4}");
        Assert.EndsWith("CoolClear", Scored);
        Assert.Single(_scored, StyleShotsManager.StyleShot.CoolClear);
    }

    [Theory]
    [InlineData(MasterPowersManager.MasterPowerID.KASSO, "TriplePlay")]
    [InlineData(MasterPowersManager.MasterPowerID.ORVIK, "DoubleGuide")]
    [InlineData(MasterPowersManager.MasterPowerID.SONIC_SCREAM, "")]
    public void A_second_green_peg_pleases_two_Masters(MasterPowersManager.MasterPowerID master, string expected)
    {
        Managers.masterPowersManager.SetCurrentMaster(master, false);
        // The pegs are 1 apart, so no long shot mixes in, and the third green peg adds nothing to
        // what the second brought.
        for (int i = 0; i < 3; i++) Touch("Gmiddle/" + i);
        Assert.Equal(expected, Scored);
    }

    [Theory]
    [InlineData("Rright/0", "OffTheWall")]
    [InlineData("Dright/0", "")]
    [InlineData("Rleft/0", "")]
    public void A_wall_sends_the_ball_across_the_board(string peg, string expected)
    {
        // Only a red peg on the far side counts: after the left wall, right/0 scores, while a
        // default peg there or a red one on the near side doesn't.
        _ball.OnCollision(Managers.objectRegistry.leftWall!.Get<LinePhysics>()!.GetPhysShape()!);
        Touch(peg);
        Assert.Equal(expected, Scored);
    }

    [Fact]
    public void Long_slides_are_told_at_two_lengths()
    {
        // Two pegs in turn are enough, as the slide grows with the contacts and not with different
        // pegs.
        for (int i = 0; i < 30; i++) _ball.AddPegToSlide(_level.Pegs[i % 2]);
        Assert.Equal("ExtremeSlide MegaExtremeSlide", Scored);
        Assert.Equal(2, Managers.styleShotsManager.GetStyleShotCount(StyleShotsManager.StyleShot.ExtremeSlide));
    }

    private int FreeBallTexts => _level.Game.Host.Scenes.FindComponents<GameTextController>()
        .Count(static text => text.Node.Require<TextRenderer>().Text == LocalizationManager.GetInstance().GetLocalizedString("FreeBallText"));

    [Fact]
    public void Catches_are_skill_frenzy_or_luck()
    {
        // A catch before any peg is touched is no style shot, so the plain text tells of the free
        // ball. The next catch brings pictures, and the number of texts stays at 1.
        Managers.boardManager.BallInBucket(_ball);
        Assert.Equal(("", 1), (Scored, FreeBallTexts));
        Touch("Dmiddle/0");
        Managers.boardManager.BallInBucket(_ball);
        // Their pictures tell of the ball, too.
        Assert.Equal(("FreeBallSkills FreeBallFrenzy", 1), (Scored, FreeBallTexts));
        Touch("Dmiddle/1");
        // How long ago the rim was touched decides: a catch one second later scores nothing, one
        // two seconds later is a LuckyBounce.
        _ball.OnCollision(Rim);
        _level.Game.Run(1f);
        Managers.boardManager.BallInBucket(_ball);
        Assert.Equal(2, _scored.Count);
        _level.Game.Run(1f);
        Managers.boardManager.BallInBucket(_ball);
        Assert.Equal("FreeBallSkills FreeBallFrenzy LuckyBounce", Scored);
    }

    [Fact]
    public void The_fifth_lit_sail_pays_once()
    {
        int before = Managers.scoreManager.runningTotalScore;
        // Two hits beyond the fifth show that nothing more is paid. The exact difference also
        // shows that the hits themselves bring no points.
        for (int i = 0; i < 7; i++) Managers.styleShotsManager.NotifyBonusBucketTwompHit();
        Assert.Equal("ZonkleTwomp", Scored);
        Assert.Equal(100000, Managers.scoreManager.runningTotalScore - before);
    }

    [Fact]
    public void A_finale_has_shots_of_its_own()
    {
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.KASSO, false);
        // The same event as at the end of the test, but before the finale, where it scores
        // nothing.
        Managers.boardManager.BallBurned(_ball);
        Assert.Equal("", Scored);
        for (int i = 0; i < 4; i++) Touch("Rmiddle/" + i);
        Touch("Rleft/3");
        Assert.True(Managers.feverManager.IsFeverModeActive());
        // Winning has scored a LongShot, which would otherwise stand before the shots of the
        // finale. The leap from left/3 to right/0 that follows scores no long shot there.
        _scored.Clear();
        Touch("Gright/0");
        Managers.boardManager.BallBurned(_ball);
        Assert.Equal("MultiballMadness BlazeOfGlory", Scored);
    }

    [Fact]
    public void The_finale_tells_what_it_pays_for()
    {
        for (int i = 0; i < 5; i++) Touch($"R{(i < 4 ? "middle" : "left")}/{i % 4}");
        _level.Game.Run(4f);
        Managers.boardManager.BallBurned(_ball);
        Managers.boardManager.BallFinished(_ball);
        AssertIsRead("BLAZE OF GLORY\n+10,000");
        for (int i = 0; i < 5; i++) Managers.styleShotsManager.NotifyBonusBucketTwompHit();
        AssertIsRead("ZONKLE TWOMP\n+100,000");

        // The pictures, which say so too, fly past first.
        void AssertIsRead(string words)
        {
            _level.Game.Run(0.8f);
            Assert.Contains(_level.Game.Host.Scenes.FindComponents<GameTextController>(), text => text.Node.Require<TextRenderer>().Text == words);
        }
    }

    [Fact]
    public void The_shot_that_wins_is_praised_in_full()
    {
        Painter painter = _level.Game.Host.Service<Painter>();
        for (int i = 0; i < 4; i++) Touch("Rmiddle/" + i);
        Touch("Rleft/3");
        Assert.Equal("LongShot", Scored);
        int framesSeen = 0;
        for (int frame = 0; frame < 300; frame++)
        {
            _level.Game.Run(1f / 60f);
            // Goes on only when exactly one picture is showing. Its parts are compared with the
            // camera's view of that same frame, so a camera that moves is followed.
            if (Managers.styleShotsManager.activeSplashes is not [var splash]) continue;
            framesSeen++;
            Bounds view = painter.MainCamera!.VisibleBounds;
            Assert.All(splash.Node.GetAllBelow<Renderer>().Select(static part => part.WorldBounds).OfType<Bounds>(),
                part => Assert.True(view.Contains(part.Min) && view.Contains(part.Max)));
        }
        // At 60 frames a second this is 1 to 1.5 seconds. It also keeps the test from passing when
        // no picture was ever seen.
        Assert.InRange(framesSeen, 60, 90);
    }

    [Fact]
    public void A_slide_in_the_finale_leaves_it_bright()
    {
        for (int i = 0; i < 5; i++) Touch($"R{(i < 4 ? "middle" : "left")}/{i % 4}");
        _level.Game.Run(1f);
        // Twelve contacts reach the first of the two lengths, which is enough to bring the picture
        // and its shade.
        for (int i = 0; i < 12; i++) _ball.AddPegToSlide(_level.Pegs[i % 2]);
        Assert.EndsWith("ExtremeSlide", Scored);
        _level.Game.Run(5f);
        Assert.DoesNotContain(_level.Game.Host.Scenes.FindComponents<SpriteRenderer>(), static sprite => sprite.Node.Name == "Level Shade" && sprite.Color.A > 0);
    }

    [Fact]
    public void A_dramatic_moment_holds_the_ball_once_a_shot_and_lets_it_go()
    {
        PhysLibManager physics = Managers.physLibManager;
        // Lifts the hold the constructor placed under the same key; otherwise the pause looked for
        // here couldn't be told from it.
        physics.UseDefaultTimeStep(this);
        Touch("Rleft/0");
        Touch("Rright/0");
        _level.Game.Run(0.1f);
        Assert.True(physics.paused);
        Assert.Equal(Managers.styleShotsManager.slowdownFactor, _level.Game.Host.Clock.TimeScale, 0.01f);

        // The pause menu has the last word, also in slow motion.
        Managers.boardManager.PauseLevel();
        // Even a whole second of running must not let the slow motion set the time going again
        // behind the menu.
        _level.Game.Run(1f);
        Assert.Equal(0f, _level.Game.Host.Clock.TimeScale);
        Managers.boardManager.UnpauseLevel();

        _level.Game.Run(3f);
        Assert.False(physics.paused);
        Assert.Equal(1f, _level.Game.Host.Clock.TimeScale);
        // Another nine units, from right/0 to left/1, within the same shot: the ball isn't held a
        // second time.
        Touch("Rleft/1");
        _level.Game.Run(0.1f);
        Assert.False(physics.paused);
    }

    [Fact]
    public void Pictures_in_quick_succession_follow_each_other()
    {
        StyleShotsManager shots = Managers.styleShotsManager;
        shots.OnEggOrGemInBucket(StyleShotsManager.StyleShot.EggBasket, 5000);
        _level.Game.Run(0.1f);
        shots.OnEggOrGemInBucket(StyleShotsManager.StyleShot.DropIntoBucket, 7000);
        // 0.7 seconds after the first picture the second is still waiting; at 0.9 both are there,
        // and by 1.2 the first has gone, sooner than it would alone.
        _level.Game.Run(0.6f);
        StyleShotSplash first = Assert.Single(shots.activeSplashes);
        _level.Game.Run(0.2f);
        Assert.Equal(2, shots.activeSplashes.Count);
        Assert.Equal("+7,000", shots.activeSplashes[1].points.Text);
        _level.Game.Run(0.3f);
        Assert.DoesNotContain(first, shots.activeSplashes);
        // Nobody follows the second one, which keeps its two seconds.
        _level.Game.Run(1f);
        Assert.Single(shots.activeSplashes);
        _level.Game.Run(2f);
        Assert.Empty(shots.activeSplashes);
    }

    [Fact]
    public void A_picture_is_clear_until_the_last_part_of_its_time()
    {
        Managers.styleShotsManager.OnEggOrGemInBucket(StyleShotsManager.StyleShot.EggBasket, 5000);
        _level.Game.Run(1.3f);
        StyleShotSplash picture = Assert.Single(Managers.styleShotsManager.activeSplashes);
        Assert.Equal(1f, picture.image.Alpha);
        // At 1.3 seconds the picture is still full; at 1.8 at least half of it has faded.
        _level.Game.Run(0.5f);
        Assert.InRange(picture.image.Alpha, 0f, 0.5f);
    }

    [Fact]
    public void The_picture_of_a_bank_shot_comes_when_its_words_have_gone()
    {
        _ball.OnCollision(Managers.objectRegistry.leftWall!.Get<LinePhysics>()!.GetPhysShape()!);
        Touch("Rright/0");
        Assert.True(HasWords());
        for (int frame = 0; frame < 300 && Managers.styleShotsManager.activeSplashes.Count == 0; frame++) _level.Game.Run(1f / 60f);
        Assert.Single(Managers.styleShotsManager.activeSplashes);
        // One more frame, so that words ending in the very frame in which the picture appears are
        // gone from the scene.
        _level.Game.Run(1f / 60f);
        Assert.False(HasWords());

        bool HasWords() => _level.Game.Host.Scenes.FindComponents<GameTextController>().Any(static text => text.Node.Require<TextRenderer>().Text.StartsWith("OFF THE WALL"));
    }

    /// <summary>A peg by its colour's letter and its name.</summary>
    private void Touch(string peg)
    {
        Peg touched = _level.Peg(peg[1..]);
        touched.type = peg[0] switch { 'R' => Peg.Type.Red, 'G' => Peg.Type.Green, _ => Peg.Type.Default };
        // A contact has two sides, and both are told: the peg first, then the ball. The colour
        // must be set before, since the scoring goes by it.
        touched.OnCollision(_ball.GetPhysShape());
        _ball.OnCollision(touched.GetPhysShape());
    }
}
