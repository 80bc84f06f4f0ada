/*
 * Gives this objective a fixed goal value of zero.
 */
namespace Zonkle.Game.Scoring;

public sealed class DropTheThingObjective : LevelObjective
{
    public override int GetGoalValue() => 0;
}
