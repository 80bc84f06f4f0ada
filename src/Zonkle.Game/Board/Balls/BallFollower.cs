using Zonkle.Game.Presentation;

namespace Zonkle.Game.Board.Balls;

/// <summary>Follows the ball that Fever watches, or else the nearest one in play.</summary>
[ExecutionOrder(BoardOrder.Followers)]
public sealed class BallFollower : ObjectFollower
{
    public override void OnFixedUpdate()
    {
        objectToFollow = Managers.feverManager.feverBall.Alive() ?? Managers.boardManager.GetClosestBallToPoint(Node.Position)?.Node;
        base.OnFixedUpdate();
    }
}
