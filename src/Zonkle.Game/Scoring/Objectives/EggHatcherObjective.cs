using Zonkle.Game.Elements;

namespace Zonkle.Game.Scoring.Objectives;

/// <summary>Hatch every egg. An egg that falls off the board can't be hatched any more: the level is about to be lost.</summary>
public sealed class EggHatcherObjective : LooseTargetsObjective<EggHatcher>
{
    protected override StyleShotsManager.StyleShot Rival => StyleShotsManager.StyleShot.EggBasket;

    public override string GetDescription() => Localized("ObjectiveDescriptionEggHatcher");

    public override string GetProgressRemainingText() =>
        Remaining(Targets.Count, "ObjectiveRemainingSingleEggHatcher", "ObjectiveRemainingPluralEggHatcher");

    /// <summary>Eggs still on the board, those that hatch right now included.</summary>
    public int GetRemainingHatchersCount() => Targets.Count(static egg => !egg.Dropped);

    public IReadOnlyList<EggHatcher> GetRemainingEggs() => Targets;

    /// <summary>An egg fell off the board, and nobody has brought it back: then it doesn't help any more that others are left.</summary>
    public bool IsEggHatcherObjectiveFailed() => Targets.Any(static egg => egg.Dropped);

    public void AddHatcher(EggHatcher egg)
    {
        Add(egg);
        egg.OnHatched += () => Count(egg);
    }

    public void RemoveHatcher(EggHatcher egg) => Remove(egg);

    /// <summary>The board hears of the first loss alone, and of none once the finale has begun.</summary>
    public void DroppedEgg(EggHatcher egg)
    {
        bool isFirst = Targets.All(other => other == egg || !other.Dropped);
        if (isFirst && !Managers.feverManager.IsFeverModeActive()) Managers.boardManager.DroppedEgg();
    }

    /// <summary>Brings all lost eggs back, and lets the next shot begin although they move.</summary>
    public void RestoreDroppedEggs()
    {
        foreach (EggHatcher egg in Targets)
        {
            if (egg.Dropped) egg.RestoreDroppedEgg();
            Managers.boardManager.shotCompleteLock.Release(egg.Node);
        }
    }
}
