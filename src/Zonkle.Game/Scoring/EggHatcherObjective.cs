/*
 * Answers zero whenever this objective's goal value is asked for.
 */
namespace Zonkle.Game.Scoring;

public sealed class EggHatcherObjective : LevelObjective
{
    public override int GetGoalValue() => 0;
}
