/*
 * Declares a bare component, a separate type from the FeverMeter in Zonkle.Game.Scoring.Meters, so
 * the namespace decides which one a name means.
 */
namespace Zonkle.Game.Scoring;

public sealed class FeverMeter : Component;
