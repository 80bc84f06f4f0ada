namespace Zonkle.Game.Elements;

/// <summary>An egg that hatches when it has been hit often enough.</summary>
public sealed class EggHatcher : LooseElement
{
    public override SerializableType serializableType => SerializableType.Egg;

    public override ContactKind contactKind => ContactKind.EggHatcher;

    public override bool CountsAsTouch => true;

    protected override bool isOutOfPlay => false;

    /// <summary>One more hit and it hatches.</summary>
    public bool CanHatchNextHit() => false;

    protected override void OnCaught(Bucket bucket) { }

    protected override void OnFellOut() { }
}
