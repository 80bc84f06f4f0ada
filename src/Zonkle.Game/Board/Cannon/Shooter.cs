namespace Zonkle.Game.Board.Cannon;

/// <summary>The cannon: loads a ball, turns, shows the guide and fires.</summary>
[ExecutionOrder(BoardOrder.Cannon)]
public sealed partial class Shooter : Component
{
    public float ballVelocity = 8f;
    public bool canCatchBall;

    /// <summary>The pivot of the barrel.</summary>
    public Node? rotationPoint;

    /// <summary>Where the ball sits and leaves.</summary>
    public Node? firePoint;

    public Node? nextBall { get; private set; }

    public ShooterCharacter? character { get; private set; }

    /// <summary>True for a second after each shot.</summary>
    public bool justShotBall { get; private set; }

    public bool Shoot(bool force, bool immediate) => false;

    public void Rotate(float degrees, bool isHuman, float maxAngle = 0f) { }

    public void SpawnNextBall(Node? alreadyCreatedBall, string? overrideSpriteID, bool isFeverBall) { }

    public void SetRemainingBalls(int count) { }

    public void DecrementRemainingBalls() { }

    public void IncrementRemainingBalls() { }

    public void ShowFreeBallText() { }
}
