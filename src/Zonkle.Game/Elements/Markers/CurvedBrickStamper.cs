namespace Zonkle.Game.Elements.Markers;

/// <summary>Marks where curved bricks were stamped from.</summary>
public sealed class CurvedBrickStamper : Component;
