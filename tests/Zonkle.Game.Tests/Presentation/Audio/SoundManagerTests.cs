/*
 * Calls the sound manager as the board would and checks the names of the events and the parameters
 * that reach the silent sound device. The constructor loads a level and only then starts to
 * collect names in `_posted`, so the sounds of loading stay out. Some tests call a handler
 * directly; others change the board's state, activate a master or press Back and let the game make
 * the call. Where other sounds may be mixed in, a test filters the list by a part of the name.
 */
using Zonkle.Engine.Audio;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation.Audio;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Presentation.Audio;

public sealed class SoundManagerTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<string> _posted = [];
    private readonly SilentSound _sound;

    public SoundManagerTests()
    {
        _game.Load("level001");
        _game.RunUntilReady();
        _sound = (SilentSound)_game.Host.Sound;
        _sound.Posted += _posted.Add;
    }

    private static SoundManager Sounds => Managers.soundManager;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_second_green_peg_of_a_shot_sounds_richer()
    {
        Peg peg = Managers.pegManager.allPegsAndBricks[0];
        var shape = new PhysWorld().CreateShape_Circle(false);
        peg.type = Peg.Type.Green;
        for (int i = 0; i < 2; i++) Sounds.RespondToPegHitByBall(peg, shape, false);
        // Neither a hit without a shape nor one with the last argument true adds a peg sound.
        Sounds.RespondToPegHitByBall(peg, null, false);
        Sounds.RespondToPegHitByBall(peg, shape, true);
        // ShotComplete starts the count of green pegs anew, so the next hit sounds like a first
        // one.
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Managers.boardManager.SetState(BoardManager.State.ShotComplete);
        Sounds.RespondToPegHitByBall(peg, shape, false);
        Assert.Equal(["Play_Peg_Hit", "Play_Peg_Hit_Green", "Play_Peg_Hit", "Play_Peg_Hit_Green", "Play_Peg_Hit_Double_Green", "Play_Peg_Hit", "Play_Peg_Hit_Green"],
            _posted.Where(static name => name.StartsWith("Play_Peg_Hit")));
    }

    /// <summary>
    /// Pairs of values close together mark the limits: an egg on a peg is heard at 0.5 but not at
    /// 0.4, on the bucket at 0.2 but not at 0.19. Other pairs stay silent even at 3, so the kinds
    /// count as well as the force.
    /// </summary>
    [Theory]
    [InlineData(ContactKind.EggHatcher, ContactKind.Peg, 0.5f, "Play_Egg_Hit_Peg")]
    [InlineData(ContactKind.EggHatcher, ContactKind.Peg, 0.4f, null)]
    [InlineData(ContactKind.EggHatcher, ContactKind.Bucket, 0.2f, "Play_Egg_Hit_Bucket")]
    [InlineData(ContactKind.EggHatcher, ContactKind.Bucket, 0.19f, null)]
    [InlineData(ContactKind.Ball, ContactKind.DroppableThing, 3f, "Play_Ball_Hit_Gem")]
    [InlineData(ContactKind.Ball, ContactKind.Peg, 3f, null)]
    [InlineData(ContactKind.Ball, ContactKind.None, 3f, null)]
    [InlineData(ContactKind.DroppableThing, ContactKind.Blocker, 3f, null)]
    [InlineData(ContactKind.ExplodingBarrel, ContactKind.DroppableThing, 1f, "Play_Gem_Hit_Exploding_Barrel")]
    public void Things_that_meet_are_heard_if_they_meet_hard_enough(ContactKind first, ContactKind second, float impact, string? expected)
    {
        var world = new PhysWorld();
        Sounds.HandleCollision(Body(first), Body(second), impact);
        Assert.Equal(expected is null ? [] : [expected], _posted);
        // The force goes to the device unchanged, as a parameter beside the event.
        if (expected is not null) Assert.Equal(impact, _sound.GetParameter("ImpactForce"));

        // Hangs a component of the given kind on a shape as its user data, which links the shape
        // that `HandleCollision` receives to a contact kind.
        PhysShape Body(ContactKind kind)
        {
            PhysShapeCircle shape = world.CreateShape_Circle(false);
            shape.SetUserData(_game.Host.Scenes.Create(kind.ToString()).Add<Knocker>(thing => thing.Kind = kind));
            return shape;
        }
    }

    [Theory]
    [InlineData(BoardManager.State.ShotInProgress)]
    [InlineData(BoardManager.State.ShotComplete)]
    public void The_last_orange_peg_changes_the_music_once(BoardManager.State hitIn)
    {
        var music = new List<string>();
        _sound.Chosen += (group, value) => music.Add(value);
        int goal = Managers.objectivesManager.GetPrimaryObjective()!.GetGoalValue();
        var shape = new PhysWorld().CreateShape_Circle(false);
        Peg peg = Managers.pegManager.redPegsAndBricks[0];
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        // In the second case the shot is already over when the hits arrive, as with pegs that are
        // still hit late.
        Managers.boardManager.SetState(hitIn);
        // Stops one short of the goal: a goal of 5 gives four hits and leaves one peg to go. The
        // same peg serves for all of them, since the objective is counted up by hand.
        for (int hit = 1; hit < goal; hit++)
        {
            Assert.DoesNotContain("LastPeg", music);
            Sounds.RespondToPegHitByBall(peg, shape, false);
            // Counted after the response, so during a hit the objective does not yet include it.
            Managers.objectivesManager.GetPrimaryObjective()!.ModifyCurrentValue(1);
        }
        Managers.boardManager.SetState(BoardManager.State.ShotComplete);
        // The change may come with the last hit or with the end of the shot, but not with both.
        Assert.Single(music, "LastPeg");
    }

    [Fact]
    public void The_close_up_is_heard_to_near_the_last_orange_peg()
    {
        // A ball has to be under way, or there would be nothing to measure the distance from.
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        // Leaves exactly one red peg. The copy is needed because removing pegs can change the list
        // that the loop reads.
        foreach (Peg peg in Managers.pegManager.redPegsAndBricks.Skip(1).ToArray()) Managers.pegManager.RemovePeg(peg);
        Sounds.HandleCameraZoom(FeverManager.State.ZoomIn);
        Assert.NotEqual(0f, _sound.GetParameter("DistanceToLastRedPeg"));
    }

    [Fact]
    public void Counters_and_wheels_are_heard_once_for_each_step()
    {
        // Five readings give only two ticks, so a tick depends on how far the wheel has turned and
        // not on the number of calls.
        foreach (float turns in (float[])[0.05f, 0.095f, 0.12f, 0.13f, 0.22f]) Sounds.RemixSpinTick(turns);
        // Three stars have a sound of their own; the fourth and fifth calls are silent.
        for (int i = 0; i < 5; i++) Sounds.PlayStarPopIn();
        // The repeated 3 is not heard again, which leaves one tick for 3 and one for 2.
        foreach (int count in (int[])[3, 3, 2]) Sounds.TimeBombCountDown(count);
        // The two reports of this style shot, before and after the state changes, give one sound
        // together.
        Sounds.StyleShot(StyleShotsManager.StyleShot.LongShot);
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Sounds.StyleShot(StyleShotsManager.StyleShot.LongShot);
        Assert.Equal(["Play_Remix_Spin_Tick", "Play_Remix_Spin_Tick", "Play_Star_01", "Play_Star_02", "Play_Star_03", "Play_Time_Bomb_Countdown", "Play_Time_Bomb_Countdown", "Play_SS_Long_Shot"], _posted);
    }

    [Fact]
    public void A_Masters_shot_is_heard()
    {
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.SONIC_SCREAM, false);
        Managers.masterPowersManager.ActivateCurrentPower(null, null);
        Managers.masterPowersManager.OnShotSetup();
        Sounds.PlayCannonShot();
        // The ending "hot" catches both spellings, "shot" and "Shot".
        Assert.Equal(["Play_cannonshot", "Play_Bat_Scream_Shot"], _posted.Where(static name => name.EndsWith("hot")));
    }

    [Fact]
    public void What_sounds_until_a_shot_ends_with_a_level_that_ends_before_it()
    {
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.SUPER_SLIME, false);
        Managers.masterPowersManager.ActivateCurrentPower(null, null);
        Managers.masterPowersManager.OnShotSetup();
        // The shot is set up but not fired, so no end of a shot could stop the loop; finishing the
        // level has to.
        Managers.boardManager.FinishLevel(false, "");
        Assert.Equal(["Play_Gumbrel_Pre_Shot_Loop", "Stop_All_Level_Loops"], _posted.Where(static name => name.Contains("Loop")));
    }

    /// <summary>
    /// Half armour gives only the hit. Goo and full armour add a breaking sound after it.
    /// </summary>
    [Theory]
    [InlineData(Peg.ArmorType.Goop, "Play_Peg_Hit", "Play_Break_Peg_Goo")]
    [InlineData(Peg.ArmorType.HalfArmor, "Play_Peg_Hit")]
    [InlineData(Peg.ArmorType.FullArmor, "Play_Peg_Hit", "Play_Break_Peg_Armor")]
    public void Full_armour_and_goo_are_heard_to_break(Peg.ArmorType armor, params string[] expected)
    {
        Peg peg = Managers.pegManager.allPegsAndBricks[0];
        peg.armorType = armor;
        Sounds.RespondToArmoredPegHitByBall(peg, new PhysWorld().CreateShape_Circle(false));
        Assert.Equal(expected, _posted);
    }

    [Fact]
    public void The_pause_is_heard_to_open()
    {
        _game.PressBack();
        _game.Run(0.5f);
        Assert.Equal(["Play_UI_Pause"], _posted.Where(static name => name.StartsWith("Play_UI")));
    }

    [Theory]
    [InlineData("Play_Boost_Fireball_Loop", "Stop_Boost_Fireball_Loop")]
    [InlineData("Play_Ball_Fever_Trail_Start", "Play_Ball_Fever_Trail_Stop")]
    public void A_loop_moves_with_its_ball_and_ends_with_it(string start, string stop)
    {
        Node ball = _game.Host.Scenes.Create("Ball");
        if (start == "Play_Boost_Fireball_Loop") Sounds.FireballCreated(ball);
        else Sounds.StartBallFeverTrail(ball);
        ball.Position = new System.Numerics.Vector3(3f, 0f, 0f);
        // The pan is read only after a few frames, and the ball's x of 3 arrives as a pan of 3.
        _game.Run(0.1f);
        Assert.Equal(3f, _sound.GetParameter("ObjectPan"));
        // The test never asks for the stop. Destroying the node is enough, once the game has run
        // on.
        _game.Host.Destroy(ball);
        _game.Run(0.2f);
        Assert.Equal([start, stop], _posted);
    }

    /// <summary>
    /// A component whose contact kind can be set, so that one class can play ball, egg, gem or
    /// barrel.
    /// </summary>
    private sealed class Knocker : ZonklePhysicsComponent
    {
        public ContactKind Kind;

        public override ContactKind contactKind => Kind;
    }
}
