using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;
using Zonkle.Game.Presentation;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>How the can grows, bursts, and what becomes of it in the bucket.</summary>
public sealed partial class GrowingBall
{
    // Settings

    /// <summary>Seconds in which the picture grows, and for which it trembles by a share of its size.</summary>
    [Within(0.01, 5)] public float growAnimationTime = 0.15f;
    [Within(0, 5)] public float shakeDuration = 0.2f;
    [Within(0, 1)] public float shakeAmount = 0.1f;

    /// <summary>Degrees that it turns for each world unit sideways.</summary>
    public float spinPerUnit = 70f;

    public Template? collisionEffectTemplate;

    /// <summary>Seconds that a full can waits after the last hit that put off its burst; from the burst to its hits; and to its effect.</summary>
    [Within(0, 30)] public float explosionDelay = 1f;
    [Within(0, 5)] public float explosionActivationDelay = 0.1f;
    [Within(0, 5)] public float explosionFXDelay = 0.1f;

    public Template? explosionAnimTemplate;
    [Within(0, 10)] public float explosionAnimTime = 0.4f;

    /// <summary>Shows how far the burst reached.</summary>
    public Template? debugExplosionTemplate;
    [Within(0.01, 5)] public float debugExplosionTime = 0.15f;
    [Within(0, 5)] public float debugExplosionDestructionDelay = 0.1f;

    /// <summary>A can that is caught or lost flies up from the bucket once more, and bursts at its next hit.</summary>
    public bool launchFromBucketWhenGoingOffscreen;
    [Within(0, 100)] public float yVelocityWhenLaunchedFromBucket = 12f;
    [Within(0, 5)] public float disableBucketCollisionOnRelaunchTime = 0.1f;

    /// <summary>A can that is caught makes the bucket foam over.</summary>
    public bool enableSodaSplash = true;
    public Template sodaSprayTemplate = null!;

    // State

    private Vector3 _initialScale;
    private float _initialRadius;
    private float _shownScale = 1f;
    private float _shakeTimeLeft;
    private Node? _collisionEffect;
    private SodaSpray? _sodaSpray;

    private void Grow(Ball ball, PhysShape shape)
    {
        var thing = shape.GetUserData() as ZonklePhysicsComponent;
        if (thing is LinePhysics { isWall: true } || (thing is not null && thing.Node == Managers.objectRegistry.ceiling)) return;
        if (!litPegsGrowBall && thing is Peg hit && !_pegsHitThisShot.Add(hit)) return;
        if (_explodeOnNextCollision)
        {
            Explode(ball, true);
            return;
        }
        _lastShape = shape;
        _currentCollisionDelay = 0f;
        _shakeTimeLeft = shakeDuration;
        _currentBallScale += scaleIncreasePerHit;
        // A hit that would make the can grow past its full size doesn't put off the burst.
        if (_currentBallScale <= maxScaleFactor) _currentExplosionTimer = 0f;
        else _currentBallScale = maxScaleFactor;
        Resize(ball, thing);

        BallParameters now = CurrentParameters;
        PhysShape body = ball.GetPhysShape()!;
        ball.restitution = now.restitution;
        body.SetRestitution(now.restitution);
        DromVector2 velocity = body.GetVelocity();
        body.SetVelocity(velocity.x * now.ballVelocityFactor, velocity.y * now.ballVelocityFactor);
        foreach (Peg peg in Managers.pegManager.FindPegsInRadius(ball.Node.Position, ball.Node.Require<SphereCollider>().Radius)) peg.HitAndClear(numberOfHitsByBall, now.pegCrumbleDelay);

        if (now.overrideSpriteName.Length > 0) ball.SetBallSprite(now.overrideSpriteName);
        if (now.overrideSpriteScale != Vector3.Zero) ball.Node.GetBelow<SpriteRenderer>(includeInactive: true)!.Scale = now.overrideSpriteScale;
        if (collisionEffectTemplate is not null && _collisionEffect.Alive() is null)
            _collisionEffect = Managers.effectManager.PlayParticleEffect(collisionEffectTemplate, ball.Node.Position, null, null, new Vector3(_currentBallScale / maxScaleFactor));
    }

    /// <summary>The body grows at once, away from what it hit; the picture follows.</summary>
    private void Resize(Ball ball, ZonklePhysicsComponent? thing)
    {
        SphereCollider collider = ball.Node.Require<SphereCollider>();
        if (_initialRadius == 0f) _initialRadius = collider.Radius;
        float before = collider.Radius;
        collider.Radius = _initialRadius * _currentBallScale;
        var circle = (PhysShapeCircle)ball.GetPhysShape()!;
        circle.SetRadius(collider.Radius);
        if (!adjustPositionWithGrowth || _currentBallScale >= maxScaleFactor || thing is null) return;
        Vector3 away = (ball.Node.Position - thing.Node.Position) with { Z = 0f };
        if (away == Vector3.Zero) return;
        away = Vector3.Normalize(away) * (collider.Radius - before);
        circle.SetPos(circle.GetXPos() + away.X, circle.GetYPos() + away.Y);
        ball.PushPhysicsStateToObject();
    }

    private void ShowSize(Ball ball)
    {
        ball.Node.LocalAngle -= spinPerUnit * ball.GetPhysShape()!.GetVelocity().x * Clock.Delta;
        if (_currentBallScale == 1f)
        {
            _initialScale = ball.Node.LocalScale;
            return;
        }
        float step = scaleIncreasePerHit * Clock.Delta / growAnimationTime;
        _shownScale = MathF.Min(_currentBallScale, _shownScale + step);
        _shakeTimeLeft -= Clock.Delta;
        bool isShaking = _shakeTimeLeft > 0f || CurrentParameters == ballParametersPerSize[^1];
        ball.Node.LocalScale = _initialScale * (_shownScale * (isShaking ? DecorRandom.Range(1f - shakeAmount, 1f + shakeAmount) : 1f));
    }

    // The burst

    /// <param name="ball">The can.</param>
    /// <param name="finish">Whether the ball ends here. A burnt one is ended by what burnt it.</param>
    private void Explode(Ball ball, bool finish)
    {
        BallParameters now = CurrentParameters;
        Vector3 place = ball.Node.Position;
        List<Peg> pegs = Managers.pegManager.FindPegsInRadius(place, now.explosionRadius);
        List<ZonklePhysicsComponent> things = Managers.physLibManager.GetPhysicsComponentsInRadius(now.explosionRadius, ZonklePhysicsComponent.MotraToDromVec(place));
        things.Remove(ball);
        Managers.effectManager.ExplodePegs(pegs, explosionActivationDelay, numberOfCollisions: now.explosionHits);
        Managers.effectManager.ExplodePhysicsObjects(things, explosionActivationDelay);
        foreach (ZonklePhysicsComponent thing in things) thing.TakeHits(now.explosionHits);
        // The burst lights its pegs only after the ball has ended, which would pass for a total miss.
        Managers.boardManager.PreventCoinFlip();
        ShowExplosion(place, now);
        Managers.soundManager.FizzetSodaCanExplode(ball.Node);
        _currentBall = null;
        if (finish) Managers.boardManager.BallFinished(ball);
    }

    private void ShowExplosion(Vector3 place, BallParameters now)
    {
        Node levelObjects = Managers.objectRegistry.levelObjects;
        if (now.explosionFX is { } effect) this.InvokeAsync(explosionFXDelay, () => Managers.effectManager.PlayParticleEffect(effect, place));
        if (debugExplosionTemplate is not null)
        {
            DebugExplosion reach = debugExplosionTemplate.Instantiate<DebugExplosion>(levelObjects);
            reach.Node.Position = place with { Z = reach.Node.Position.Z };
            reach.StartExplosion(now.explosionRadius, debugExplosionTime, debugExplosionDestructionDelay);
        }
        if (explosionAnimTemplate is null) return;
        Node burst = explosionAnimTemplate.Instantiate(levelObjects);
        burst.Position = place with { Z = burst.Position.Z };
        burst.LocalScale *= new Vector3(now.explosionAnimScale, now.explosionAnimScale, 1f);
        burst.Pop(0.4f, explosionAnimTime);
        this.InvokeAsync(explosionAnimTime, () => Host.Destroy(burst));
    }

    // In the bucket

    private void OnBucketFreeBall()
    {
        if (_currentBall.Alive() is not { } ball || _explodeOnNextCollision) return;
        if (ball.GetPhysShape() is not { } shape || !Managers.objectRegistry.bucket!.ContainsPhysShape(shape)) return;
        if (launchFromBucketWhenGoingOffscreen)
        {
            Managers.boardManager.disableBallFinishInBucket = true;
            Managers.boardManager.PreventCoinFlip();
            Relaunch();
        }
        if (enableSodaSplash && _sodaSpray.Alive() is null) StartTask(Spray());
    }

    /// <summary>The shot goes on until the foam has settled.</summary>
    private IEnumerator<Wait> Spray()
    {
        using IDisposable openShot = Managers.boardManager.shotCompleteLock.Hold();
        SodaSpray spray = _sodaSpray = sodaSprayTemplate.Instantiate<SodaSpray>(Managers.objectRegistry.levelObjects);
        Managers.soundManager.FizzetSodaSprayStart(spray.Node);
        yield return Wait.Until(() => spray.Alive() is null);
    }

    /// <summary>Starts the can above the part of the bucket that catches, or it would be caught again at once.</summary>
    private void Relaunch()
    {
        if (_currentBall.Alive() is not { } ball || ball.GetPhysShape() is not { } shape || Managers.objectRegistry.bucket.Alive() is not { } bucket) return;
        ball.OnBallLeftScreen -= Relaunch;
        _explodeOnNextCollision = true;
        shape.SetPos(bucket.Node.Position.X, bucket.Node.Position.Y);
        shape.SetVelocity(shape.GetVelocity().x, yVelocityWhenLaunchedFromBucket);
        ball.PushPhysicsStateToObject();
        bucket.SetCollidable(false);
        this.InvokeAsync(disableBucketCollisionOnRelaunchTime, () =>
        {
            bucket.SetCollidable(true);
            Managers.boardManager.disableBallFinishInBucket = false;
        });
    }
}
