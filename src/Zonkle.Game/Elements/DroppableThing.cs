namespace Zonkle.Game.Elements;

/// <summary>A treasure that must fall into the bucket.</summary>
public sealed class DroppableThing : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.DroppableThing;
}
