using Zonkle.Game.Elements;

namespace Zonkle.Game.Scoring.Objectives;

/// <summary>Every treasure must leave the board, through the bucket or past it.</summary>
public sealed class DropTheThingObjective : LooseTargetsObjective<DroppableThing>
{
    private Node? _bucketEffect;
    private Node? _bottomGlowEffect;

    /// <summary>Plays in the bucket from the first catch on.</summary>
    public Template? bucketEffectTemplate;

    /// <summary>Plays at the foot of the board from the first drop on, where the template says.</summary>
    public Template? bottomGlowEffectTemplate;

    protected override StyleShotsManager.StyleShot Rival => StyleShotsManager.StyleShot.DropIntoBucket;

    public override string GetDescription() => Localized("ObjectiveDescriptionDropTheThing");

    public override string GetProgressRemainingText() =>
        Remaining(GetRemainingThingsCount(), "ObjectiveRemainingSingleDropTheThing", "ObjectiveRemainingPluralDropTheThing");

    public int GetRemainingThingsCount() => Targets.Count;

    public void AddThing(DroppableThing thing)
    {
        Add(thing);
        thing.OnDropped += () => OnThingDropped(thing);
    }

    public void RemoveThing(DroppableThing thing) => Remove(thing);

    public void PlayBucketEffect(Bucket bucket)
    {
        if (_bucketEffect is not null || bucketEffectTemplate is null) return;
        Node place = bucket.coverSprite ?? bucket.Node;
        _bucketEffect = bucketEffectTemplate.Instantiate(bucket.Node, place.Position);
    }

    private void OnThingDropped(DroppableThing thing)
    {
        _bottomGlowEffect ??= bottomGlowEffectTemplate?.Instantiate(Managers.objectRegistry.levelObjects);
        Count(thing);
    }
}
