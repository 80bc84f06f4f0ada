/*
 * Adds no state or behaviour to Component; the rainbow that sweeps and calls for stars is the type
 * in Zonkle.Game.Scoring.Fever.
 */
namespace Zonkle.Game.Scoring;

public sealed class FeverRainbow : Component;
