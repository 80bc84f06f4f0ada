namespace Zonkle.Game.Elements;

/// <summary>Moves its node and all that lies on it by a periodic law.</summary>
public abstract class Mover : Component;
