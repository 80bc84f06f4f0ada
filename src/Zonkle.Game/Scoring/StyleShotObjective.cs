/*
 * Defines a level objective whose goal value is always zero.
 */
namespace Zonkle.Game.Scoring;

public sealed class StyleShotObjective : LevelObjective
{
    public override int GetGoalValue() => 0;
}
