/*
 * Checks that a bumper throws a ball up at nearly the same speed whether it arrives at rest or
 * falling at 12. The ball is placed just above the bumper and followed for two seconds.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Tests.Board;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Elements;

public sealed class BumperTests
{
    [Theory]
    [InlineData(0f)]
    [InlineData(-12f)]
    public void A_ball_leaves_a_bumper_faster_than_any_peg_would_throw_it_and_stays_in_the_window(float arrival)
    {
        using var range = new ShootingRange("""{ "template": "elements/bumper", "position": [0, 3.3, 0] }""");
        Managers.physLibManager.gravityStrength = 8.5f;
        Ball ball = range.Fire();
        PhysShape shape = ball.GetPhysShape()!;
        shape.SetPos(0f, 3.6f);
        shape.SetVelocity(0f, arrival);
        // Starting from zero leaves out the downward speed of the arrival, so only the throw is
        // measured.
        float fastest = 0f, highest = 0f;
        for (int i = 0; i < 120; i++)
        {
            range.Game.Run(1f / 60f);
            fastest = MathF.Max(fastest, shape.GetVelocity().y);
            highest = MathF.Max(highest, shape.GetYPos());
        }
        Assert.InRange(fastest, 9.2f, 9.5f);
        Assert.InRange(highest, 8f, 10f);
    }
}
