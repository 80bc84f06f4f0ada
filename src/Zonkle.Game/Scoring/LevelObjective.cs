namespace Zonkle.Game.Scoring;

/// <summary>One goal of a level.</summary>
public abstract class LevelObjective : Component
{
    /// <summary>The progress so far.</summary>
    public int currentValue;

    public abstract int GetGoalValue();

    public bool IsSatisfied() => currentValue >= GetGoalValue();
}
