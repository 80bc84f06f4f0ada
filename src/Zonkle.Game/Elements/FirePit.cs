namespace Zonkle.Game.Elements;

/// <summary>Burns balls that don't burn already.</summary>
public sealed class FirePit : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.FirePit;

    public override ContactKind contactKind => ContactKind.FirePit;

    public override bool EndsGuide(Ball ball) => !ball.ringOfFireEnabled;
}
