/*
 * Puts two shapes into a fixed order, so that a pair found from either side compares equal and
 * pairs can be sorted. The constructor settles the order once, and equality, hash and sorting
 * build on it.
 */
using static Zonkle.Physics.PhysCommon;

namespace Zonkle.Physics;

/// <summary>Two shapes that may touch in a step: a moving circle first, the older one of two.</summary>
public readonly struct CollisionPair : IEquatable<CollisionPair>
{
    public readonly PhysShape b1;
    public readonly PhysShape b2;

    public CollisionPair(PhysShape pb1, PhysShape pb2)
    {
        // A moving circle with id 7 goes before a line with id 3; of two moving circles, 3 goes
        // before 7. At least one side must be a moving circle, otherwise the arguments are just
        // swapped.
        bool keepOrder = IsDynamicCircle(pb1)
            && (!IsDynamicCircle(pb2) || pb1.mSortId < pb2.mSortId);
        b1 = keepOrder ? pb1 : pb2;
        b2 = keepOrder ? pb2 : pb1;
    }

    public static bool operator ==(CollisionPair a, CollisionPair b) => a.Equals(b);

    public static bool operator !=(CollisionPair a, CollisionPair b) => !a.Equals(b);

    public static bool operator <(CollisionPair a, CollisionPair b) => a.SortKey.CompareTo(b.SortKey) < 0;

    public static bool operator >(CollisionPair a, CollisionPair b) => a.SortKey.CompareTo(b.SortKey) > 0;

    /// <summary>
    /// Groups by first shape, then circles before lines before polygons, then by age.
    /// </summary>
    private (int, PhysShapeType, int) SortKey => (b1.mSortId, b2.mObjType, b2.mSortId);

    public bool Equals(CollisionPair other) => ReferenceEquals(b1, other.b1) && ReferenceEquals(b2, other.b2);

    public override bool Equals(object? obj) => obj is CollisionPair other && Equals(other);

    public override int GetHashCode() => HashCode.Combine(b1.mSortId, b2.mSortId);

    public override string ToString() => $"Collision pair: ({b1.mSortId},{b2.mSortId})";

    private static bool IsDynamicCircle(PhysShape shape) => shape is PhysShapeCircle && shape.mUseInfluences;
}
