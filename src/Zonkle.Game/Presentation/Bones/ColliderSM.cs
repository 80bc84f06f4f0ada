/*
 * Holds the plain values of a collider, which a trigger frame's bone entry keeps for its collider
 * change. Both constructors start from the defaults in Reset, and the copying one then takes over
 * the other's fields through CopyCollider.
 */
namespace CustomBoneAnimation;

public enum COLLIDER_TYPE { None = 0, Sphere = 1, Box = 2 }

/// <summary>A touch area that a trigger frame describes. Only its layer takes effect.</summary>
public sealed class ColliderSM
{
    public COLLIDER_TYPE type;
    public Vector3 center;
    public Vector3 boxSize;
    public float sphereRadius;
    public bool useAnimationLayer;
    public int layer;
    public bool isTrigger;
    public string tag = "";

    public ColliderSM() => Reset();

    public ColliderSM(ColliderSM? other)
    {
        Reset();
        // Null isn't an error here: the new collider just keeps the defaults.
        if (other is not null) CopyCollider(other);
    }

    public void Reset()
    {
        type = COLLIDER_TYPE.None;
        center = boxSize = Vector3.Zero;
        sphereRadius = 0f;
        useAnimationLayer = true;
        layer = 0;
        isTrigger = true;
        tag = "";
    }

    /// <summary>
    /// Copying a TriggerFrameBone ends up here, so a field left out would silently fall back to its
    /// default in the copy.
    /// </summary>
    public void CopyCollider(ColliderSM other)
    {
        type = other.type;
        center = other.center;
        boxSize = other.boxSize;
        sphereRadius = other.sphereRadius;
        useAnimationLayer = other.useAnimationLayer;
        layer = other.layer;
        isTrigger = other.isTrigger;
        tag = other.tag;
    }
}
