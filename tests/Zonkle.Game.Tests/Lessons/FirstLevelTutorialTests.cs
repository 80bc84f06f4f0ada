using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Game.App;
using Zonkle.Game.Board;
using Zonkle.Game.Lessons;

namespace Zonkle.Game.Tests.Lessons;

public sealed class FirstLevelTutorialTests : IDisposable
{
    private readonly TestGame game = new();

    public FirstLevelTutorialTests()
    {
        game.Load(LevelManager.FirstLevelTutorial);
        game.RunUntilReady();
    }

    private static FirstLevelTutorial Lesson => Managers.objectRegistry.levelObjects.GetBelow<FirstLevelTutorial>()!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_player_must_aim_before_he_can_fire()
    {
        Assert.True(Lesson.swipeHand.ActiveInTree);
        Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle = 0f;

        Tap();
        Assert.Equal(13, Managers.boardManager.ballCount);
        Drag(0.5f);
        Assert.True(Lesson.swipeHand.ActiveInTree);

        // A pause gives the board its gestures back.
        Managers.objectRegistry.touchTarget.OnPause(true);
        Managers.objectRegistry.touchTarget.OnPause(false);
        Tap();
        Assert.Equal(13, Managers.boardManager.ballCount);

        Drag(4f);
        Assert.False(Lesson.swipeHand.ActiveInTree);
        Assert.True(Lesson.tapHands.ActiveInTree);
        Tap();
        game.Run(0.5f);
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);
        Assert.False(Lesson.bgGlow.ActiveInTree || Lesson.tapHands.ActiveInTree);
    }

    private void Tap()
    {
        game.Touch(new Vector3(0f, -3f, 0f), true);
        game.Run(0.05f);
        game.Touch(new Vector3(0f, -3f, 0f), false);
        game.Run(0.1f);
    }

    private void Drag(float distance)
    {
        for (int i = 0; i <= 10; i++)
        {
            game.Touch(new Vector3(distance * i / 10f, -3f, 0f), true);
            game.Run(1f / 60f);
        }
        game.Touch(new Vector3(distance, -3f, 0f), false);
        game.Run(0.1f);
    }
}
