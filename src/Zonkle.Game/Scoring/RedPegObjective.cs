/*
 * Takes the peg manager's actual initial count as its goal.
 */
namespace Zonkle.Game.Scoring;

/// <summary>Clear the orange pegs.</summary>
public sealed class RedPegObjective : LevelObjective
{
    public override int GetGoalValue() => Managers.pegManager.actualInitialRedPegsCount;
}
