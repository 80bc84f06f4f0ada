namespace Zonkle.Game.Board.Cannon;

/// <summary>Where the player aims and fires.</summary>
public sealed class TouchTargetController : Component;
