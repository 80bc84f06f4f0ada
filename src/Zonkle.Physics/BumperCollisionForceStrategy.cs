namespace Zonkle.Physics;

/// <summary>Throws the ball off at the bumper's restitution, however fast it arrives.</summary>
public sealed class BumperCollisionForceStrategy : IPhysCollisionForceStrategy
{
    public void ApplyForce(PhysShape io_Ball, PhysShape io_Peg, float in_impactForce, DromVector2 in_collisionNormal)
    {
        DromVector2 velocity = io_Ball.GetVelocity();
        DromVector2 unit = in_collisionNormal.Normalize();
        float approach = unit.Dot(velocity);
        io_Ball.SetVelocity(velocity - unit * approach - in_collisionNormal * io_Peg.mRestitution);
    }
}
