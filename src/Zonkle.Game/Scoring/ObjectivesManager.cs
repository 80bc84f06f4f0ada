/*
 * Gives fixed answers, no primary objective and not all satisfied, while its event is raised only
 * through RaiseAllSatisfied, which does nothing without subscribers.
 */
namespace Zonkle.Game.Scoring;

/// <summary>Watches the level's objectives.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class ObjectivesManager : ZonkleSerializableManager
{
    public override SerializableManagerType serializableType => SerializableManagerType.ObjectivesManager;

    public event Action? OnAllObjectivesSatisfied;

    public bool AreAllObjectivesSatisfied() => false;

    public LevelObjective? GetPrimaryObjective() => null;

    internal void RaiseAllSatisfied() => OnAllObjectivesSatisfied?.Invoke();
}
