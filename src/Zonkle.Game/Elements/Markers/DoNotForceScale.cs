namespace Zonkle.Game.Elements.Markers;

/// <summary>Says that a layout keeps this object at its own size.</summary>
public sealed class DoNotForceScale : Component;
