namespace Zonkle.Game.Scoring.Objectives;

/// <summary>Drop every droppable thing into the bucket. None lies on a board yet, so it never applies.</summary>
public sealed class DropTheThingObjective : LevelObjective, DroppableObjective
{
    public override string GetDescription() => Localized("ObjectiveDescriptionDropTheThing");

    public Node? AreAllThingsAboutToBeDropped() => null;
}
