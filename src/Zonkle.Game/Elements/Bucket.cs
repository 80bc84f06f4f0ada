namespace Zonkle.Game.Elements;

/// <summary>The moving catch bucket at the board's foot.</summary>
public sealed class Bucket : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.NotSerializable;

    public Node? bucket_sprite_front;
    public Node? textPlacement;

    public bool ContainsPhysShape(PhysShape physShape) => false;

    public void PhysicsUpdate(float dt) { }

    public void PunchGlow() { }

    public void UpdateBucketEnabled() { }
}
