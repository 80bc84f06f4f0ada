namespace Zonkle.Game.Elements;

/// <summary>Stands between two bonus buckets.</summary>
public sealed class BonusBucketBumper : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.NotSerializable;
}
