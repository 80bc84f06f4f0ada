/*
 * Declares a component that has no settings, state or behaviour of its own.
 */
namespace Zonkle.Game.Scoring;

public sealed class MinigamePrompt : Component;
