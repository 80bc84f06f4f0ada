namespace Zonkle.Game.Elements;

/// <summary>Takes a ball in and shoots it out again.</summary>
public sealed class AutoCannon : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.AutoCannon;

    public override bool EndsGuide(Ball ball) => true;
}
