namespace Zonkle.Game.Board;

/// <summary>What may still save a level that is about to be lost.</summary>
public sealed partial class BoardManager
{
    public void DroppedEgg() { }

    public void DroppedThingImpossibleObjective() { }

    public void TimeBombWillExplode() { }

    public void OnPointOfLossResumeGame() { }
}
