namespace Zonkle.Game.Elements;

/// <summary>A bomb that counts the shots.</summary>
public sealed class TimeBomb : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.TimeBomb;

    public override ContactKind contactKind => ContactKind.TimeBomb;

    public override bool CountsAsTouch => true;

    /// <summary>Turns before it explodes.</summary>
    public int currentTurnsRemaining { get; private set; }
}
