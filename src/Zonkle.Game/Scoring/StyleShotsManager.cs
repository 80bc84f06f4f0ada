namespace Zonkle.Game.Scoring;

[ExecutionOrder(BoardOrder.Managers)]
public sealed class StyleShotsManager : Component;
