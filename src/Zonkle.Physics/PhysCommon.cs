namespace Zonkle.Physics;

/// <summary>Tolerances, limits and small maths functions shared by every shape and the world.</summary>
public static class PhysCommon
{
    public enum PhysShapeType
    {
        ePhysShapeType_Circle = 0,
        ePhysShapeType_Line = 1,
        ePhysShapeType_Poly = 2,

        /// <summary>Also the kind of a shape that is not yet a concrete kind.</summary>
        ePhysShapeType_COUNT = 3,
    }

    public const float PHYS_MaxFloat = float.MaxValue;

    /// <summary>Contact skin: shapes count as touching this much early, and are backed off by it.</summary>
    public const float PHYS_Epsilon = 1f / 560f;

    public const float PHYS_PI = 3.1415927f;
    public const float PHYS_PI_DIV_2 = 1.5707964f;
    public const float PHYS_PI_DIV_4 = 0.7853982f;

    /// <summary>Collision sub-iterations allowed per <see cref="PHYS_DEFAULT_TIME_UNIT"/>.</summary>
    public const int PHYS_NUM_CHECKS_PER_TIME_UNIT = 10;

    /// <summary>Seconds.</summary>
    public const float PHYS_DEFAULT_TIME_UNIT = 0.02f;

    /// <summary>Margin of the box test that precedes line and polygon contacts.</summary>
    public const float PHYS_COLLISION_TOL = 2000f / 560f;

    /// <summary>Default mass of every shape: practically immovable.</summary>
    public const float PHYS_INFINITE_MASS = 1e12f;

    /// <summary>Speed limit of moving circles in units per second, and the longest snap to a contact.</summary>
    public static float PHYS_MAX_VELOCITY = 100f;

    public static float square(float x) => x * x;

    public static int square(int x) => x * x;

    public static float distsqr(float x1, float y1, float x2, float y2)
    {
        float dx = x2 - x1;
        float dy = y2 - y1;
        return dx * dx + dy * dy;
    }

    /// <summary>The angle itself within [0, 2π), else its remainder by 2π, which keeps the angle's sign.</summary>
    public static float GetCanonicalAngleRad(float theRad)
    {
        const float fullTurn = 2f * PHYS_PI;
        return theRad >= 0f && theRad < fullTurn ? theRad : theRad % fullTurn;
    }
}
