namespace Zonkle.Game.Board.Cannon;

/// <summary>A second barrel that mirrors the first and fires a ball of its own.</summary>
public sealed partial class Shooter
{
    public Node? splitCannon;
    public Node? splitCannonFirePoint;
    public Node? splitCannonGuideHitObject;

    private bool _splitCannonEnabled;
    private Node? _splitCannonBall;
    private List<DromVector2>? _splitCannonSimulationPath;
    private float _splitCannonGuideOffset;
    private int _splitCannonSlidePegCount;

    public void EnableSplitCannon(bool enable)
    {
        if (splitCannon is null || splitCannonFirePoint is null)
            throw new InvalidOperationException($"'{Node.Path}' has no split cannon: set splitCannon and splitCannonFirePoint.");
        _splitCannonEnabled = enable;
        splitCannon.SetActive(enable);
        if (!enable)
        {
            _splitCannonSimulationPath = null;
            splitCannonGuideHitObject?.SetActive(false);
            return;
        }
        splitCannon.Angle = -rotationPoint.Angle;
        if (Managers.boardManager.canShoot && _splitCannonBall.Alive() is null)
        {
            _splitCannonBall = SpawnBall(splitCannonFirePoint.Position, splitCannonFirePoint);
            _splitCannonBall.Require<Ball>().lastShotFrom = this;
        }
        _splitCannonSimulationPath ??= [];
    }

    private void TurnSplitCannon(float degrees)
    {
        splitCannon!.Rotate(new Vector3(0f, 0f, -degrees));
        _splitCannonBall.Alive()?.Rotate(new Vector3(0f, 0f, degrees));
    }
}
