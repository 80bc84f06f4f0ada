namespace Zonkle.Game.Scoring.Objectives;

/// <summary>Hatch every egg. None lies on a board yet, so it never applies.</summary>
public sealed class EggHatcherObjective : LevelObjective, DroppableObjective
{
    public override string GetDescription() => Localized("ObjectiveDescriptionEggHatcher");

    public Node? AreAllThingsAboutToBeDropped() => null;

    public int GetRemainingHatchersCount() => 0;

    public List<EggHatcher> GetRemainingEggs() => [];

    /// <summary>True when no egg is left to hatch and the goal is not reached.</summary>
    public bool IsEggHatcherObjectiveFailed() => false;
}
