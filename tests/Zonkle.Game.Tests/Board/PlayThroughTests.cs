/*
 * Plays each level of the shared list from start to finish with random shots, as a broad check
 * that no turn hangs and no problem is reported. Between shots it runs the game in small steps,
 * dismissing dialogs and lessons that would wait for a player, until the player can shoot or the
 * level is over.
 */
using Zonkle.Engine.Randomness;
using Zonkle.Game.Board;
using Zonkle.Game.Tests.Board.Levels;
using Zonkle.Screens.Lessons;
using Zonkle.Screens.LevelStart;

namespace Zonkle.Game.Tests.Board;

public sealed class PlayThroughTests
{
    private const int Balls = 3;
    /// <summary>
    /// Counted in game seconds, summed from the steps of 0.1, not in real time.
    /// </summary>
    private const float LongestTurn = 120f;

    /// <summary>
    /// canShoot alone isn't enough, since a boss can hold the shooter.
    /// </summary>
    private static bool IsPlayersTurn => Managers.boardManager.canShoot && !Managers.bossBattleManager.isBossControllingShooter;

    /// <summary>Fires anywhere until the level is over: no turn may hang, nothing may go wrong.</summary>
    [Theory]
    [MemberData(nameof(BoardRoomTests.Levels), MemberType = typeof(BoardRoomTests))]
    public void Every_level_comes_to_its_end(string scene)
    {
        using var game = new TestGame();
        // The fixed seed repeats the same aims, so a failing shot can be reproduced.
        var aim = new RandomSource(7);
        game.Load(scene);
        Managers.boardManager.SetBallCount(Balls);
        // The loop has no limit of its own: it ends when the level is finished, which the small
        // ball count brings near.
        for (int shot = 0; ; shot++)
        {
            for (float seconds = 0f; !IsPlayersTurn && !Managers.boardManager.IsLevelFinished(); seconds += 0.1f)
            {
                Assert.True(seconds < LongestTurn, $"Shot {shot} hangs in {Managers.boardManager.state}.");
                game.Host.Scenes.FindComponent<StageRemixSpinDialog>()?.OnSpinButtonRelease();
                EndLesson();
                game.Run(0.1f);
            }
            Assert.Empty(game.Problems);
            if (Managers.boardManager.IsLevelFinished()) return;
            // A lesson may be active even when the waiting loop had nothing to wait for.
            EndLesson();
            Managers.objectRegistry.primaryShooter.Rotate(aim.Range(-60f, 60f), true);
            Assert.True(Managers.objectRegistry.primaryShooter.Shoot(false, false));
            game.Run(1f);
        }

        void EndLesson() => game.Host.Scenes.FindComponents<TutorialHandler>().FirstOrDefault(static lesson => lesson.IsTutorialActive())?.GoToNextState();
    }
}
