namespace Zonkle.Physics;

/// <summary>How a moving circle's velocity changes when it hits a circle.</summary>
public interface IPhysCollisionForceStrategy
{
    /// <param name="io_Ball">The moving circle.</param>
    /// <param name="io_Peg">The circle that is hit.</param>
    /// <param name="in_impactForce">Already doubled when the contact is a bounce.</param>
    /// <param name="in_collisionNormal">Points from the moving circle towards the hit one.</param>
    void ApplyForce(PhysShape io_Ball, PhysShape io_Peg, float in_impactForce, DromVector2 in_collisionNormal);
}
