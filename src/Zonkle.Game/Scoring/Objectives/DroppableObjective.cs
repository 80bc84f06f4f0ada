namespace Zonkle.Game.Scoring.Objectives;

/// <summary>An objective whose targets fall off the board.</summary>
public interface DroppableObjective
{
    /// <summary>The object to follow when every target left is about to fall out; else none.</summary>
    Node? AreAllThingsAboutToBeDropped();

    /// <summary>Where a target last counted: the finale begins there.</summary>
    Vector3 lastPlace { get; }
}
