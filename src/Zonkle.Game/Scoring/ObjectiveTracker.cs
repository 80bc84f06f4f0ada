using Zonkle.Game.Scoring.Objectives;

namespace Zonkle.Game.Scoring;

/// <summary>Remembers what was last shown of an objective.</summary>
public sealed class ObjectiveTracker(LevelObjective objective)
{
    private int _lastValue = -1;
    private int _lastGoalValue = -1;

    public LevelObjective objective { get; } = objective;

    /// <summary>True once after each change.</summary>
    public bool HasChanged()
    {
        int value = objective.GetCurrentValue();
        int goal = objective.GetGoalValue();
        if (value == _lastValue && goal == _lastGoalValue) return false;
        _lastValue = value;
        _lastGoalValue = goal;
        return true;
    }
}
