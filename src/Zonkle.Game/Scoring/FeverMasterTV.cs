/*
 * Declares a component with no members of its own; code inside Zonkle.Game.Scoring.Fever binds
 * this name to that namespace's class instead.
 */
namespace Zonkle.Game.Scoring;

public sealed class FeverMasterTV : Component;
