/*
 * Puts a ball into the cannon and keeps the counts and icons of those still to come. SpawnNextBall
 * gets a node from SpawnBall, which places and sizes it, then marks it as this cannon's shot. The
 * counts leave out the loaded ball: OnUpdate sets the primary cannon's from the board's ballCount,
 * less one while a ball is loaded. In a boss battle, DecrementRemainingBalls passes the work on to
 * separate counts for player and boss. Icons fill from index 0, so a count is also the index of
 * the first hidden icon.
 */
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Balls;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Board.Cannon;

/// <summary>The loaded ball, and the icons of those left.</summary>
public sealed partial class Shooter
{
    /// <summary>The balls left, as icons in the tube.</summary>
    public Node[] balls = [];

    public Node[] duelPlayerBalls = [];
    public Node[] duelBossBalls = [];

    private float _ballRadius = 1f;
    private int _remainingBalls;
    private int _duelPlayerRemainingBalls;
    private int _duelBossRemainingBalls;

    /// <summary>The loaded ball.</summary>
    public Node? nextBall { get; private set; }

    /// <summary>Null while the cannon holds a single ball, or none.</summary>
    public ICannonLoad? load { get; set; }

    /// <summary>Loads a new ball, or one that exists already.</summary>
    public void SpawnNextBall(Node? alreadyCreatedBall, string? overrideSpriteID, bool isFeverBall)
    {
        _isShooterDisabledForCurrentShot = false;
        if (alreadyCreatedBall is null) Host.Destroy(nextBall);
        // OnStart stores this depth before it loads the first ball; until then the field holds 0.
        if (cannonAnimatorFront is not null) SetDepth(cannonAnimatorFront.Node, _originalCannonAnimatorFrontZ);

        nextBall = SpawnBall(firePoint.Position, firePoint, alreadyCreatedBall);
        var ball = nextBall.Require<Ball>();
        ball.lastShotFrom = this;
        if (!string.IsNullOrEmpty(overrideSpriteID)) ball.SetBallSprite(overrideSpriteID);
        ball.isFeverBall = isFeverBall;
        // Read only after SpawnBall, which sets the collider's radius by the small-ball
        // preference.
        _ballRadius = nextBall.Require<SphereCollider>().Radius;
        if (isFeverBall) ball.ActivateExtraFeverBallTrail();
    }

    /// <summary>Changes the loaded ball for one of a power's own kind. Balls loaded later are the usual ones.</summary>
    public Ball LoadSpecialBall(Template template)
    {
        // SpawnBall instantiates whatever ballPrefab holds, so the template is swapped for this
        // one call and put back afterwards.
        Template usual = ballPrefab;
        ballPrefab = template;
        SpawnNextBall(null, null, false);
        ballPrefab = usual;
        return nextBall!.Require<Ball>();
    }

    /// <summary>Places a ball of this cannon's size; a new one unless one is given.</summary>
    public Node SpawnBall(Vector3 position, Node parent, Node? alreadyCreatedBall = null)
    {
        bool isSmall = Preferences.GetPreference(Preferences.useSmallerBall);
        Node ball = alreadyCreatedBall ?? ballPrefab.Instantiate(parent, position);
        ball.SetParent(parent);
        ball.Position = position;
        ball.Rotation = Quaternion.Identity;
        // Dividing by the parent's world scale keeps the ball's size independent of where it
        // hangs. With a cannon of local and world scale 2 and a parent of world scale 2, 0.65 / 2
        // * 2 / 2 gives 0.325, which shows as 0.65.
        ball.LocalScale = new Vector3((isSmall ? smallBallTestGraphicsScale : ballGraphicsScale) / Node.LocalScale.X * Node.WorldScale.X / parent.WorldScale.X);
        ball.Require<SphereCollider>().Radius = isSmall ? smallBallTestColliderSize : ballColliderSize;
        ball.Get<Ball>()?.EnableTrailRenderer(false);
        return ball;
    }

    // Icons; catchers have none

    public void SetRemainingBalls(int count)
    {
        if (canCatchBall) return;
        _remainingBalls = count;
        ShowIcons(balls, count);
    }

    public void DecrementRemainingBalls()
    {
        if (canCatchBall) return;
        if (Managers.bossBattleManager.isBossBattleActive)
        {
            DecrementRemainingBallsForDuel(!Managers.bossBattleManager.isBossControllingShooter);
            return;
        }
        _remainingBalls--;
        int ballCount = Managers.boardManager.ballCount;
        // A gap of one is normal, as ballCount includes the loaded ball; only two or more is
        // reported.
        if (Math.Abs(_remainingBalls - ballCount) >= 2)
            ZDebug.LogWarning($"Decrementing balls, count in Shooter = {_remainingBalls} but BoardManager count = {ballCount}, something is wrong");
        // The count has already dropped: from 5 to 4 hides icon 4, the last one lit.
        if (HasIcon(balls, _remainingBalls)) balls[_remainingBalls].SetActive(false);
        else ZDebug.LogWarning($"Remaining ball count is {_remainingBalls}, something is wrong");
    }

    public void IncrementRemainingBalls()
    {
        if (canCatchBall) return;
        // The reverse order of a decrement: with 4 left, icon 4 lights up before the count becomes
        // 5. The count rises even when no icon is free.
        if (HasIcon(balls, _remainingBalls)) balls[_remainingBalls].SetActive(true);
        else ZDebug.LogWarning("Too many balls for UI to display");
        _remainingBalls++;
    }

    public void SetRemainingBallsForDuel(int count, bool isPlayer)
    {
        if (canCatchBall) return;
        if (isPlayer) _duelPlayerRemainingBalls = count;
        else _duelBossRemainingBalls = count;
        ShowIcons(isPlayer ? duelPlayerBalls : duelBossBalls, count);
    }

    public void DecrementRemainingBallsForDuel(bool isPlayer)
    {
        if (canCatchBall) return;
        Node[] icons = isPlayer ? duelPlayerBalls : duelBossBalls;
        // Lowered first, so the new count is the index of the icon to hide; below zero or beyond
        // the icons, nothing is hidden.
        int left = isPlayer ? --_duelPlayerRemainingBalls : --_duelBossRemainingBalls;
        if (HasIcon(icons, left)) icons[left].SetActive(false);
    }

    private static bool HasIcon(Node[] icons, int index) => index >= 0 && index < icons.Length;

    private static void ShowIcons(Node[] icons, int count)
    {
        // A count above the number of icons lights them all, and zero or less hides them all.
        for (int i = 0; i < icons.Length; i++) icons[i].SetActive(i < count);
    }

    private static void SetDepth(Node node, float z) => node.Position = node.Position with { Z = z };
}
