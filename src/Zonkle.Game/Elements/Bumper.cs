using Zonkle.Engine.Shapes;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A round drum that throws the ball off with one fixed speed, however fast it came.</summary>
public sealed class Bumper : ZonklePhysicsComponent
{
    private const float PulseDelay = 0.02f;

    private Vector3 _originalScale;
    private string _tweenName = "";

    /// <summary>The speed with which a ball leaves, in world units a second.</summary>
    [Within(0, 20)]
    public float restitution = 1.2f;

    [Within(0, 10)]
    public float rolly = 1f;

    [Within(0, 3)]
    public float visualPulseStrength = 0.5f;

    [Within(0.01, 5)]
    public float visualPulseTime = 0.3f;

    public Template? effectTemplate;

    public override SerializableType serializableType => SerializableType.NotSerializable;

    /// <summary>The radius as drawn, in the world.</summary>
    public float GetRadius => Node.Require<SphereCollider>().WorldRadius;

    public override void OnStart()
    {
        _originalScale = Node.LocalScale;
        _tweenName = "bumper-" + Node.Id;
    }

    public override void CreatePhysicsObject(PhysWorld world)
    {
        if (PlaceCircle(world, out PhysShapeCircle drum)) MakeSpringy(drum, restitution, rolly);
    }

    /// <summary>Lets a circle throw balls off with one speed.</summary>
    public static void MakeSpringy(PhysShapeCircle circle, float restitution, float rolly)
    {
        circle.SetRestitution(restitution);
        circle.SetRolly(rolly);
        circle.SetActive(false);
        circle.SetMass(1f);
        circle.SetCollisionForceStrategy(new BumperCollisionForceStrategy());
    }

    public override void OnCollision(PhysShape? other)
    {
        if (other?.GetUserData() is not Ball) return;
        Node.StopTweens(_tweenName);
        if (effectTemplate is not null) Managers.effectManager.PlayParticleEffect(effectTemplate, Node.Position);
        this.InvokeAsync(PulseDelay, Pulse);
    }

    private void Pulse()
    {
        Node.StopTweens(_tweenName);
        Node.LocalScale = _originalScale;
        Node.TweenPunchScale(new Vector3(visualPulseStrength), visualPulseTime).Named(_tweenName);
        Managers.soundManager.OnBumperHit(Node);
    }
}
