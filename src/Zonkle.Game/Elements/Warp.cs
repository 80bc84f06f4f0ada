namespace Zonkle.Game.Elements;

/// <summary>Takes a ball to its other end.</summary>
public sealed class Warp : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.Warp;

    public override bool EndsGuide(Ball ball) => true;
}
