/*
 * Runs the egg's last stage, from the broken shell to the destruction of its node. Hatch marks the
 * egg, swaps its pictures, starts the flight, scores and acquires shotCompleteLock. The flight is
 * a tween: each of its updates calls HitWhatIsNear around the bird's current place, and its end
 * calls Land, which releases the lock and destroys the node.
 */
using Zonkle.Engine.Particles;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;

namespace Zonkle.Game.Elements;

/// <summary>The chick leaves the egg and flies through the board; the shot stays open until it has landed.</summary>
public sealed partial class EggHatcher
{
    private const int HitsPerPeg = 2;
    private const float ScaleAtHatch = 0.1f;

    /// <summary>
    /// One list reused for each search of the flight; it is filled and emptied within
    /// HitWhatIsNear.
    /// </summary>
    private readonly List<ZonklePhysicsComponent> _physicsComponentsInRadius = [];
    private Node? _trail;

    // Settings

    /// <summary>Hidden until the egg hatches.</summary>
    public Node phoenix = null!;

    /// <summary>Where it flies to.</summary>
    public Node phoenixTarget = null!;

    /// <summary>Seconds.</summary>
    [Within(0.1, 20)]
    public float phoenixFlightTime = 1.9f;

    /// <summary>How far it reaches on its way, in world units.</summary>
    [Within(0, 10)]
    public float phoenixCollisionRadius = 0.95f;

    public Template? phoenixFlightFX;
    public Template? phoenixLandingFX;

    /// <summary>Where its trail begins.</summary>
    public Node tailLocationPlaceholder = null!;

    private void Hatch()
    {
        // OnCaught comes here without asking isOutOfPlay, so the guard has to stand here; a second
        // run would score and fly twice.
        if (Hatched) return;
        Hatched = true;
        twinkleEffect?.SetActive(false);
        state_whole.SetActive(false);
        state_cracked.SetActive(false);
        state_very_cracked.SetActive(false);
        state_hatched?.SetActive(true);
        EffectManager.FadeSprite(state_hatched?.Get<SpriteRenderer>(), phoenixFlightTime * 0.5f);
        FlyOff();

        Managers.styleShotsManager.AddStyleShot(StyleShotsManager.StyleShot.PhoenixHatch, pointsForHatch, Node.Position - new Vector3(0f, 0f, 0.1f),
            displayTextAndPoints: true, allCaps: true);
        if (hatchFX is not null) Managers.effectManager.PlayParticleEffect(hatchFX, Node.Position, null, Node);
        // Only the physics object goes now. The node must last until Land, which still needs this
        // component to release the lock.
        this.InvokeAsync(RemovalDelay, RemovePhysicsObject);
        Managers.boardManager.shotCompleteLock.Acquire(this);
        OnHatched.Raise();
    }

    private void FlyOff()
    {
        // Read before the shrinking below, as it is the size to grow back to: from a tenth to full
        // in a third of the flight, about 0.63 of 1.9 seconds.
        Vector3 fullScale = phoenix.LocalScale;
        phoenix.SetActive(true);
        phoenix.LocalScale = fullScale * ScaleAtHatch;
        phoenix.TweenScaleTo(fullScale, phoenixFlightTime / 3f);
        phoenix.TweenMoveTo(phoenixTarget.Position, phoenixFlightTime).InWorld().Eased(Ease.OutSine).OnUpdate(_ => HitWhatIsNear()).OnComplete(Land);
        _trail = phoenixFlightFX?.Instantiate(tailLocationPlaceholder, tailLocationPlaceholder.Position);
    }

    private void HitWhatIsNear()
    {
        if (Managers.physLibManager.world is null) return;
        Managers.physLibManager.GetPhysicsComponentsInRadiusByMotraPosition(phoenixCollisionRadius, phoenix.Position, _physicsComponentsInRadius);
        foreach (ZonklePhysicsComponent thing in _physicsComponentsInRadius)
        {
            // A peg gets two collisions per update. Other things are offered hits first, and those
            // that refuse them get a collision without a shape, which a Bumper, for one, ignores
            // because it answers only a Ball.
            if (thing is Peg)
                for (int hit = 0; hit < HitsPerPeg; hit++) thing.OnCollision(null);
            else if (!thing.TakeHits(AllHits, byFire: true)) thing.OnCollision(null);
        }
        _physicsComponentsInRadius.Clear();
    }

    private void Land()
    {
        if (phoenixLandingFX is not null) Managers.effectManager.PlayParticleEffect(phoenixLandingFX, phoenix.Position);
        if (_trail.Alive()?.Get<ParticleSystem>() is { } trail) Managers.effectManager.LeaveBehind(trail);
        BoardManager board = Managers.boardManager;
        // Checked before the release, so that it sees the state in which the bird landed and not
        // one that the release may bring about.
        if (board.state == BoardManager.State.ShotComplete) Managers.pegManager.CrumbleBoard();
        board.shotCompleteLock.Release(this);
        Host.Destroy(Node);
    }
}
