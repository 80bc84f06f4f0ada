namespace Zonkle.Game.Presentation;

/// <summary>Turns what happens on the board into sounds.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class SoundManager : Component;
