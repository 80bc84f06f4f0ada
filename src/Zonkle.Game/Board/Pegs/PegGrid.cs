using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Board.Pegs;

/// <summary>
/// A regular field of pegs that refills itself between shots: new pegs drop into every empty cell, and some of them
/// take the places of the orange and green ones that are gone.
/// </summary>
public sealed class PegGrid : Component
{
    /// <summary>Off the middle by a hair: a ball that drops straight down can't balance on a peg.</summary>
    private const float FuzzyOffsetX = 0.001f;

    // Settings

    /// <summary>Columns.</summary>
    [Within(1, 100)]
    public int width = 1;

    /// <summary>Rows.</summary>
    [Within(1, 100)]
    public int height = 1;

    public float intervalX = 1f;
    public float intervalY = 1f;
    public Template pegPrefab = null!;

    /// <summary>How many orange pegs the grid aims for.</summary>
    public int maxSimultaneousRedPegs;

    /// <summary>The chance of each missing one to come with a refill; the first fill brings all.</summary>
    [Within(0, 1)]
    public float redPegChance = 1f;

    public int maxSimultaneousGreenPegs;

    [Within(0, 1)]
    public float greenPegChance = 1f;

    /// <summary>How far above its cell a new peg starts.</summary>
    public float newPegStartOffsetY = 10f;

    /// <summary>Seconds by which each column, and each row from the bottom, starts later than the last.</summary>
    [Within(0, 10)]
    public float newPegTweenDelay = 0.03f;

    [Within(0, 10)]
    public float newPegTweenTime = 0.5f;

    // State

    private readonly List<Peg> _refillPegs = [];
    private Peg?[,] _pegs = new Peg?[0, 0];
    private int _redPegCount;
    private int _greenPegCount;
    private bool _firstFill = true;

    // Life cycle

    public override void OnCreate()
    {
        _pegs = new Peg?[width, height];
        Managers.curatedRandomnessManager.refillPegs = true;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Managers.pegManager.OnPegRemoved += OnPegRemoved;
    }

    // Refill

    private IEnumerator<Wait> Refill()
    {
        for (int column = 0; column < width; column++)
            for (int row = 0; row < height; row++)
                if (_pegs[column, row] is null) DropPeg(column, row);
        if (_refillPegs.Count == 0) yield break;

        Managers.curatedRandomnessManager.refillLock.Acquire(this);
        Peg[] fresh = [.. _refillPegs];
        yield return Wait.Frame;
        ZDebug.LogWarning($"needed={maxSimultaneousRedPegs}, existing={_redPegCount}");
        int redNeeded = maxSimultaneousRedPegs - Math.Max(0, _redPegCount);
        int greenNeeded = maxSimultaneousGreenPegs - Math.Max(0, _greenPegCount);
        ZDebug.LogWarning($"BEFORE - redPegsCount={redNeeded}, greenPegsCount={greenNeeded}");
        if (!_firstFill)
        {
            redNeeded = Draw(redNeeded, redPegChance);
            greenNeeded = Draw(greenNeeded, greenPegChance);
        }
        ZDebug.LogWarning($"AFTER - redPegsCount={redNeeded}, greenPegsCount={greenNeeded}");
        Managers.pegManager.ColorRandomPegs(fresh, Peg.Type.Red, redNeeded);
        Managers.pegManager.ColorRandomPegs(fresh, Peg.Type.Green, greenNeeded);
        foreach (Peg peg in fresh)
        {
            if (peg.type == Peg.Type.Green) _greenPegCount++;
            else if (peg.type == Peg.Type.Red) _redPegCount++;
            Managers.pegManager.NotifyPegAdded(peg);
        }
        ZDebug.LogWarning($"_redPegCount={_redPegCount}");
        _firstFill = false;
    }

    private void DropPeg(int column, int row)
    {
        // Every second row is shifted by half a cell.
        var cell = new Vector3(
            FuzzyOffsetX + intervalX * (column - (width - 1) * 0.5f + row % 2 * 0.5f),
            intervalY * ((height - 1) * 0.5f - row), 0f);
        Node node = pegPrefab.Instantiate(Node);
        node.LocalPosition = cell + new Vector3(0f, newPegStartOffsetY, 0f);
        var peg = node.Require<Peg>();
        // Only one may bring it back: the refill mode where touched pegs stay on the board, the grid elsewhere.
        peg.canRefill &= Managers.curatedRandomnessManager.doFakeCrumble;
        peg.gridX = column;
        peg.gridY = row;
        _pegs[column, row] = peg;
        _refillPegs.Add(peg);
        node.Tween(new TweenSettings
        {
            Kind = TweenKind.MoveTo, To = cell, Seconds = newPegTweenTime, Delay = newPegTweenDelay * (column + height - row),
        }).OnComplete(() => OnPegTweenComplete(peg));
    }

    private int Draw(int chances, float chance)
    {
        int drawn = 0;
        for (int i = 0; i < chances; i++)
            if (Random.Value < chance) drawn++;
        return drawn;
    }

    // Handlers

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state == BoardManager.State.RefillPegs) StartTask(Refill());
    }

    private void OnPegTweenComplete(Peg peg)
    {
        // While the peg was in the air, a simulated shot may have put its shape there.
        peg.MarkDirty();
        _refillPegs.Remove(peg);
        if (_refillPegs.Count == 0) Managers.curatedRandomnessManager.refillLock.Release(this);
    }

    private void OnPegRemoved(Peg peg)
    {
        if (peg.canRefill || peg.gridX < 0 || peg.gridY < 0 || _pegs[peg.gridX, peg.gridY] != peg) return;
        _pegs[peg.gridX, peg.gridY] = null;
        peg.gridX = peg.gridY = -1;
        if (peg.type == Peg.Type.Green) _greenPegCount--;
        if (peg.type != Peg.Type.Red) return;
        _redPegCount--;
        ZDebug.LogWarning($"_redPegCount={_redPegCount}");
    }
}
