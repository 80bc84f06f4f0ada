namespace Zonkle.Game.Board.Cannon;

/// <summary>The loaded ball, and the icons of those left.</summary>
public sealed partial class Shooter
{
    public void SpawnNextBall(Node? alreadyCreatedBall, string? overrideSpriteID, bool isFeverBall) { }

    public Node SpawnBall(Vector3 position, Node parent, Node? alreadyCreatedBall = null) => alreadyCreatedBall ?? ballPrefab!.Instantiate(parent, position);

    public void SetRemainingBalls(int count) { }

    public void DecrementRemainingBalls() { }

    public void IncrementRemainingBalls() { }

    public void SetRemainingBallsForDuel(int count, bool isPlayer) { }

    public void DecrementRemainingBallsForDuel(bool isPlayer) { }
}
