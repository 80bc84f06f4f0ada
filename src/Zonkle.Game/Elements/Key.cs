namespace Zonkle.Game.Elements;

/// <summary>Unlocks other objects when a ball touches it.</summary>
public sealed class Key : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.Key;

    public override bool CountsAsTouch => true;
}
