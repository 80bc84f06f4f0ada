namespace Zonkle.Physics;

/// <summary>A reported contact.</summary>
/// <param name="mBall">The ball side.</param>
/// <param name="mObj">The other side.</param>
public readonly record struct CollisionInfo(PhysShapeCircle mBall, PhysShape mObj);
