/*
 * Works out the score thresholds in two steps. InitStarThresholds fills gaps in the level's star
 * settings and builds the array; ApplyABTestVariables then starts from the stored level values,
 * applies the variables by name and restores the rising order. The stored arrays must be filled
 * before that second step.
 */
namespace Zonkle.Game.Scoring;

/// <summary>Where the star and free-ball thresholds come from: the level, its game data, then test variables.</summary>
public sealed partial class ScoreManager
{
    /// <summary>
    /// ApplyABTestVariables copies these and leaves them unchanged, so a multiplier applied twice
    /// doesn't build up.
    /// </summary>
    private int[] _levelStarThresholds = [];
    private int[] _levelFreeBallThresholds = [];

    private void InitStarThresholds()
    {
        // Zero or less counts as not set and takes the default. A later threshold that is set but
        // lies below the one before it is lifted to a fixed gap above that one.
        if (starThreshold1 <= 0) starThreshold1 = DefaultStarThreshold1;
        if (starThreshold2 <= 0) starThreshold2 = DefaultStarThreshold2;
        else if (starThreshold2 < starThreshold1) starThreshold2 = starThreshold1 + MinStarThresholdInitialGap;
        if (starThreshold3 <= 0) starThreshold3 = DefaultStarThreshold3;
        else if (starThreshold3 < starThreshold2) starThreshold3 = starThreshold2 + MinStarThresholdInitialGap;
        // The leading 0 makes the index match the threshold's number, and the third stands twice,
        // so indexes 3 and 4 are equal.
        starThresholds = [0, starThreshold1, starThreshold2, starThreshold3, starThreshold3];
    }

    /// <summary>Null stands for the current level.</summary>
    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        // Factors apply to what the level says, however often the variables come.
        starThresholds = [.. _levelStarThresholds];
        freeBallThresholds = [.. _levelFreeBallThresholds];
        // Without a threshold variable the level's values stay exactly as they are; the spacing
        // further down isn't forced on them.
        if (!variables.Keys.Any(static name => name.StartsWith("star_threshold_") || name.StartsWith("free_ball_threshold_"))) return;
        foreach ((string name, string value) in variables)
        {
            for (int number = 1; number <= 3; number++)
            {
                if (name == $"star_threshold_{number}_absolute")
                    ABTestManager.TryConvertValueAbsolute(value, ref starThresholds[number], MinStarThreshold);
                else if (name == $"star_threshold_{number}_multiplier")
                    ABTestManager.TryConvertValueMultiplier(value, ref starThresholds[number], MinStarThreshold, StarThresholdRoundUpValue);
                else if (number <= freeBallThresholds.Count)
                    ApplyFreeBallVariable(name, value, number);
            }
        }
        // Goes upward, so that a raised threshold also pushes the next. For a step of 1000, the
        // values 5000, 4000 and 5500 become 5000, 6000 and 7000.
        for (int i = 2; i <= 3; i++) starThresholds[i] = Math.Max(starThresholds[i], starThresholds[i - 1] + StarThresholdRoundUpValue);
        // The last entry repeats the third threshold and must follow each change to it.
        starThresholds[4] = starThresholds[3];
        for (int i = 1; i < freeBallThresholds.Count; i++)
            freeBallThresholds[i] = Math.Max(freeBallThresholds[i], freeBallThresholds[i - 1] + FreeBallThresholdRoundUpValue);
    }

    private void ApplyFreeBallVariable(string name, string value, int number)
    {
        // The number counts from 1 and the list from 0. The value goes through a local because a
        // list's indexer can't be passed by ref, and is written back afterwards.
        int threshold = freeBallThresholds[number - 1];
        if (name == $"free_ball_threshold_{number}_absolute")
            ABTestManager.TryConvertValueAbsolute(value, ref threshold, MinFreeBallThreshold);
        else if (name == $"free_ball_threshold_{number}_multiplier")
            ABTestManager.TryConvertValueMultiplier(value, ref threshold, MinFreeBallThreshold, FreeBallThresholdRoundUpValue);
        freeBallThresholds[number - 1] = threshold;
    }
}
