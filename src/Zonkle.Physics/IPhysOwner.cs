namespace Zonkle.Physics;

/// <summary>The board object that owns a shape and hears of its contacts.</summary>
public interface IPhysOwner
{
    /// <summary>True for what plays as a ball: its contacts are always reported.</summary>
    bool IsBall { get; }

    /// <summary>Contacts of this object are reported even when neither side is a ball.</summary>
    bool CanHandleCollisions { get; }

    /// <param name="other">The other side's shape; none for an area effect.</param>
    void OnCollision(PhysShape? other);
}
