/*
 * Plays boosts on real levels and checks their three sides together: the inventory count, the
 * effect on the loaded ball or the board, and the button that shows them. Start loads a level and
 * hands out boosts. Tests then activate them by button or directly through the boost manager, fire
 * or tap, and wait with FinishShot until the cannon may shoot again. A boost that is lit but not
 * yet fired can be taken back, and several tests depend on that refund. Lightning, the RockIt
 * boost, replaces the cannon shot with a tap on the board.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Boosts;
using Zonkle.Screens.Lessons;
using Zonkle.Screens.Pause;
using BoostType = Zonkle.Game.Boosts.Boost.BoostType;

namespace Zonkle.Game.Tests.Boosts;

/// <summary>Boosts for a single shot, and the buttons beside the board that bring them.</summary>
public sealed class BallBoostTests : IDisposable
{
    /// <summary>Where the ring of fire is new.</summary>
    private const string UnlockLevel = "level005";

    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    private static BoostManager Boosts => SharedManagers.boostManager;

    private static Ball LoadedBall => Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();

    /// <summary>
    /// Grants two of each boost named, so a count of 1 later means one is in use and 2 means it
    /// came back. Granting waits until the board is ready. Boosts that should already be held when
    /// the level starts must be granted before this call.
    /// </summary>
    private void Start(string level, params BoostType[] held)
    {
        _game.Load(level);
        _game.RunUntilReady();
        foreach (BoostType type in held) Boosts.GrantBoosts(type, 2, isSeeded: false, isFree: true);
    }

    private static int Count(BoostType type) => BoostManager.GetBoostInventoryCount(type);

    /// <summary>
    /// Single also fails if the same boost has two buttons.
    /// </summary>
    private BoostButton Button(BoostType type) => _game.Host.Scenes.Root.GetAllBelow<BoostButton>().Single(button => button.boostType == type);

    private void Click(BoostType type)
    {
        Button(type).button.Click();
        _game.Run(0.1f);
    }

    /// <summary>
    /// Holds the touch for 0.05 seconds and lets go without running the game afterwards. Callers
    /// have to run it themselves before they see the effect of the release.
    /// </summary>
    private void Tap(Vector3 place)
    {
        _game.Touch(place, true);
        _game.Run(0.05f);
        _game.Touch(place, false);
    }

    private void FinishShot()
    {
        // Gives the shot time to begin, as canShoot could still be true from before it.
        _game.Run(0.5f);
        // Waits up to 2400 frames, which is 40 seconds of play, so a shot that hangs fails the
        // test instead of blocking it.
        for (int i = 0; i < 2400 && !Managers.boardManager.canShoot; i++) _game.Run(1f / 60f);
        Assert.True(Managers.boardManager.canShoot);
    }

    [Fact]
    public void A_button_lights_the_next_ball_and_takes_the_fire_back_until_it_is_fired()
    {
        _game.Load("metamap");
        // The level that introduces the ring of fire is recorded as played, so the boost is
        // available in level003 without its lesson.
        PersistedDataManager.instance.RecordLevelData(UnlockLevel, 5000, 1);
        Start("level003", BoostType.RingOfFire);
        Click(BoostType.RingOfFire);
        Assert.Equal((1, true), (Count(BoostType.RingOfFire), LoadedBall.ringOfFireEnabled));
        Click(BoostType.RingOfFire);
        // The second click undoes the first: the count goes from 1 back to 2 and the ball stops
        // burning.
        Assert.Equal((2, false), (Count(BoostType.RingOfFire), LoadedBall.ringOfFireEnabled));

        Click(BoostType.RingOfFire);
        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        _game.Run(0.3f);
        // The ball is already in flight, so this click must neither refund the fire nor spend
        // another one.
        Click(BoostType.RingOfFire);
        Assert.Equal(1, Count(BoostType.RingOfFire));
        FinishShot();
        Assert.False(LoadedBall.ringOfFireEnabled);
        Assert.False(Button(BoostType.RingOfFire).activateImage.ActiveSelf);

        Click(BoostType.RingOfFire);
        // The last one is at work: there is none left, and none to buy.
        BoostButton button = Button(BoostType.RingOfFire);
        Assert.Equal(("0", true, false), (button.counterText.Text, button.counterContainer.ActiveSelf, button.buyContainer.ActiveSelf));
        // The fire is lit but not fired, so quitting returns it and the count goes from 0 to 1.
        _game.Host.Quit();
        Assert.Equal(1, Count(BoostType.RingOfFire));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_new_boost_is_taught_with_one_and_the_rest_comes_with_the_victory()
    {
        Start(UnlockLevel);
        // Start was given no boosts, so this one comes from the lesson itself.
        Assert.Equal(1, Count(BoostType.RingOfFire));
        // Only the button answers now, and what it lit stays lit.
        int balls = Managers.boardManager.ballCount;
        // A tap on the board would normally fire. During the lesson the ball count has to stay the
        // same.
        Tap(Vector3.Zero);
        _game.Run(0.7f);
        Assert.Equal(balls, Managers.boardManager.ballCount);
        BoostButton button = Button(BoostType.RingOfFire);
        Tap(button.button.Node.Position);
        _game.Run(0.6f);
        Assert.True(LoadedBall.ringOfFireEnabled);
        // Outside the lesson a second press takes the fire back. Here it must change nothing, so
        // the count stays 0 and the ball stays lit.
        Tap(button.button.Node.Position);
        Assert.Equal((0, true), (Count(BoostType.RingOfFire), LoadedBall.ringOfFireEnabled));

        foreach (Peg peg in Managers.pegManager.FindPegsInRadius(default, 100f)) peg.OnCollision(null);
        Managers.boardManager.OnLevelComplete(true, "");
        _game.Run(0.7f);
        // The lesson's boost was used up, so both of these come from the victory.
        Assert.Equal(2, Count(BoostType.RingOfFire));
        Assert.Contains("2 ember balls", _game.Host.Scenes.FindComponent<TutorialText>()!.labels[0].Text);
        // The level counts as finished only after the player has tapped the words about the gift
        // away.
        Assert.False(Managers.boardManager.IsLevelFinished());
        Tap(Vector3.Zero);
        _game.Run(0.5f);
        Assert.True(Managers.boardManager.IsLevelFinished());
        Assert.Empty(_game.Problems);
    }

    /// <summary>The program is killed, or the player starts over, while the words about the gift hold the level open.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_victory_is_kept_with_its_gift_which_comes_once(bool isKilled)
    {
        Win();
        if (isKilled)
        {
            // Starts the game again straight from the open message, so the victory must already
            // have been saved.
            _game.Start();
        }
        else
        {
            Managers.boardManager.ShowPauseMenuDialog();
            _game.Host.Scenes.FindComponent<GUIInLevelPauseMenuDialog>()!.OnReplayButtonRelease();
            _game.Run(2f);
            Assert.Equal(UnlockLevel, _game.Host.Scenes.CurrentName);
        }
        // Score and unlocked next level must have survived the interruption.
        Assert.Equal((50000, false), (PersistedDataManager.instance.GetLevelMaxScore(UnlockLevel), PersistedDataManager.instance.IsLevelLocked("level006")));
        Win();
        // One from the lesson and two from the first victory make 3, and the second victory adds
        // none. Five lives show that neither the restart nor the replay cost one.
        Assert.Equal((3, 5), (Count(BoostType.RingOfFire), LifeManager.instance.GetLifeCount()));

        void Win()
        {
            Start(UnlockLevel);
            Managers.objectRegistry.primaryShooter.Shoot(true, true);
            Managers.objectivesManager.ForceSatisfyAllObjectives();
            Managers.playerScoreManager.score = 50000;
            // The game isn't run after this call, so the caller interrupts it while the level is
            // still held open.
            Managers.boardManager.OnLevelComplete(true, "");
        }
    }

    [Theory]
    [InlineData(4, 0)]
    [InlineData(5, 1)]
    public void Who_keeps_losing_is_reminded_and_gets_one(int losses, int held)
    {
        _game.Load("metamap");
        PersistedDataManager.instance.RecordLevelData(UnlockLevel, 5000, 1);
        // The losses are recorded before the level starts, because the reminder is decided by
        // then: four bring nothing, the fifth brings one boost.
        for (int i = 0; i < losses; i++) PersistedDataManager.instance.RecordLostLife("level003");
        Start("level003");
        Assert.Equal(held, Count(BoostType.RingOfFire));
        // The lesson still counts as done after four losses and is open again after five.
        Assert.Equal(held == 0, Button(BoostType.RingOfFire).IsPostLevelTutorialDone());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_burning_ball_hits_pegs_that_it_never_touches(bool isLitByGrimbul)
    {
        Start("level003", BoostType.RingOfFire);
        // More balls would touch pegs elsewhere.
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.NONE, false);
        if (isLitByGrimbul)
        {
            // Lights the ball by a master's power instead of the boost. The power takes effect at
            // the setup of a shot, so OnShotSetup is called by hand for the ball already loaded.
            MasterPower forge = Managers.masterPowersManager.GetMasterPower(MasterPowersManager.MasterPowerID.GOOD_GRIMBUL)!;
            forge.ActivatePower(null, null);
            forge.OnShotSetup();
        }
        else
        {
            Boosts.ActivateBoost(BoostType.RingOfFire);
        }
        Ball ball = LoadedBall;
        float farthest = 0f;
        // Measures from the ball to the peg at the moment of each hit and keeps the greatest
        // distance.
        Managers.pegManager.OnPegTouched += (peg, _) => farthest = MathF.Max(farthest, Vector3.Distance(ball.Node.Position, peg.Node.Position));
        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        FinishShot();
        // The lower bound shows that pegs were hit from farther away than contact, the upper one
        // that the fire's reach is limited.
        Assert.InRange(farthest, 1.2f, 4f);
    }

    [Fact]
    public void A_board_refills_only_after_a_real_shot()
    {
        Start("refill", BoostType.RockIt);
        Boosts.ActivateBoost(BoostType.RockIt);
        List<(BoardManager.State State, bool IsStrike)> states = [];
        // The strike flag is read inside the event, because it matters what listeners see at that
        // moment and not what holds after the shot.
        Managers.boardManager.OnStateChanged += state => states.Add((state, Boosts.IsLightningStrikeActive()));
        int pegs = Managers.pegManager.allPegsAndBricks.Count;
        Tap(Managers.pegManager.FindAllBluePegs()[0].Node.Position);
        _game.Run(0.5f);
        FinishShot();
        // Elements that move between shots must still know that the lightning was no shot.
        Assert.Equal([(BoardManager.State.RefillPegs, true), (BoardManager.State.ReadyToShoot, true)], states[^2..]);
        // The board does pass through RefillPegs, but the pegs that the lightning burst must not
        // have been replaced.
        Assert.True(Managers.pegManager.allPegsAndBricks.Count < pegs);
    }

    [Fact]
    public void Lightning_is_a_shot_that_costs_no_ball_and_gives_a_lit_fire_back()
    {
        Start("level003", BoostType.RingOfFire, BoostType.RockIt);
        Boosts.ActivateBoost(BoostType.RingOfFire);
        Boosts.ActivateBoost(BoostType.RockIt);
        // Lighting the fire took its count to 1. Calling the lightning returns it, so there are 2
        // again, while one RockIt is spent.
        Assert.Equal((2, 1), (Count(BoostType.RingOfFire), Count(BoostType.RockIt)));
        Assert.False(LoadedBall.ringOfFireEnabled);

        List<BoardManager.State> states = [];
        Managers.boardManager.OnStateChanged += states.Add;
        int balls = Managers.boardManager.ballCount;
        // The pegs may be worth enough points for a free ball.
        Managers.playerScoreManager.freeBallThresholds = [int.MaxValue];
        // A green peg would send balls, which may come back.
        Peg target = Managers.pegManager.FindAllBluePegs().First(peg => Managers.pegManager.FindPegsInRadius(peg.Node.Position, 2f).TrueForAll(static near => near.type != Peg.Type.Green));
        // The search is centred on the target and uses the radius expected of the blow, so this is
        // the number of hits a strike there has to make.
        int near = Managers.pegManager.FindPegsInRadius(target.Node.Position, 2f).Count;
        // It goes through jelly.
        target.GoopPeg();
        int hit = 0;
        Managers.pegManager.OnPegTouched += (_, _) => hit++;
        // A tap out here must not set off the strike, which has to remain available for the real
        // target.
        Tap(new Vector3(5.4f, 0f, 0f));
        _game.Run(0.5f);
        Assert.Equal(0, hit);
        // A ball that was fired meanwhile could end the level, and the lightning would be lost.
        _game.Press(_game.Host.Scenes.FindComponent<FireButton>()!.Node);
        _game.Run(0.5f);
        Tap(target.Node.Position);
        _game.Run(0.1f);
        // The blow falls with a delay: nothing is hit 0.1 seconds after the release, and
        // everything in reach is by 0.4.
        Assert.Equal(0, hit);
        _game.Run(0.3f);
        Assert.Equal(near, hit);
        Assert.True(Boosts.IsLightningStrikeActive());
        FinishShot();
        // The states are those of an ordinary shot, each passed through once.
        Assert.Equal([BoardManager.State.ShotInProgress, BoardManager.State.ShotComplete, BoardManager.State.ReadyToShoot], states);
        Assert.False(Boosts.IsLightningStrikeActive());
        Assert.Equal(balls, Managers.boardManager.ballCount);

        // The cannon has its taps back.
        Tap(Vector3.Zero);
        _game.Run(0.5f);
        // This tap fires a normal ball and costs one, which shows that the strike no longer
        // catches the touches.
        Assert.Equal(balls - 1, Managers.boardManager.ballCount);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_strike_that_loses_an_egg_leaves_the_board_to_the_offer()
    {
        _game.Load("last-offer", withIntro: true);
        _game.RunUntilReady();
        Boosts.GrantBoosts(BoostType.RockIt, 1, isSeeded: false, isFree: true);
        Boosts.ActivateBoost(BoostType.RockIt);
        BoardManager board = Managers.boardManager;
        Tap(Vector3.Zero);
        // The egg rolls on after the blow.
        board.shotCompleteLock.Acquire(this);
        _game.Run(0.5f);
        // The egg is lost while the lock holds the strike's shot open, so the loss and the end of
        // the strike compete for the next state.
        board.DroppedEgg();
        board.shotCompleteLock.Release(this);
        _game.Run(3f);
        // The offer has to win: the release must not load the cannon over it.
        Assert.Equal(BoardManager.State.AboutToLose, board.state);

        // Accepting the offer must lead to a loaded ball and also clear the strike, or the next
        // shot would still pass for lightning.
        board.OnPointOfLossResumeGame();
        FinishShot();
        Assert.NotNull(Managers.objectRegistry.primaryShooter.nextBall);
        Assert.False(Boosts.IsLightningStrikeActive());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_strike_that_bursts_a_green_peg_ends_with_its_last_ball_and_no_later_shot(bool somethingStillRolls)
    {
        Start("level003", BoostType.RockIt);
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.KASSO, false);
        Peg target = Managers.pegManager.FindAllBluePegs()[0];
        // Turns a blue peg green so that the strike is certain to set off the master's power,
        // which sends balls without the cannon having fired.
        target.type = Peg.Type.Green;
        Boosts.ActivateBoost(BoostType.RockIt);
        Tap(target.Node.Position);
        _game.Run(1f);
        // More, if other green pegs lie near.
        Assert.True(Managers.boardManager.GetActiveBallCount() >= 2);
        Assert.False(Managers.objectRegistry.primaryShooter.guideHitObject!.ActiveInTree);
        // Counts how often the next shot is set up. Exactly one setup may follow the strike,
        // however its last ball and the lock end.
        int setUps = 0;
        Managers.boardManager.OnShotSetup += () => setUps++;
        if (somethingStillRolls) Managers.boardManager.shotCompleteLock.Acquire(this);
        // Runs up to 80 steps of half a second, 40 seconds in all, and stops early once the balls
        // are gone or a setup has come.
        for (int i = 0; i < 80 && Managers.boardManager.GetActiveBallCount() > 0 && setUps == 0; i++) _game.Run(0.5f);
        // Called in both cases. Where the lock was never taken, there is nothing for it to give
        // up.
        Managers.boardManager.shotCompleteLock.Release(this);
        FinishShot();
        _game.Run(3f);
        Assert.Equal(1, setUps);

        // An ordinary miss follows, to show that nothing left over from the strike sets up this
        // shot a second time.
        setUps = 0;
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        _game.Run(0.1f);
        // The coin takes its time.
        Managers.boardManager.BallFinished(Managers.boardManager.GetBallList()[0]);
        _game.Run(8f);
        Assert.Equal(1, setUps);
    }

    [Fact]
    public void A_strike_bursts_a_barrel()
    {
        Start("barrels", BoostType.RockIt);
        ExplodingBarrel barrel = _game.Host.Scenes.FindComponent<ExplodingBarrel>()!;
        Boosts.ActivateBoost(BoostType.RockIt);
        Tap(barrel.Node.Position);
        // Long enough for the delayed blow to land.
        _game.Run(0.5f);
        Assert.True(barrel.Exploded);
    }

    [Fact]
    public void A_strike_on_a_green_peg_arms_the_power_though_there_is_no_ball()
    {
        Start("level003", BoostType.RockIt);
        MasterPower blast = Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.BLUE_YOURSELF, false)!;
        Peg target = Managers.pegManager.FindAllBluePegs()[0];
        target.type = Peg.Type.Green;
        Boosts.ActivateBoost(BoostType.RockIt);
        Tap(target.Node.Position);
        _game.Run(0.5f);
        // A green peg usually bursts while a ball is in play. Here the power has to become active,
        // without logging a problem, although none was fired.
        Assert.True(blast.IsActive());
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Burning_balls_begin_by_themselves_and_last_the_whole_level()
    {
        _game.Load("metamap");
        // Granted on the map, before the level is loaded, because this boost is used up at the
        // start of a level and not by a click.
        Boosts.GrantBoosts(BoostType.PyroBall, 1, isSeeded: false, isFree: true);
        Start("level003");
        Assert.Equal(0, Count(BoostType.PyroBall));
        Ball ball = LoadedBall;
        Assert.True(ball.ringOfFireEnabled);
        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        // Lasts at most 30 seconds of play. The ball may vanish during the loop, and the null that
        // results then counts as no visible streak.
        for (int i = 0; i < 1800 && Managers.boardManager.GetActiveBallCount() > 0; i++)
        {
            // An ordinary ball's streak would veil the flames.
            Assert.NotEqual(true, ball.Alive()?.Node.GetBelow<TrailRenderer>()?.Enabled);
            _game.Run(1f / 60f);
        }
        FinishShot();
        // This is the ball after the one fired, and it burns without a second boost being spent.
        Assert.True(LoadedBall.ringOfFireEnabled);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Who_closes_the_window_keeps_the_fire_that_he_has_not_fired()
    {
        Start("level003", BoostType.RingOfFire);
        Boosts.ActivateBoost(BoostType.RingOfFire);
        Assert.Equal(1, Count(BoostType.RingOfFire));
        _game.Host.Quit();
        // Looks into the save file and not the running game: the refund must have been written on
        // quitting, making 2 out of the remaining 1.
        Assert.Contains(_game.SaveFile["inventory"]!.AsArray(), static item => ((string)item!).StartsWith("Boosts|RingOfFire|2|"));
    }

    [Fact]
    public void Only_the_player_lights_a_rainbow_ball_and_only_in_a_duel()
    {
        Start("level003", BoostType.RainbowBall);
        Assert.False(Boosts.CanActivateBoost(BoostType.RainbowBall));
        // In a duel the two boosts trade places: the rainbow ball becomes available and the ring
        // of fire is refused.
        Managers.bossBattleManager.isBossBattleActive = true;
        Assert.False(Boosts.CanActivateBoost(BoostType.RingOfFire));
        Boosts.ActivateBoost(BoostType.RainbowBall);
        // The rainbow ball uses the same flag as the ring of fire, so taking it back must clear
        // that flag as well as restore the count to 2.
        Assert.True(LoadedBall.ringOfFireEnabled);
        Boosts.DeactivateBoost(BoostType.RainbowBall);
        Assert.Equal((2, false), (Count(BoostType.RainbowBall), LoadedBall.ringOfFireEnabled));
    }
}
