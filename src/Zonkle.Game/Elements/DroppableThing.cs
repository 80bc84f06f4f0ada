/*
 * Turns a treasure's exit from the board into points, or into a report that the bucket goal is
 * lost. The treasure joins the objective in OnCreate; a catch and a fall both end in
 * YouDroppedTheThingYouGenius, the catch after paying its bonus. That method sets _dropped, which
 * takes the treasure out of play, and strikes it off the objective before judging the goal. If the
 * goal is still in reach, it acquires shotCompleteLock, which OnDestroy releases after the delayed
 * removal.
 */
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Objectives;

namespace Zonkle.Game.Elements;

/// <summary>A treasure that must leave the board: below the floor it counts, in the bucket it pays more.</summary>
public sealed class DroppableThing : LooseElement
{
    // Settings

    [Within(0, 1000000)]
    public int pointsForDrop = 5000;

    [Within(0, 1000000)]
    public int pointsForBucketCatch = 10000;

    // State

    private bool _dropped;

    public override SerializableType serializableType => SerializableType.DroppableThing;

    public override ContactKind contactKind => ContactKind.DroppableThing;

    protected override bool isOutOfPlay => _dropped;

    /// <summary>It left play, and the level can still be won.</summary>
    public event Action? OnDropped;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        if (Managers.dropTheThingObjective is { } objective) objective.AddThing(this);
        else ZDebug.LogWarning($"'{Node.Path}' lies on a board without a DropTheThingObjective: it counts for nothing.");
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        // The managers may already be gone during teardown. The calls below also run for a
        // treasure that never dropped, and RemoveThing runs a second time for one that did.
        if (!Managers.InstanceInitialized()) return;
        Managers.boardManager.shotCompleteLock.Release(this);
        Managers.dropTheThingObjective?.RemoveThing(this);
    }

    // The drop

    protected override void OnCaught(Bucket bucket)
    {
        bucket.PunchGlow();
        // Reported before the shared path, which compares the goal's current value with the
        // treasures left.
        Managers.styleShotsManager.OnEggOrGemInBucket(StyleShotsManager.StyleShot.DropIntoBucket, pointsForBucketCatch);
        Managers.dropTheThingObjective?.PlayBucketEffect(bucket);
        YouDroppedTheThingYouGenius();
        Managers.soundManager.GemInBucket(Node);
    }

    protected override void OnFellOut() => YouDroppedTheThingYouGenius();

    private void YouDroppedTheThingYouGenius()
    {
        _dropped = true;
        // Must come before the goal check, whose count of remaining treasures has to leave this
        // one out.
        Managers.dropTheThingObjective?.RemoveThing(this);
        BoardManager board = Managers.boardManager;
        if (IsBucketGoalOutOfReach())
        {
            board.DroppedThingImpossibleObjective();
        }
        else
        {
            Managers.styleShotsManager.AddStyleShot(StyleShotsManager.StyleShot.DropTheThing, pointsForDrop, Vector3.Zero, displayTextAndPoints: true, allCaps: true);
            board.shotCompleteLock.Acquire(this);
            OnDropped.Raise();
            if (board.state == BoardManager.State.ShotComplete) Managers.pegManager.CrumbleBoard();
        }
        this.InvokeAsync(RemovalDelay, RemovePhysicsObjectAndDestroy);
    }

    /// <summary>The level asks for more catches than there are treasures left.</summary>
    private static bool IsBucketGoalOutOfReach()
    {
        StyleShotObjective shots = Managers.styleShotObjective;
        // With a goal of 3, one catch so far and one treasure left, 1 < 3 - 1 holds and the goal
        // is lost; with two left it isn't.
        return shots.IsTrackingStyleShot(StyleShotsManager.StyleShot.DropIntoBucket) && Managers.dropTheThingObjective is { } things
            && things.GetRemainingThingsCount() < shots.GetGoalValue() - shots.GetCurrentValue();
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        // Deserialize must read these values in the same order.
        base.Serialize(writer);
        writer.Write(_dropped);
        writer.Write(isDynamicPhysicsObject);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        _dropped = reader.ReadBoolean();
        isDynamicPhysicsObject = reader.ReadBoolean();
    }
}
