/*
 * Each tap of the hand plays smoke at the cannon's muzzle and sends the lesson's own ball down
 * from there, while the cannon's fire point and guide hit object stay out of sight until the
 * lesson is destroyed.
 */
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pools;

namespace Zonkle.Screens.Lessons;

/// <summary>A hand taps, and each time a ball flies out of the cannon.</summary>
public sealed class TapToFireTutorial : CannonDemonstration
{
    public HandTapAnimation hands = null!;
    public Node ball = null!;

    [Within(0.05, 60)]
    public float shootTime = 0.5f;

    /// <summary>World units.</summary>
    public float shootDistance = 4f;

    public override void OnStart()
    {
        base.OnStart();
        Cannon.firePoint.SetActive(false);
        Cannon.SetGuideHitObjectInvisible(true);
        MoveBall(Cannon.firePoint.Position.Y);
        hands.Tapped += ShootBall;
    }

    public override void OnDestroy()
    {
        if (Cannon.Alive() is null) return;
        Cannon.firePoint.SetActive(true);
        Cannon.SetGuideHitObjectInvisible(false);
        base.OnDestroy();
    }

    private void ShootBall()
    {
        Vector3 muzzle = Cannon.firePoint.Position;
        Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.CannonSmoke, muzzle);
        // By the defaults a ball from a muzzle at Y 3 runs to -1 within half a second, then jumps
        // back to 3 and waits there for the next tap.
        ball.TweenValue(muzzle.Y, muzzle.Y - shootDistance, shootTime, MoveBall).OnComplete(() => MoveBall(muzzle.Y));
    }

    private void MoveBall(float y) => ball.Position = ball.Position with { Y = y };
}
