namespace Zonkle.Game.Elements.Markers;

/// <summary>Marks a row of curved bricks for those who lay out levels.</summary>
public sealed class CurvedBrickMonitor : Component;
