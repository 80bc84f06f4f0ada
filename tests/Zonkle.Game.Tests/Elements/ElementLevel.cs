using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

/// <summary>A small level around some board elements, with balls that fly where a test wants them.</summary>
internal sealed class ElementLevel(string layout, int balls = 9, int orange = 1) : IDisposable
{
    private readonly TestLevel _level = new($$"""
        { "balls": {{balls}}, "orange": {{orange}}, "green": 0, "purple": 0, "stars": [10, 20, 30], "layout": [ {{layout}} ] }
        """);

    public TestLevel Level => _level;

    public TestGame Game => _level.Game;

    public T Find<T>(string name) where T : Component => Managers.objectRegistry.levelObjects.Find(name)!.Require<T>();

    /// <summary>Fires a ball and puts it somewhere else at once.</summary>
    public Ball Throw(Vector2 place, Vector2 velocity)
    {
        Ball ball = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        ball.GetPhysShape()!.SetPos(place.X, place.Y);
        ball.GetPhysShape()!.SetVelocity(velocity.X, velocity.Y);
        return ball;
    }

    /// <summary>Throws a ball down onto an element.</summary>
    public Ball ThrowOnto(Node target, float speed = 6f) => Throw(new Vector2(target.Position.X, target.Position.Y + 1f), new Vector2(0f, -speed));

    public void RunUntil(Func<bool> isReached, string what)
    {
        for (int frame = 0; frame < 1200; frame++)
        {
            if (isReached()) return;
            Game.Run(1f / 60f);
        }
        Assert.Fail($"Not within 20 s: {what}.");
    }

    public void Dispose() => _level.Dispose();
}
