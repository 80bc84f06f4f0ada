using Zonkle.Game.Board.Balls;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Cannon;

/// <summary>
/// A second barrel that mirrors the first and fires a ball of its own. No board has one yet: whoever adds it sets its
/// nodes, and calls <see cref="EnableSplitCannon"/> before each shot to load it. While it is on, the guide follows its
/// ball alone.
/// </summary>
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

    /// <summary>Switches the second barrel on or off; one that is on is loaded if the board can shoot.</summary>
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

    private void DrawSplitCannonGuide(GuideRenderer guide, List<DromVector2> path)
    {
        guide.DrawGuideForPath(new GuidePath(path, _collisionPoints, _splitCannonGuideOffset, 0f, _splitCannonSlidePegCount >= MinSlidePegCount));
        _splitCannonGuideOffset -= guide.motionSpeed;
    }

    private void LaunchSplitCannonBall()
    {
        if (_splitCannonBall.Alive() is { } ball) Launch(ball, true);
        _splitCannonBall = null;
    }
}
