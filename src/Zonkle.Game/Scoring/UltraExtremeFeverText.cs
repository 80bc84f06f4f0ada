/*
 * Adds no state or behaviour to Component, only a type of its own.
 */
namespace Zonkle.Game.Scoring;

public sealed class UltraExtremeFeverText : Component;
