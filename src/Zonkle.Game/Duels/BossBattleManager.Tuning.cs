/*
 * Adjusts how many aims the boss tries and how good an aim he settles for, starting from the
 * level's own values. OnStart first calls ApplyGameData, which saves those values and may replace
 * the coin's odds and the two minimums, and then registers the component for tests.
 * ApplyABTestVariables goes back to the saved values before it applies a map, so it relies on that
 * order.
 */
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Duels;

/// <summary>How strong the boss is, as tunables and tests of settings change it.</summary>
public sealed partial class BossBattleManager : ABTestable
{
    /// <summary>Tests make the boss no weaker than this.</summary>
    public int MinimumShotRefinementIterations = 5;
    public float MinimumShotRefinementQualityFraction = 0.2f;

    /// <summary>What the level says, before any test changes it.</summary>
    private (int Iterations, float QualityFraction) _levelShotRefinement;

    private void ApplyGameData()
    {
        // Saved before the early return, because tests need it without tunables too; otherwise
        // they would start from zero iterations and a zero fraction.
        _levelShotRefinement = (shotRefinementIterations, shotRefinementQualityFraction);
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return;
        GameDataTunables.GetBossBattleDetails(Managers.boardManager.levelDescriptiveName, out float? coinFlip, out int? iterations, out float? fraction);
        // A null result keeps the value already set, here and for both minimums.
        probabilityPlayerGoesFirst = coinFlip ?? probabilityPlayerGoesFirst;
        MinimumShotRefinementIterations = iterations ?? MinimumShotRefinementIterations;
        MinimumShotRefinementQualityFraction = fraction ?? MinimumShotRefinementQualityFraction;
    }

    /// <summary>Null stands for the current level.</summary>
    public string? GetABTestResourceID() => null;

    /// <summary>
    /// Resetting first keeps repeated calls from piling up: a multiplier works on the level's 50
    /// iterations each time, not on its own last result. An empty map thus restores the level's
    /// values.
    /// </summary>
    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        (shotRefinementIterations, shotRefinementQualityFraction) = _levelShotRefinement;
        // Names not listed are skipped. Several for one setting build on each other in the map's
        // order.
        foreach ((string name, string value) in variables)
        {
            switch (name)
            {
                case "shot_refinement_iterations_absolute":
                    ABTestManager.TryConvertValueAbsolute(value, ref shotRefinementIterations, MinimumShotRefinementIterations);
                    break;
                case "shot_refinement_iterations_additive":
                    ABTestManager.TryConvertValueAdditive(value, ref shotRefinementIterations, MinimumShotRefinementIterations);
                    break;
                case "shot_refinement_iterations_multiplier":
                    ABTestManager.TryConvertValueMultiplier(value, ref shotRefinementIterations, MinimumShotRefinementIterations);
                    break;
                case "shot_refinement_quality_fraction_absolute":
                    ABTestManager.TryConvertValueAbsolute(value, ref shotRefinementQualityFraction, MinimumShotRefinementQualityFraction);
                    break;
                case "shot_refinement_quality_fraction_additive":
                    ABTestManager.TryConvertValueAdditive(value, ref shotRefinementQualityFraction, MinimumShotRefinementQualityFraction);
                    break;
                case "shot_refinement_quality_fraction_multiplier":
                    ABTestManager.TryConvertValueMultiplier(value, ref shotRefinementQualityFraction, MinimumShotRefinementQualityFraction);
                    break;
            }
        }
    }
}
