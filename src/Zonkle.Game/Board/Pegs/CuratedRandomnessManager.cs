using Zonkle.Physics;

namespace Zonkle.Game.Board.Pegs;

/// <summary>
/// The mode in which pegs are refilled between shots: what a ball took off the board flies back in with new colours,
/// and now and then the whole board is shuffled.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class CuratedRandomnessManager : Component
{
    /// <summary>Seconds of a refill in which nothing has to come back.</summary>
    private const float ShortestRefill = 0.1f;

    // Settings

    public bool refillPegs;

    /// <summary>Every refill shuffles and colours the whole board; else only the first one shuffles.</summary>
    public bool shufflePegsEveryShot;

    /// <summary>Refilling boards only: touched pegs stay where they are.</summary>
    public bool doFakeCrumble;

    // State

    /// <summary>Touched or removed since the last refill, each once.</summary>
    private readonly List<Peg> _pegsToRefill = [];
    private bool _firstStateChange = true;
    private int _effectiveShotCount;
    private int _ballCountAtStartOfShot;
    private float _averageRedPegsPerShot;

    /// <summary>Touched pegs stay on the board for the next shot.</summary>
    public bool keepsTouchedPegs => refillPegs && doFakeCrumble;

    /// <summary>Whoever still refills holds this; when the last one lets go, the board is ready for the next shot.</summary>
    public ObjectLock refillLock { get; } = new();

    /// <summary>A refill begins: what the last one has brought, and how many objectives a shot has met on average.</summary>
    public event Action<RefillCount, float>? OnRefill;

    // Life cycle

    public override void OnCreate()
    {
        ApplyGameData();
        SharedManagers.abTestManager.RegisterTestable(this);
    }

    public override void OnStart()
    {
        if (!refillPegs) return;
        MakeRefillTargets();
        refillLock.OnLockReleased += Managers.boardManager.PegRefillComplete;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Managers.pegManager.OnPegRemoved += NoteForRefill;
        Managers.pegManager.OnPegTouched += OnPegTouched;
        PlaceObstacles();
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    // A refill

    private void StartRefill()
    {
        // No refill after lightning: what it has cleared comes back after the next ball, unless that would find an empty board.
        if (SharedManagers.boostManager.IsLightningStrikeActive() && Managers.pegManager.allPegsAndBricks.Count > 0) return;
        bool isShuffle = _firstStateChange || (shufflePegsEveryShot && _pegsToRefill.Count > 0);
        _firstStateChange = false;
        StartTask(HoldBoard(isShuffle ? DoShuffleMoment() : _pegsToRefill.Count > 0 ? DoDelayThenCompleteRefill() : Rest()));
        OnRefill.Raise(_added, _averageRedPegsPerShot);
    }

    /// <summary>The next shot waits for these steps, and comes even when one of them fails.</summary>
    private IEnumerator<Wait> HoldBoard(IEnumerator<Wait> steps)
    {
        refillLock.Acquire(this);
        try
        {
            while (steps.MoveNext()) yield return steps.Current;
        }
        finally
        {
            // Letting go leads to the next shot, which a board that was taken down meanwhile doesn't have.
            if (this.Alive() is not null) refillLock.Release(this);
        }
    }

    private static IEnumerator<Wait> Rest()
    {
        yield return Wait.Seconds(ShortestRefill);
    }

    private IEnumerator<Wait> DoDelayThenCompleteRefill()
    {
        RefillPegs(true);
        yield return Wait.Seconds(newPegTweenTime);
    }

    private void RefillPegs(bool randomize)
    {
        _obstacles.RemoveAll(static obstacle => obstacle.Alive() is null);
        _pegsToRefill.RemoveAll(static peg => peg.Alive() is null);
        foreach (Peg peg in _pegsToRefill)
        {
            peg.Node.SetActive(true);
            if (peg.IsRemoved)
            {
                FlyIn(peg.Node);
                Managers.pegManager.NotifyPegAdded(peg);
            }
            else
            {
                peg.ResetTouchedState();
            }
        }
        if (randomize)
        {
            IReadOnlyList<Peg> pegs = shufflePegsEveryShot ? ClearBoardColors() : _pegsToRefill;
            RandomizeBoard(pegs, true);
        }
        Managers.pegManager.ResetPegLists();
        _pegsToRefill.Clear();
    }

    // Handlers

    private void OnBoardStateChanged(BoardManager.State state)
    {
        int ballCount = Managers.boardManager.ballCount;
        switch (state)
        {
            case BoardManager.State.ShotInProgress:
                _ballCountAtStartOfShot = ballCount;
                break;
            case BoardManager.State.ShotComplete:
                if (ballCount <= _ballCountAtStartOfShot) _effectiveShotCount++;
                float progress = Managers.objectivesManager.GetPrimaryObjective()?.GetCurrentValue() ?? 0;
                _averageRedPegsPerShot = progress / Math.Max(1, _effectiveShotCount);
                break;
            case BoardManager.State.RefillPegs:
                StartRefill();
                break;
        }
    }

    private void OnPegTouched(Peg peg, PhysShape? toucher) => NoteForRefill(peg);

    private void NoteForRefill(Peg peg)
    {
        if (peg.type == Peg.Type.Red) _redPegCount--;
        if (peg.canRefill && !_pegsToRefill.Contains(peg)) _pegsToRefill.Add(peg);
    }
}
