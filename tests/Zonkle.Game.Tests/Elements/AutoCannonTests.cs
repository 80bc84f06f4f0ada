/*
 * Tests a cannon on the board that swallows a ball, hides it for a delay and shoots it out in the
 * direction it points. An ElementLevel places the cannon from JSON; balls reach it either by being
 * thrown onto it or by a direct call of OnCollision. Whether a ball is held is read from its node,
 * which is inactive for as long as the cannon has it.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Elements;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Elements;

public sealed class AutoCannonTests : IDisposable
{
    /// <summary>
    /// The rotation of -90 turns the cannon towards positive X, which is why the shot is recognised
    /// by its velocity along X.
    /// </summary>
    private readonly ElementLevel _level = new("""
        { "template": "elements/board-cannon", "name": "cannon", "position": [0, 1], "rotation": -90 },
        { "id": "far", "points": { "at": [[-4, -6]] } }
        """);

    private AutoCannon Cannon => _level.Find<AutoCannon>("cannon");

    public void Dispose() => _level.Dispose();

    [Theory]
    [InlineData(0.5f)]
    [InlineData(0f)]
    public void It_holds_a_ball_and_shoots_it_where_it_points(float delay)
    {
        Cannon.delayTime = delay;
        Ball ball = _level.ThrowOnto(Cannon.Node);
        PhysShape shape = ball.GetPhysShape()!;
        // Without a delay the ball may be in and out again between two looks, so only a real delay
        // is checked for its hiding.
        if (delay > 0f)
        {
            _level.RunUntil(() => !ball.Node.ActiveInTree, "it is taken in");
            _level.Game.Run(delay - 0.1f);
            Assert.False(ball.Node.ActiveInTree);
        }
        _level.RunUntil(() => ball.Node.ActiveInTree && shape.GetVelocity().x > 1f, "the shot");
        Assert.InRange(shape.GetVelocity().x, Cannon.ballVelocity - 0.1f, Cannon.ballVelocity + 0.1f);
        // The ball has to leave at about the cannon's height; the range allows more below than
        // above.
        Assert.InRange(ball.Node.Position.Y, Cannon.Node.Position.Y - 0.2f, Cannon.Node.Position.Y + 0.1f);
        Assert.Empty(_level.Game.Problems);
    }

    [Fact]
    public void It_takes_in_one_ball_at_a_time_and_is_free_again_when_that_one_is_gone()
    {
        Ball ball = _level.ThrowOnto(Cannon.Node);
        _level.RunUntil(() => !ball.Node.ActiveInTree, "it is taken in");
        Node second = ball.Node.Template!.Instantiate(Managers.objectRegistry.levelObjects, new(4f, 4f, 0f));
        // A ball that has no shape yet gets a plain circle whose mUserdata leads back to it.
        PhysShape other = second.Require<Ball>().GetPhysShape() ?? new PhysShapeCircle(null, true) { mUserdata = second.Require<Ball>() };
        Cannon.OnCollision(other);
        // Still active means refused, because the first ball is inside.
        Assert.True(second.ActiveInTree);

        // Ends the first ball while the cannon holds it. The cannon must notice that and accept
        // the same second ball on the next contact.
        Managers.boardManager.BallFinished(ball);
        _level.Game.Run(1f);
        Cannon.OnCollision(other);
        Assert.False(second.ActiveInTree);
        Assert.Empty(_level.Game.Problems);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void On_a_wheel_it_turns_along_unless_its_rotation_is_locked(bool isLocked)
    {
        using ElementLevel wheel = new($$"""
            { "name": "wheel", "components": { "MoverRotate": { "time": 2 } }, "children": [
              { "template": "elements/board-cannon", "name": "cannon", "position": [2, 0], "components": { "AutoCannon": { "lockRotation": {{(isLocked ? "true" : "false")}} } } } ] },
            { "id": "far", "points": { "at": [[-4, -6]] } }
            """);
        Node cannon = wheel.Find<AutoCannon>("wheel/cannon").Node;
        // Twenty steps of 0.1 seconds cover the wheel's time of 2. The smallest Y of the up vector
        // stays at 1 with a locked rotation and comes near -1 when the cannon is carried upside
        // down.
        float lowest = 1f;
        for (int i = 0; i < 20; i++)
        {
            wheel.Game.Run(0.1f);
            lowest = MathF.Min(lowest, cannon.Up.Y);
        }
        Assert.InRange(lowest, isLocked ? 0.999f : -1f, isLocked ? 1f : -0.9f);
    }
}
