/*
 * Declares a memberless component; the thresholds and star filling belong to the separate class in
 * Zonkle.Game.Scoring.Fever.
 */
namespace Zonkle.Game.Scoring;

public sealed class FeverStarUI : Component;
