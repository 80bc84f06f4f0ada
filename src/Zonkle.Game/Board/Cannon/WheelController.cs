namespace Zonkle.Game.Board.Cannon;

/// <summary>The wheel by which the cannon can be turned finely.</summary>
public sealed class WheelController : Component;
