namespace Zonkle.Game.Elements.Markers;

/// <summary>Marks the board's floor.</summary>
public sealed class Floor : Component;
