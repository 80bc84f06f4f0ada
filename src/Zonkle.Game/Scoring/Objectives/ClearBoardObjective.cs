/*
 * Holds the number of pegs and bricks as the goal and counts touches against it. With
 * isActiveForLevel off, OnStart leaves early and the goal stays 0, which keeps the objective
 * inactive unless it is forced.
 */
namespace Zonkle.Game.Scoring.Objectives;

/// <summary>Touch every peg and brick.</summary>
public sealed class ClearBoardObjective : LevelObjective
{
    private const string PercentProgressFormat = "{0} %";

    private int _goalValue;

    public bool isActiveForLevel;

    public override void OnStart()
    {
        if (!isActiveForLevel) return;
        _goalValue = Managers.pegManager.allPegsAndBricks.Count;
        Managers.pegManager.OnPegAppeared += _ => _goalValue++;
        Managers.pegManager.OnPegTouched += (_, _) => ModifyCurrentValue(1);
    }

    public override int GetGoalValue() => _goalValue;

    public override string GetDescription() => Localized("ObjectiveDescriptionClearBoard");

    /// <summary>
    /// The product is taken as a long so that it can't overflow. The cast cuts the fraction: 2 of 3
    /// gives 200 / 3, shown as 66 %.
    /// </summary>
    public override string GetProgressText() =>
        string.Format(PercentProgressFormat, _goalValue == 0 ? 0 : (int)((long)currentValue * 100 / _goalValue));

    public override string GetProgressRemainingText() =>
        Remaining(_goalValue - currentValue, "ObjectiveRemainingSingleClearBoard", "ObjectiveRemainingPluralClearBoard");
}
