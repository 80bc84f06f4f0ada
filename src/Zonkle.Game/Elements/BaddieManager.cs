using Zonkle.Game.Board.Pegs;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Elements;

/// <summary>How many voles come, and which pegs they, the crabs and the hopping puffers have picked this turn.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class BaddieManager : Component, ABTestable
{
    private const string ABTestVariableBaddieCountMultiplier = "baddie_count_multiplier";
    private const int MinBaddieCount = 0;

    // Settings

    public Template? baddieTemplate;

    /// <summary>Those that come when the board starts; others may be placed in the level.</summary>
    [Within(0, 50)]
    public int baddieCount;

    // State

    private int _levelBaddieCount;

    /// <summary>Pegs that one of these creatures has picked this turn. The others leave them alone while there are free ones.</summary>
    public List<Peg> targetPegs { get; } = [];

    /// <summary>How many the player has hit in this level.</summary>
    public int baddiesDestroyed { get; private set; }

    // Life cycle

    public override void OnCreate()
    {
        if (GameDataTunables.IsGameDataTunablesEnabled())
        {
            GameDataTunables.GetBaddieCount(Managers.boardManager.levelDescriptiveName, out int? count);
            baddieCount = count ?? baddieCount;
        }
        _levelBaddieCount = baddieCount;
        SharedManagers.abTestManager.RegisterTestable(this);
        Managers.boardManager.OnBoardStart += OnBoardStart;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Managers.serializationManager.OnBeforeStateSnapshotRestore += targetPegs.Clear;
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    // Picking

    /// <summary>Pegs that can be picked: on the board, bare, and nobody's yet.</summary>
    public List<Peg> FindFreePegs(IReadOnlyList<Peg> pegs) =>
        PegManager.FindPegsOnBoard(pegs).FindAll(peg => peg.CanBeTouched() && !targetPegs.Contains(peg));

    /// <summary>Any of them but the last, unless there is no other.</summary>
    public Peg Draw(List<Peg> pegs) => pegs[Random.Range(0, pegs.Count - 1)];

    public void IncrementBaddiesDestroyed() => baddiesDestroyed++;

    // Tests

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        int count = _levelBaddieCount;
        if (variables.TryGetValue(ABTestVariableBaddieCountMultiplier, out string? value)
            && ABTestManager.TryConvertValueMultiplier(value, ref count, MinBaddieCount)) baddieCount = count;
    }

    // Board events

    private void OnBoardStart()
    {
        for (int i = 0; i < baddieCount; i++) baddieTemplate?.Instantiate(Managers.objectRegistry.levelObjects);
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.ReadyToShoot) targetPegs.Clear();
    }
}
