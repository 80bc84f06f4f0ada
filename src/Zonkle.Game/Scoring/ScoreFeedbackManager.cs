namespace Zonkle.Game.Scoring;

[ExecutionOrder(BoardOrder.Managers)]
public sealed class ScoreFeedbackManager : Component;
