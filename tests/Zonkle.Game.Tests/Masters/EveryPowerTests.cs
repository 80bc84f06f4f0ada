/*
 * Plays whole games with every master except NONE and the boss's own, to show that none of them
 * leaves the board stuck. Everybody supplies the masters, Create builds the level, and Play keeps
 * firing until a condition holds or its time is up. One test plays a duel, another restores a
 * snapshot in the middle of a game before playing on. The last two compare what a green peg gives
 * with and without the boost for Masters, using the sum that GiftOf returns.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Board;
using MasterPowerID = Zonkle.Game.Masters.MasterPowersManager.MasterPowerID;

namespace Zonkle.Game.Tests.Masters;

/// <summary>No power may bring a game to a stop, wherever it works.</summary>
public sealed class EveryPowerTests
{
    /// <summary>
    /// In seconds as Play counts them: 0.1 for each pass, though a pass that fires runs 0.2, so a
    /// game may really last longer than this.
    /// </summary>
    private const float LongestGame = 400f;

    public static TheoryData<MasterPowerID> Everybody
    {
        get
        {
            // The masters are read while a game exists. The collection expression copies them at
            // once, so nothing is read after the game is disposed.
            using var game = new TestGame();
            return [.. KnownMasters.All.Select(static master => master.masterPowerID).Except([MasterPowerID.NONE, MasterPowerID.EVIL_ORVIK])];
        }
    }

    [Theory]
    [MemberData(nameof(Everybody))]
    public void A_duel_comes_to_its_end(MasterPowerID master)
    {
        using TestLevel level = Create(balls: 4, orange: 12, """ "BossBattleManager": { "isBossBattleActive": true, "timeToSpendAiming": 0.1, "shotRefinementIterations": 5 } """);
        Managers.masterPowersManager.SetCurrentMaster(master, false);
        PlayToTheEnd(level);
        Assert.Equal(master, Managers.bossBattleManager.playerMasterPower?.masterPowerID);
        Assert.Empty(level.Game.Problems);
    }

    [Theory]
    [MemberData(nameof(Everybody))]
    public void A_board_that_is_put_back_plays_on_to_its_end(MasterPowerID master)
    {
        // More orange pegs than the first shot bursts: after a victory nothing can be put back.
        using TestLevel level = Create(balls: 10, orange: 12);
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.SetCurrentMaster(master, false);
        level.Game.RunUntilReady();
        bool isPutBack = false;
        Managers.serializationManager.OnStateSnapshotRestored += () => isPutBack = true;
        int shots = 0;
        // Subscribed after the first set-up, so a count above 0 means that the board has been
        // prepared for a following shot.
        Managers.boardManager.OnShotSetup += () => shots++;
        // Armed while a ball flies, for the next shots too.
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        level.Game.Run(0.5f);
        powers.ActivateCurrentPower(level.Pegs.First(peg => peg.type == Peg.Type.Green), null);
        // Both conditions are needed: the state alone could belong to the time before the shot has
        // been dealt with.
        Play(level, () => shots > 0 && Managers.boardManager.state == BoardManager.State.ReadyToShoot);
        Managers.serializationManager.RestoreStateSnapshot(Managers.boardManager.lastShotSnapshotID);
        level.Game.Run(1f);
        // Without this check a restore that did nothing would pass unnoticed, since the game would
        // simply play on.
        Assert.True(isPutBack);
        PlayToTheEnd(level);
        Assert.Empty(level.Game.Problems);
    }

    [Theory]
    [MemberData(nameof(Everybody))]
    public void The_boost_for_Masters_gives_more_of_every_power(MasterPowerID master) => Assert.True(GiftOf(master, isSuper: true) > GiftOf(master, isSuper: false));

    [Fact]
    public void The_boost_for_Masters_is_no_help_for_a_boss() =>
        Assert.Equal(GiftOf(MasterPowerID.EVIL_ORVIK, isSuper: false), GiftOf(MasterPowerID.EVIL_ORVIK, isSuper: true));

    /// <summary>What a green peg brings: turns, balls and puffers.</summary>
    private static int GiftOf(MasterPowerID master, bool isSuper)
    {
        using TestLevel level = Create(balls: 5, orange: 3);
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.SetCurrentMaster(master, false);
        level.Game.RunUntilReady();
        // Has to come before the activation, which is where the boost makes its difference.
        powers.SetSuperMasterEnabled(isSuper);
        powers.ActivateCurrentPower(level.Pegs.First(peg => peg.type == Peg.Type.Green), null);
        // Long enough for delayed gifts: KASSO's peg, for one, bursts between 0.15 and 0.27
        // seconds after it is lit.
        level.Game.Run(0.3f);
        // Turns, balls and puffers are added up although they are different things, because the
        // sum is compared only with that of the same master. Whichever kind a power gives, more of
        // it raises the sum.
        return powers.currentMasterPower!.turnsLeftWithMasterPower + Managers.boardManager.GetActiveBallCount()
            + Managers.objectRegistry.levelObjects.GetAllBelow<BaddieTimebomb>().Count;
    }

    /// <summary>
    /// The settings are spliced in between braces, so the empty default still gives a valid, empty
    /// object.
    /// </summary>
    private static TestLevel Create(int balls, int orange, string settings = "") => new($$"""
        { "name": "Test", "balls": {{balls}}, "orange": {{orange}}, "green": 8, "stars": [1, 2, 3],
          "layout": [ { "id": "grid", "position": [0, -1.5], "grid": { "columns": 8, "rows": 6, "width": 9, "height": 7, "shift": "RIGHT" } } ],
          "settings": { {{settings}} } }
        """);

    private static void PlayToTheEnd(TestLevel level) => Play(level, () => Managers.boardManager.state == BoardManager.State.LevelFinished);

    /// <summary>Fires whatever cannon is ready, a little farther round each time.</summary>
    private static void Play(TestLevel level, Func<bool> isEnough)
    {
        BoardManager board = Managers.boardManager;
        int shots = 0;
        // Has no end condition of its own: it is left by the return below or by the assertion,
        // whose message tells where the game got stuck.
        for (float seconds = 0f; ; seconds += 0.1f)
        {
            Assert.True(seconds < LongestGame, $"{board.state}, {board.ballCount} balls left, {board.GetBallList().Count} in play, lock {board.shotCompleteLock.IsLocked()}, finale {Managers.feverManager.state}");
            level.Game.Run(0.1f);
            if (isEnough()) return;
            // Time goes on, but nothing is fired while the cannon is not ready, the boss is aiming
            // or the finale runs.
            if (!board.canShoot || Managers.bossBattleManager.isBossControllingShooter || Managers.feverManager.IsFeverModeActive()) continue;
            Shooter cannon = Managers.objectRegistry.activeShooter;
            // Gives whole angles from -45 to 44 that jump about: shots 0, 1, 2 and 3 go to -45,
            // -8, 29 and -24. In other states that allow a shot the angle is left as it is.
            if (board.state == BoardManager.State.ReadyToShoot) cannon.rotationPoint.LocalAngle = shots * 37 % 90 - 45;
            level.Game.Run(0.1f);
            // A refused shot is not counted, so the next try uses the same angle.
            if (cannon.Shoot(true, true)) shots++;
        }
    }
}
