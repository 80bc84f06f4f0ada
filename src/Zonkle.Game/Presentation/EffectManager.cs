namespace Zonkle.Game.Presentation;

/// <summary>Plays particle effects and small animations.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class EffectManager : Component;
