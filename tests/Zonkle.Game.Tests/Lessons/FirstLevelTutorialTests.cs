/*
 * Plays the first level's lesson in both its forms: the one where the player has to aim and fire
 * himself, and the demonstration that borrows the cannon. The constructor loads the level and
 * notes the number of balls, and the tests compare with it to see whether a shot was fired. Tap
 * and Drag touch the board at fixed places and let time pass between the touches, because gestures
 * are told apart by distance and duration.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Progress.Levels;
using Zonkle.Screens.Lessons;

namespace Zonkle.Game.Tests.Lessons;

public sealed class FirstLevelTutorialTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly int _balls;

    public FirstLevelTutorialTests()
    {
        _game.Load(LevelManager.FirstLevelTutorial);
        _balls = Managers.boardManager.ballCount;
    }

    private static FirstLevelTutorial Lesson => Managers.objectRegistry.levelObjects.GetBelow<FirstLevelTutorial>()!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_player_must_aim_before_he_can_fire()
    {
        _game.RunUntilReady();
        Assert.True(Lesson.swipeHand.ActiveInTree);
        // Sets the aim to a known angle, so that what follows depends on the drags below.
        Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle = 0f;

        Tap();
        Assert.Equal(_balls, Managers.boardManager.ballCount);
        // Half a unit is too short to count as aiming: the swiping hand stays and firing remains
        // locked.
        Drag(0.5f);
        Assert.True(Lesson.swipeHand.ActiveInTree);

        // A pause gives the board its gestures back.
        Managers.objectRegistry.touchTarget.OnPause(true);
        Managers.objectRegistry.touchTarget.OnPause(false);
        // The end of the pause must not unlock firing, so this tap costs no ball either.
        Tap();
        Assert.Equal(_balls, Managers.boardManager.ballCount);

        // Four units are enough. The lesson moves from the swiping hand to the tapping ones, and
        // the next tap fires.
        Drag(4f);
        Assert.False(Lesson.swipeHand.ActiveInTree);
        Assert.True(Lesson.tapHands.ActiveInTree);
        Tap();
        _game.Run(0.5f);
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);
        Assert.False(Lesson.bgGlow.ActiveInTree || Lesson.tapHands.ActiveInTree);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_board_gets_its_cannon_back_from_the_demonstration(bool isCutShort)
    {
        float Depth() => Managers.objectRegistry.primaryShooter.Node.Position.Z;
        float before = Depth();
        // Chooses the demonstration. It has to be set before the level is ready, as the lesson
        // begins then.
        Lesson.ApplyABTestVariables(new() { ["use_active_input_fue_tutorial"] = "false" });
        _game.RunUntilReady();
        _game.Run(0.7f);
        // The demonstration moves the cannon by 6 along Z. The last argument compares to three
        // decimals.
        Assert.Equal(before - 6f, Depth(), 3);

        if (isCutShort)
        {
            // Removing the lesson halfway must give the cannon back just as its regular end does.
            _game.Host.Destroy(Lesson.Node);
        }
        else
        {
            Tap();
            // One tap is not enough to end it: the cannon is still away and its fire point hidden.
            Assert.Equal(before - 6f, Depth(), 3);
            Assert.False(Managers.objectRegistry.primaryShooter.firePoint.ActiveInTree);
            // Sooner it would be the rest of a double click.
            _game.Run(0.7f);
            Tap();
            Assert.False(Lesson.Node.Require<TutorialHandler>().IsTutorialActive());
        }
        _game.Run(0.1f);
        Assert.Equal(before, Depth(), 3);
        Assert.True(Managers.objectRegistry.primaryShooter.firePoint.ActiveInTree);
        Assert.Equal(_balls, Managers.boardManager.ballCount);
        Assert.Equal([], _game.Problems.Select(entry => entry.Text));
    }

    [Fact]
    public void The_hand_that_swipes_goes_away_for_a_while_and_comes_back()
    {
        HandSwipeAnimation hand = Lesson.swipeHand.GetBelow<HandSwipeAnimation>(includeInactive: true)!;
        (hand.swipeTime, hand.swipesPerLoop, hand.pauseBetweenLoops) = (0.5f, 2, 1f);
        _game.RunUntilReady();
        float Alpha() => hand.Node.GetBelow<SpriteRenderer>()!.Alpha;
        // Counted from the moment the board is ready, the hand is seen at 1.9 seconds, gone at 2.5
        // and back at 3.9, by then at another place than where it vanished.
        _game.Run(1.9f);
        Assert.Equal(1f, Alpha());
        _game.Run(0.6f);
        Assert.Equal(0f, Alpha());
        float place = hand.Node.Position.X;
        _game.Run(1.4f);
        Assert.Equal(1f, Alpha());
        Assert.NotEqual(place, hand.Node.Position.X);
        Assert.Empty(_game.Problems);
    }

    private void Tap()
    {
        _game.Touch(new Vector3(0f, -3f, 0f), true);
        _game.Run(0.05f);
        _game.Touch(new Vector3(0f, -3f, 0f), false);
        _game.Run(0.1f);
    }

    /// <summary>
    /// Moves the finger from x = 0 in ten equal steps, one a frame, and lifts it where it ends.
    /// Drag(4f) touches 0, 0.4, 0.8 and so on up to 4.
    /// </summary>
    private void Drag(float distance)
    {
        for (int i = 0; i <= 10; i++)
        {
            _game.Touch(new Vector3(distance * i / 10f, -3f, 0f), true);
            _game.Run(1f / 60f);
        }
        _game.Touch(new Vector3(distance, -3f, 0f), false);
        _game.Run(0.1f);
    }
}
