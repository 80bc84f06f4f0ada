namespace Zonkle.Game.Elements;

/// <summary>A treasure that must fall into the bucket.</summary>
public sealed class DroppableThing : LooseElement
{
    public override SerializableType serializableType => SerializableType.DroppableThing;

    public override ContactKind contactKind => ContactKind.DroppableThing;

    protected override bool isOutOfPlay => false;

    protected override void OnCaught(Bucket bucket) { }

    protected override void OnFellOut() { }
}
