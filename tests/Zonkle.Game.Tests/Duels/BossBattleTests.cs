/*
 * Tests duels, in which the player and a computer-controlled boss take turns at one cannon: who
 * begins, how balls are shared, what a miss costs, when a duel is decided and how a scripted
 * defeat runs. CreateDuel builds a small level from JSON, Begin fixes who starts and runs until a
 * shot is possible, and EndShot passes through a shot's states without firing a ball. Most rules
 * are tested by writing scores, ball counts or states straight into the managers; one test lets
 * the boss aim and fire by himself.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Duels;
using Zonkle.Game.Masters;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Scoring.Meters;
using Zonkle.Game.Tests.Board;
using Zonkle.Progress;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Tests.Duels;

public sealed class BossBattleTests : IDisposable
{
    /// <summary>
    /// Created anew for each test with the default settings. Tests that need other settings build a
    /// second level of their own beside it.
    /// </summary>
    private readonly TestLevel _level = CreateDuel("");

    /// <summary>
    /// Looked up through Managers at each use, so after a test has created its own level this is
    /// the duel of that newer one, not of _level.
    /// </summary>
    private static BossBattleManager Duel => Managers.bossBattleManager;

    private static BoardManager Board => Managers.boardManager;

    public void Dispose() => _level.Dispose();

    /// <summary>
    /// The settings are pasted in right after timeToSpendAiming. They may start with a comma to add
    /// a field to BossBattleManager, or with a closing brace to open the settings of another
    /// manager; the last brace must be left out, as the template supplies it. The aiming time of
    /// 0.1 keeps the boss's turns short.
    /// </summary>
    private static TestLevel CreateDuel(string settings, Action<TestGame>? prepare = null) => new($$"""
        { "name": "Test", "balls": 10, "orange": 3, "stars": [1, 2, 3],
          "layout": [ { "id": "ring", "circle": { "radius": 2, "count": 12 } } ],
          "settings": { "BossBattleManager": { "isBossBattleActive": true, "timeToSpendAiming": 0.1 {{settings}} } } }
        """, prepare);

    /// <summary>
    /// Advances _level's own game only. A test with a second level has to run that level's game
    /// instead.
    /// </summary>
    private void RunUntil(Func<bool> isSo) => _level.Game.RunUntil(isSo);

    private void Begin(bool isPlayerFirst)
    {
        // A probability of 1 or 0 takes chance out of the draw. It must be set before time runs,
        // because the draw happens on the way to the first shot.
        Duel.probabilityPlayerGoesFirst = isPlayerFirst ? 1f : 0f;
        // canShoot also becomes true when the boss has the cannon, so this ends in either case.
        RunUntil(() => Board.canShoot);
    }

    /// <summary>
    /// No ball flies, so no orange peg is hit and the shot counts as a miss, which costs the side
    /// that took it a quarter of its score.
    /// </summary>
    private void EndShot()
    {
        Board.SetState(BoardManager.State.ShotInProgress);
        Board.SetState(BoardManager.State.ShotComplete);
    }

    [Fact]
    public void A_duel_waits_for_who_goes_first_and_each_side_owns_half_the_balls()
    {
        Assert.Equal(BoardManager.State.BeforeFirstShot, Board.state);
        Assert.Equal("5", Managers.objectRegistry.yourBallCounterText!.Text);
        Assert.Equal("5", Managers.objectRegistry.bossBallCounterText!.Text);
        Assert.Equal(MasterPowersManager.MasterPowerID.ORVIK, Duel.playerMasterPower?.masterPowerID);
        Assert.Equal(MasterPowersManager.MasterPowerID.EVIL_ORVIK, Duel.bossMasterPower?.masterPowerID);
        // Ten balls in the level make five turns for each side.
        Assert.Equal(5, Duel.aiTurnsRemaining);
        Assert.Equal(1, _level.Count(Peg.Type.Green));

        Begin(isPlayerFirst: true);
        Assert.False(Duel.isBossControllingShooter);
        Assert.Empty(_level.Game.Problems);
    }

    [Fact]
    public void Above_a_duel_each_side_has_a_meter_with_its_name_and_without_stars()
    {
        // More than three stars' worth: the player's meter must stay as it is.
        Begin(isPlayerFirst: true);
        Managers.playerScoreManager.score = 50_000;
        _level.Game.Run(0.5f);
        foreach ((StarMeter meter, string name) in ((StarMeter, string)[])[(Managers.objectRegistry.starMeter, "YOU"), (Managers.objectRegistry.bossScoreMeter!.Require<StarMeter>(), "EVIL ORVIK")])
        {
            Assert.True(meter.bossBattleBackground!.ActiveInTree);
            Assert.Equal(name, meter.bossBattleText!.Text);
            Assert.DoesNotContain(meter.markers, static star => star.ActiveInTree);
        }
    }

    /// <summary>
    /// NONE leaves the player without a Master, and EVIL_ORVIK is the one the boss plays himself.
    /// The pasted text closes the duel's settings and opens those of MasterPowersManager.
    /// </summary>
    [Theory]
    [InlineData("NONE")]
    [InlineData("EVIL_ORVIK")]
    public void A_duel_without_a_Master_for_the_player_or_against_his_own_is_refused_before_it_begins(string master)
    {
        using TestLevel level = CreateDuel($$""" }, "MasterPowersManager": { "defaultMasterPowerID": "{{master}}" """);
        level.Game.Run(5f);
        Assert.Equal(BoardManager.State.BeforeFirstShot, Board.state);
        // Exactly one problem is reported in five seconds, so the refusal is not repeated with
        // each frame.
        Assert.Contains("'master'", Assert.Single(level.Game.Problems).Text);
    }

    [Fact]
    public void A_finger_that_stays_on_the_board_doesnt_magnify_the_bosss_aim()
    {
        // Long enough that the boss is still aiming three seconds after he takes over; with the
        // usual 0.1 his shot would be gone by then.
        Duel.timeToSpendAiming = 5f;
        Begin(isPlayerFirst: true);
        Node magnified = _level.Game.Host.Scenes.FindComponent<GuideHitFollower>()!.renderSurface.Node;
        _level.Game.Touch(new Vector3(0f, -1f, 0f), isDown: true);
        _level.Game.Run(1.5f);
        // The magnifier must first be seen to work for the player, or its absence in the boss's
        // turn would prove nothing.
        Assert.True(magnified.ActiveSelf);

        Duel.SwitchControl(toPlayer: false);
        _level.Game.Run(3f);
        Assert.True(Board.canShoot);
        Assert.False(magnified.ActiveSelf);
    }

    [Fact]
    public void Each_side_owns_half_of_the_balls_that_the_tunables_give()
    {
        using TestLevel level = CreateDuel("", static game => game.UseTunables(static data => data["shotCounts"] = JsonNode.Parse("""{ "data": { "Test": 6 } }""")));
        // The tunables give 6 balls to the level named "Test", which overrides the 10 in its JSON:
        // three for each side.
        Assert.Equal(BoardManager.State.BeforeFirstShot, Board.state);
        Assert.Equal(("3", "3"), (Managers.objectRegistry.yourBallCounterText!.Text, Managers.objectRegistry.bossBallCounterText!.Text));
        Assert.Equal(3, Duel.aiTurnsRemaining);
    }

    [Theory]
    [InlineData(3, "2 balls left")]
    [InlineData(1, "Last ball!")]
    public void The_player_hears_how_many_of_the_last_balls_are_his(int balls, string expected)
    {
        Begin(isPlayerFirst: false);
        // Turns alternate and the next one is the player's. Of three balls he gets the first and
        // the third, so he hears of two; a single one is his last.
        Board.SetBallCount(balls);
        Board.SetState(BoardManager.State.ShotInProgress);
        // Otherwise the boss pays for a bad shot, which would be told in its place.
        Managers.pegManager.redPegsAndBricks[0].OnCollision(null);
        Board.SetState(BoardManager.State.ShotComplete);
        Board.SetupNextShot();
        // That it's his turn is told only then.
        RunUntil(() => IsShown(expected) || IsShown("Your turn!"));
        Assert.True(IsShown(expected));

        bool IsShown(string words) => _level.Game.Host.Scenes.FindComponents<TextRenderer>().Exists(text => text.Node.ActiveInTree && text.Text == words);
    }

    [Fact]
    public void Each_turn_is_heard_and_the_last_orange_peg_is_no_miss()
    {
        var posted = new List<string>();
        ((SilentSound)_level.Game.Host.Sound).Posted += posted.Add;
        // The listener is attached before the duel begins, because the first turn is announced
        // during Begin.
        Begin(isPlayerFirst: true);
        Duel.SwitchControl(false);
        Duel.SwitchControl(true);
        Board.SetState(BoardManager.State.ShotInProgress);
        // The copy keeps the loop valid if a hit changes the manager's list.
        foreach (Peg peg in Managers.pegManager.redPegsAndBricks.ToArray()) peg.OnCollision(null);
        // This zoom would sound like a miss, but with the last orange peg hit it must stay silent:
        // the expected list ends with the hit.
        Managers.soundManager.HandleCameraZoom(FeverManager.State.MissZoomOut);
        Assert.Equal(["Play_Your_Turn", "Play_Boss_Turn", "Play_Your_Turn", "Play_Last_Peg_Hit"],
            posted.Where(static name => name.EndsWith("_Turn") || name is "Play_Last_Peg_Hit" or "Play_Camera_Zoom_Out_Miss"));
    }

    [Fact]
    public void Lightning_on_the_last_orange_peg_ends_the_duel()
    {
        Begin(isPlayerFirst: true);
        // Leaves one orange peg, which the lightning then has to strike.
        foreach (Peg peg in Managers.pegManager.redPegsAndBricks.Skip(1).ToArray()) peg.OnCollision(null);
        SharedManagers.boostManager.GrantBoosts(Boost.BoostType.RockIt, 1, isSeeded: false, isFree: true);
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.RockIt);
        Vector3 last = Managers.pegManager.redPegsAndBricks[0].Node.Position;
        _level.Game.Touch(last, true);
        // Press and release at the peg's place aim the boost and set it off.
        _level.Game.Touch(last, false);
        RunUntil(Board.IsLevelFinished);
    }

    [Fact]
    public void The_boss_aims_fires_and_hands_the_cannon_over()
    {
        Begin(isPlayerFirst: false);
        Assert.True(Duel.isBossControllingShooter);
        // Power and cannon change hands together: the current power is the boss's now and must be
        // the player's again after the shot.
        Assert.Equal(MasterPowersManager.MasterPowerID.EVIL_ORVIK, Managers.masterPowersManager.currentMasterPowerID);

        RunUntil(() => Board.state == BoardManager.State.ShotInProgress);
        // The boss's ball comes out of the common stock of ten; his own turns are counted
        // separately, from five down to four.
        Assert.Equal(9, Board.ballCount);
        RunUntil(() => Board.canShoot);
        Assert.False(Duel.isBossControllingShooter);
        Assert.Equal(MasterPowersManager.MasterPowerID.ORVIK, Managers.masterPowersManager.currentMasterPowerID);
        Assert.Equal((1, 4), (Duel.aiTurnsTaken, Duel.aiTurnsRemaining));
        Assert.True(Managers.bossScoreManager!.runningTotalScore > 0);
        Assert.Equal(0, Managers.playerScoreManager.runningTotalScore);

        _level.Game.Run(5f);
        // Five idle seconds show that the boss does not fire in the player's turn.
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
        Assert.Empty(_level.Game.Problems);
    }

    [Theory]
    [InlineData(1_000_000, true)]
    [InlineData(0, false)]
    public void A_boss_who_is_behind_boils_with_rage(int score, bool isAngry)
    {
        Begin(isPlayerFirst: false);
        RunUntil(() => Board.state == BoardManager.State.ShotInProgress);
        RunUntil(() => Board.canShoot);
        // Set in the player's turn. His empty shot then costs him a quarter, but 750,000 still
        // leaves the boss far behind, while a score of 0 stays at 0.
        Managers.playerScoreManager.score = score;
        EndShot();
        Board.SetupNextShot();
        Assert.True(Duel.isBossControllingShooter);
        Assert.Equal(isAngry, Managers.objectRegistry.primaryShooter.Get<ShooterCharacter>()!.GetCharacterAnimation()!.Node.Require<AnimationPlayer>().IsPlaying("angry"));
    }

    /// <summary>
    /// The cost is taken in whole points: a quarter of 7 is 1.75, of which 1 is deducted, so 6
    /// remain.
    /// </summary>
    [Theory]
    [InlineData(1000, 750)]
    [InlineData(7, 6)]
    [InlineData(0, 0)]
    public void A_shot_without_an_orange_peg_costs_a_quarter(int before, int after)
    {
        Begin(isPlayerFirst: true);
        Managers.playerScoreManager.score = before;
        Managers.bossScoreManager!.score = 500;
        EndShot();
        Assert.Equal(after, Managers.playerScoreManager.runningTotalScore);
        // The miss is charged to the side that shot, so the boss keeps his 500.
        Assert.Equal(500, Managers.bossScoreManager.runningTotalScore);

        // A rescue from the brink completes the shot once more.
        Board.SetState(BoardManager.State.AboutToLose);
        Board.SetState(BoardManager.State.ShotComplete);
        Assert.Equal(after, Managers.playerScoreManager.runningTotalScore);

        // So do the balls of a late burst.
        EndShot();
        Assert.Equal(after, Managers.playerScoreManager.runningTotalScore);
    }

    [Fact]
    public void Orange_pegs_of_both_sides_raise_one_multiplier()
    {
        Begin(isPlayerFirst: true);
        foreach (Peg peg in _level.Pegs.Where(static peg => peg.type == Peg.Type.Red).ToArray()) peg.ForceTouchedState(true);
        int reached = Managers.playerScoreManager.GetMultiplier();
        Assert.True(reached > 1);
        Duel.SwitchControl(false);
        // scoreManager stands for the side whose turn it is. After the switch it is the boss's,
        // yet it shows the multiplier that the player's turn has reached.
        Assert.Equal(reached, Managers.scoreManager.GetMultiplier());
        Assert.Same(Managers.bossScoreManager, Managers.scoreManager);
    }

    [Fact]
    public void The_fever_meter_moves_with_the_first_orange_peg()
    {
        Begin(isPlayerFirst: true);
        // With each turn a side's score begins to listen to the pegs anew, after the meter.
        Duel.SwitchControl(false);
        // Two switches bring the control back to the player, so the peg below is touched in his
        // turn.
        Duel.SwitchControl(true);
        Node head = Managers.objectRegistry.feverMeter.meterBar;
        float start = head.LocalPosition.X;
        _level.Pegs.First(static peg => peg.type == Peg.Type.Red).ForceTouchedState(true);
        _level.Game.Run(1f);
        Assert.True(head.LocalPosition.X > start);
    }

    [Theory]
    [InlineData(500, 500, true)]
    [InlineData(499, 500, false)]
    public void The_higher_total_wins_and_a_tie_is_the_players(int player, int boss, bool isWon)
    {
        bool? won = null;
        Board.OnLevelEnded += (outcome, _) => won = outcome;
        // Switched on before the scores are compared, because the test reads the line written
        // about them.
        ZDebug.IsVerbose = true;
        Managers.playerScoreManager.score = player;
        Managers.bossScoreManager!.score = boss;
        Assert.True(Duel.CompareScores());
        RunUntil(Board.IsLevelFinished);
        Assert.Equal(isWon, won);
        Assert.Contains($"Player scored {player}, computer scored {boss}", _level.Game.Written.Select(static entry => entry.Text));
        // Both totals lie far above the level's star thresholds of 1, 2 and 3, so the 0 after a
        // defeat comes from the outcome and not from the score.
        Assert.Equal(isWon ? 3 : 0, PersistedDataManager.instance.GetLevelMaxStars("level001"));
    }

    /// <summary>The victory is saved at that moment, while the pegs still crumble.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_duel_is_won_once_nobody_else_can_score(bool isPlayersShot)
    {
        Begin(isPlayersShot);
        Board.SetState(BoardManager.State.ShotInProgress);
        foreach (Peg peg in Managers.pegManager.redPegsAndBricks.ToArray()) peg.ForceTouchedState(true);
        Managers.playerScoreManager.score = 1_000_000;
        _level.Game.Run(1f / 60f);
        // With all orange pegs gone and the player far ahead, his own shot decides the duel at
        // once. During the boss's shot it stays open, since that ball can still score, and is won
        // only when the shot is complete.
        Assert.Equal(isPlayersShot, Board.hasWon);
        Board.SetState(BoardManager.State.ShotComplete);
        _level.Game.Run(1f / 60f);
        Assert.True(Board.hasWon);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Where_the_story_wants_a_defeat_the_bosss_power_works_for_each_of_its_shots(bool isPlayerFirst)
    {
        using TestLevel story = CreateDuel(""", "scriptedLossParams": { "isScriptedLoss": true, "bossShotRefinementRange": 20 }""");
        // Begin is not used here, as it would run _level's game instead of the story's.
        Duel.probabilityPlayerGoesFirst = isPlayerFirst ? 1f : 0f;
        story.Game.RunUntil(() => Board.canShoot);
        if (isPlayerFirst)
        {
            // If the player starts, the boss's power must stay inactive until the turn has passed
            // to him.
            Assert.False(Duel.bossMasterPower!.IsActive());
            EndShot();
            Board.SetupNextShot();
        }
        Assert.True(Duel.isBossControllingShooter);
        Assert.True(Duel.bossMasterPower!.IsActive());
        // Two shots make a full round, the boss's and the player's, and end at the boss's next
        // turn, where his power must be active once more.
        for (int shot = 0; shot < 2; shot++)
        {
            EndShot();
            Board.SetupNextShot();
        }
        Assert.True(Duel.bossMasterPower.IsActive());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_the_level_lends_the_player_is_of_no_use_to_the_boss(bool isPlayerFirst)
    {
        // Set before the first turn is given out. The super guide then exists when the player
        // starts and is missing when the boss does.
        Managers.masterPowersManager.activateForEntireLevel = true;
        Begin(isPlayerFirst);
        Assert.Equal(isPlayerFirst, Managers.masterPowersManager.superGuide is not null);
    }

    [Fact]
    public void Where_the_story_wants_a_defeat_the_boss_ends_ahead_whatever_he_must_do_for_it()
    {
        using TestLevel story = CreateDuel(""", "scriptedLossParams": { "isScriptedLoss": true }""");
        bool? won = null;
        Board.OnLevelEnded += (outcome, _) => won = outcome;
        Managers.playerScoreManager.score = 52_300;
        Managers.bossScoreManager!.score = 50_000;
        Assert.True(Duel.CompareScores());
        // Gives the boss time to catch up. He starts 2,300 points behind and ends at 53,000, which
        // is 700 ahead of the player's 52,300.
        story.Game.Run(4f);
        Assert.Equal(53_000, Managers.bossScoreManager.runningTotalScore);
        Assert.False(Duel.hasPlayerWon);
        // The story goes on all the same.
        Assert.True(won);
    }
}
