namespace Zonkle.Game.Elements;

/// <summary>An egg that hatches when it has been hit often enough.</summary>
public sealed class EggHatcher : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.Egg;

    /// <summary>The egg moves when it is hit.</summary>
    public bool isDynamicPhysicsObject;

    /// <summary>One more hit and it hatches.</summary>
    public bool CanHatchNextHit() => false;
}
