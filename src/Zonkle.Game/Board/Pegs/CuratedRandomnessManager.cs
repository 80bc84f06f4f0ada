namespace Zonkle.Game.Board.Pegs;

/// <summary>The mode in which removed pegs are refilled between shots.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class CuratedRandomnessManager : Component
{
    private const float ShortestRefill = 0.1f;

    // Settings

    public bool refillPegs;

    /// <summary>Refilling boards only: touched pegs stay where they are.</summary>
    public bool doFakeCrumble;

    // State

    /// <summary>Touched pegs stay on the board for the next shot.</summary>
    public bool keepsTouchedPegs => refillPegs && doFakeCrumble;

    /// <summary>Whoever still refills holds this; when the last one lets go, the board is ready for the next shot.</summary>
    public ObjectLock refillLock { get; } = new();

    // Life cycle

    public override void OnStart()
    {
        refillLock.OnLockReleased += Managers.boardManager.PegRefillComplete;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
    }

    // Actions

    /// <summary>Colours the opening board.</summary>
    public void RandomizeBoard(IReadOnlyList<Peg> pegList, bool applyRandomness) { }

    // Handlers

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.RefillPegs) return;
        refillLock.Acquire(this);
        this.InvokeAsync(ShortestRefill, () => refillLock.Release(this));
    }
}
