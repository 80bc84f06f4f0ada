namespace Zonkle.Physics;

/// <summary>A reflection that follows the masses and the impact. Every circle's default.</summary>
public sealed class StandardCollisionForceStrategy : IPhysCollisionForceStrategy
{
    public void ApplyForce(PhysShape io_Ball, PhysShape io_Peg, float in_impactForce, DromVector2 in_collisionNormal)
    {
        float ballMass = io_Ball.mMass;
        float pegMass = io_Peg.mMass;
        float k = (-ballMass * in_impactForce) / (ballMass + pegMass);
        k = (pegMass * k) / ballMass;
        io_Ball.SetVelocity(io_Ball.GetVelocity() + in_collisionNormal * k);
    }
}
