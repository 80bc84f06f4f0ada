namespace Zonkle.Game.Elements.Markers;

/// <summary>Says that a layout keeps this object where it was put.</summary>
public sealed class DoNotForcePosition : Component;
