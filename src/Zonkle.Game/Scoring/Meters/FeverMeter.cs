using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Presentation;
using Zonkle.Physics;

namespace Zonkle.Game.Scoring.Meters;

/// <summary>
/// The meter of orange pegs at the foot of the board. Each hit sends sparks from its peg to the bar's head, which moves
/// on when they arrive; marks light up with the multiplier. It rests once the finale has sent it away.
/// </summary>
public sealed class FeverMeter : Component
{
    private const float MarkDelay = 0.1f;

    /// <summary>The sparks arrive a little before their effect ends.</summary>
    private const float WipeShare = 0.95f;

    private static readonly int[] MarkedMultipliers = [2, 3, 5, 10];

    private int _currentMultiplierIndex;
    private int _lastMultiplier = -1;
    private int _maxThreshold;
    private int _lastOrangeCount;
    private int _wipesUnderWay;

    // Settings

    public SpriteRenderer filledMeter = null!;

    /// <summary>The lit marks of x2, x3, x5 and x10.</summary>
    public Node[] multipliersFull = [];

    /// <summary>The same marks while they wait.</summary>
    public Node[] multipliersEmpty = [];

    /// <summary>From one mark to the next, at least.</summary>
    public float markWidth = 0.65f;

    /// <summary>The head that moves along the meter.</summary>
    public Node meterBar = null!;

    public Node fillStartPlaceholder = null!;
    public Node fillEndPlaceholder = null!;
    public bool shootParticles = true;
    public Template? orangePegEffectTemplate;
    public Template? multiplierEffectTemplate;

    /// <summary>From a peg to the bar's head.</summary>
    [Within(0.05, 5)]
    public float wipeSeconds = 0.5f;

    // Life cycle

    public override void OnStart()
    {
        foreach (Node mark in multipliersFull) mark.SetActive(false);
        Managers.pegManager.OnPegTouched += OnPegTouched;
        Managers.playerScoreManager.OnMultiplierChanged += OnMultiplierChanged;
        if (Managers.bossScoreManager is { } boss) boss.OnMultiplierChanged += OnMultiplierChanged;
        Managers.serializationManager.OnStateSnapshotRestored += UpdateMultiplierMarks;
        IReadOnlyList<int> ladder = Managers.scoreManager.GetMultiplierThresholds();
        for (int i = 0; i < ladder.Count; i++)
            if (ladder[i] != 0) _maxThreshold = i;
        for (int i = 1; i < ladder.Count; i++) PlaceMark(ladder[i], i);
        SpreadMarks();
        MoveBar(0);
        UpdateMultiplierMarks();
    }

    // Bar

    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        if (peg.type != Peg.Type.Red || !Node.ActiveInTree) return;
        // Not taken from the scores: in a duel they hear of a peg only after the meter. Where pegs grow back, the bar stands still.
        int count = Managers.curatedRandomnessManager.refillPegs ? 0 : Managers.pegManager.redPegsTouched;
        if (!shootParticles || orangePegEffectTemplate is null)
        {
            UpdateBar(count);
            return;
        }
        Node wipe = Managers.effectManager.DoParticleWipe(orangePegEffectTemplate, [peg.Node.Position, meterBar.Position], wipeSeconds * WipeShare);
        _wipesUnderWay++;
        this.InvokeAsync(wipeSeconds, () =>
        {
            _wipesUnderWay--;
            UpdateBar(count);
        });
    }

    /// <summary>The bar never moves back.</summary>
    private void UpdateBar(int count)
    {
        if (count <= _lastOrangeCount) return;
        _lastOrangeCount = count;
        MoveBar(count);
        meterBar.Pop(0.8f, 0.4f);
    }

    /// <summary>Where the bar's head stands after so many orange pegs.</summary>
    private float PlaceOf(int count)
    {
        float part = _maxThreshold == 0 ? 0f : Math.Clamp(count / (float)_maxThreshold, 0f, 1f);
        return float.Lerp(fillStartPlaceholder.LocalPosition.X, fillEndPlaceholder.LocalPosition.X, part);
    }

    private void MoveBar(int count)
    {
        float x = PlaceOf(count);
        meterBar.LocalPosition = meterBar.LocalPosition with { X = x };
        Bounds fill = filledMeter.LocalBounds;
        float left = filledMeter.Node.LocalPosition.X + fill.Min.X;
        filledMeter.Fill = Math.Clamp((x - left) / fill.Size.X, 0f, 1f);
    }

    // Marks

    private void PlaceMark(int multiplier, int count)
    {
        int index = Array.IndexOf(MarkedMultipliers, multiplier);
        if (index >= 0) MoveMark(index, PlaceOf(count));
    }

    /// <summary>Few orange pegs bring the marks close together: none may hide its neighbour.</summary>
    private void SpreadMarks()
    {
        for (int i = multipliersEmpty.Length - 2; i >= 0; i--)
            MoveMark(i, MathF.Min(multipliersEmpty[i].LocalPosition.X, multipliersEmpty[i + 1].LocalPosition.X - markWidth));
    }

    private void MoveMark(int index, float x)
    {
        foreach (Node[] marks in (ReadOnlySpan<Node[]>)[multipliersFull, multipliersEmpty])
            if (index < marks.Length) marks[index].LocalPosition = marks[index].LocalPosition with { X = x };
    }

    private void OnMultiplierChanged()
    {
        if (Node.ActiveInTree) this.InvokeAsync(MarkDelay, UpdateMultiplierMarks);
    }

    private void UpdateMultiplierMarks()
    {
        int multiplier = Managers.scoreManager.GetMultiplier();
        if (multiplier == _lastMultiplier) return;
        if (_wipesUnderWay > 0)
        {
            this.InvokeWhenConditionIsTrue(UpdateMultiplierMarks, () => _wipesUnderWay == 0);
            return;
        }
        _lastMultiplier = multiplier;
        int index = Array.IndexOf(MarkedMultipliers, multiplier) + 1;
        for (int i = 0; i < multipliersFull.Length; i++) multipliersFull[i].SetActive(i == index - 1);
        if (index > 0 && index != _currentMultiplierIndex)
        {
            Managers.soundManager.MultiplierRaised(index);
            Node mark = multipliersFull[index - 1];
            if (multiplierEffectTemplate is not null) Managers.effectManager.PlayParticleEffect(multiplierEffectTemplate, mark.Position, null, mark);
        }
        _currentMultiplierIndex = index;
    }
}
