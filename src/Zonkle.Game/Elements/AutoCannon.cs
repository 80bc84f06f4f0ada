using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A small cannon on the board that takes a ball in, swells and shoots it out again where it points.</summary>
public sealed class AutoCannon : ZonklePhysicsComponent
{
    private const string SwellTween = "swell";
    private const string RecoilTween = "recoil";

    private bool _hasBall;
    private float _initialSpriteScale;
    private Quaternion _initialRotation;

    // Settings

    /// <summary>
    /// Seconds for which a ball is held. The cannon swells in the first half, and takes as long to shrink after the
    /// shot. The bang in its sound comes after half a second.
    /// </summary>
    [Within(0, 20)]
    public float delayTime = 0.5f;

    [Within(0.1, 5)]
    public float swellScale = 1.3f;

    /// <summary>How far its picture jumps back, in board units.</summary>
    [Within(0, 5)]
    public float firePunchAmount = 0.2f;

    /// <summary>Seconds of the recoil, and until the next ball is taken in.</summary>
    [Within(0.01, 20)]
    public float firePunchTime = 0.4f;

    /// <summary>In world units a second.</summary>
    [Within(0, 100)]
    public float ballVelocity = 8f;

    /// <summary>The muzzle.</summary>
    public Node firePoint = null!;

    /// <summary>What swells and recoils.</summary>
    public Node spriteObject = null!;

    /// <summary>It keeps pointing where it did, whatever carries it.</summary>
    public bool lockRotation;

    public override SerializableType serializableType => SerializableType.AutoCannon;

    public override bool EndsGuide(Ball ball) => true;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        _initialSpriteScale = spriteObject.LocalScale.X;
        _initialRotation = Node.Rotation;
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (lockRotation) Node.Rotation = _initialRotation;
    }

    // The ball

    public override void OnCollision(PhysShape? other)
    {
        if (!_hasBall && other?.GetUserData() is Ball { isInWarp: false } ball) StartTask(Fire(ball, other));
    }

    private IEnumerator<Wait> Fire(Ball ball, PhysShape shape)
    {
        _hasBall = true;
        Managers.soundManager.AutoCannonCollision(Node);
        var absence = new Absence(ball, shape);
        try
        {
            if (delayTime > 0f)
            {
                ScaleTo(_initialSpriteScale * swellScale);
                yield return Wait.Seconds(delayTime);
            }
        }
        finally
        {
            // Also when the cannon itself is gone: a ball that never came back would hold the shot for ever.
            Vector3 up = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, Node.ToWorld));
            absence.End(firePoint.Position, MotraToDromVec(up * ballVelocity));
        }
        ScaleTo(_initialSpriteScale);
        if (ball.Alive() is not null)
        {
            Node smoke = Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.CannonSmoke, firePoint.Position);
            // The smoke is drawn for a cannon that points down.
            smoke.Rotation = Node.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);
            spriteObject.StopTweens(RecoilTween);
            spriteObject.TweenPunchPosition(new Vector3(0f, -firePunchAmount, 0f), firePunchTime).Named(RecoilTween);
            yield return Wait.Seconds(firePunchTime);
        }
        _hasBall = false;
    }

    private void ScaleTo(float scale)
    {
        spriteObject.StopTweens(SwellTween);
        spriteObject.TweenScaleTo(new Vector3(scale, scale, spriteObject.LocalScale.Z), delayTime * 0.5f).Named(SwellTween);
    }

    public override void CreatePhysicsObject(PhysWorld world) => PlaceCircle(world, out _);
}
