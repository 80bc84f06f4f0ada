namespace Zonkle.Game.Board.Pegs;

/// <summary>Owns the pegs and bricks of the level.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class PegManager : ZonkleSerializableManager
{
    private readonly List<Peg> _allPegsAndBricks = [];
    private readonly List<Peg> _redPegs = [];

    public override SerializableManagerType serializableType => SerializableManagerType.PegManager;

    public event Action<Peg>? OnPegRemoved;

    /// <summary>A peg was touched, with the shape that touched it, if one did.</summary>
    public event Action<Peg, PhysShape?>? OnPegTouched;

    public event Action? OnCrumbleComplete;

    public int redPegsCount;
    public int greenPegsCount;
    public int purplePegsCount;

    public IReadOnlyList<Peg> allPegsAndBricks => _allPegsAndBricks;

    public IReadOnlyList<Peg> redPegsAndBricks => _redPegs;

    public int pegsTouchedThisShot { get; private set; }

    public int redPegsTouched { get; private set; }

    public int redPegsTouchedThisShot { get; private set; }

    public int purplePegsTouchedThisShot { get; private set; }

    public bool armoredPegTouched { get; private set; }

    public int actualInitialRedPegsCount { get; private set; }

    public int GetNumberOfPegsLeft() => _allPegsAndBricks.Count;

    public int GetNumberOfRedPegsLeft() => Math.Max(0, actualInitialRedPegsCount - redPegsTouched);

    public void PegTouched(Peg peg, PhysShape? toucher) => OnPegTouched?.Invoke(peg, toucher);

    public void RemovePeg(Peg? peg)
    {
        if (peg is not null) OnPegRemoved?.Invoke(peg);
    }

    public void CrumbleBoard() => OnCrumbleComplete?.Invoke();

    public void FakeCrumbleBoard() => OnCrumbleComplete?.Invoke();

    public void RemoveGoop() { }

    /// <summary>Touched ones too.</summary>
    public List<Peg> FindAllPegsInRadius(Vector3 startPoint, float radius) => [];

    public List<Peg> FindPegsInRadius(Vector3 startPoint, float radius) => [];
}
