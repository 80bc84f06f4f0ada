/*
 * Declares a type that counts nothing itself and isn't interchangeable with the FeverScoreTally in
 * Zonkle.Game.Scoring.Fever.
 */
namespace Zonkle.Game.Scoring;

public sealed class FeverScoreTally : Component;
