namespace Zonkle.Game.Masters;

/// <summary>For traces of a power that last as long as the shot.</summary>
public sealed class DestroyObjectAtShotComplete : Component
{
    public override void OnStart() => Managers.boardManager.OnStateChanged += OnBoardStateChanged;

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.boardManager.OnStateChanged -= OnBoardStateChanged;
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state == BoardManager.State.ShotComplete) Host.Destroy(Node);
    }
}
