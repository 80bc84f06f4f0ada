using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Presentation;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Pegs;

/// <summary>
/// Owns the pegs and bricks of the level: whoever touches or removes one does it here, so that no list ever holds a
/// removed peg. After each shot the touched ones are cleared one by one.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class PegManager : ZonkleSerializableManager
{
    // Settings

    /// <summary>Seconds before the first touched peg is cleared.</summary>
    [Within(0.01, 10)]
    public float preCrumbleDelay = 0.3f;

    /// <summary>Seconds after each.</summary>
    [Within(0, 10)]
    public float crumbleDelay = 0.03f;

    /// <summary>Seconds after the last.</summary>
    [Within(0, 10)]
    public float postCrumbleDelay = 0.3f;

    /// <summary>Marks a touched bonus peg.</summary>
    public Template? bonusPegStarPrefab;

    public bool showSpiderWebBehindPegs = true;

    /// <summary>Paths that count as slides for style shots.</summary>
    public PegPath[] slideGroups = [];

    // State

    private readonly List<Peg> _indestructibleBricks = [];
    private readonly List<Peg> _allPegsAndBricks = [];
    private readonly List<Peg> _pegs = [];
    private readonly List<Peg> _bricks = [];
    private readonly List<Peg> _redPegs = [];
    private readonly List<Peg> _greenPegs = [];
    private readonly List<Peg> _defaultPegs = [];
    private readonly List<Peg> _purplePegs = [];
    private readonly List<Peg> _armoredPegs = [];
    private readonly List<Peg>[] _groupedPegs = [[], [], [], []];
    private readonly List<Peg> _touchedPegs = [];
    private int _pegsAtBeginningOfShot;
    private Node? _bonusPegStar;

    public override SerializableManagerType serializableType => SerializableManagerType.PegManager;

    /// <summary>Every peg and brick on the board that can be cleared.</summary>
    public IReadOnlyList<Peg> allPegsAndBricks => _allPegsAndBricks;

    public IReadOnlyList<Peg> redPegsAndBricks => _redPegs;

    public IReadOnlyList<Peg> greenPegsAndBricks => _greenPegs;

    public IReadOnlyList<Peg> defaultPegsAndBricks => _defaultPegs;

    public IReadOnlyList<Peg> pegs => _pegs;

    public IReadOnlyList<Peg> bricks => _bricks;

    public IReadOnlyList<Peg> armoredPegsAndBricks => _armoredPegs;

    public int pegsTouchedThisShot { get; private set; }

    /// <summary>Some touched pegs are still waiting to be cleared.</summary>
    public bool hasPegsToClear => _touchedPegs.Count > 0;

    /// <summary>Orange pegs touched since the level began.</summary>
    public int redPegsTouched { get; private set; }

    public int redPegsTouchedThisShot { get; private set; }

    public int purplePegsTouchedThisShot { get; private set; }

    /// <summary>The shot hit armour: it was no total miss.</summary>
    public bool armoredPegTouched { get; private set; }

    /// <summary>A Master's power switches the pegs' rings off.</summary>
    public bool isPulseFxEnabled { get; set; } = true;

    // Events

    public event Action<Peg>? OnPegRemoved;

    /// <summary>A peg that was hidden has come onto the board.</summary>
    public event Action<Peg>? OnPegAppeared;

    /// <summary>A peg was touched, with the shape that touched it, if one did.</summary>
    public event Action<Peg, PhysShape?>? OnPegTouched;

    /// <summary>Pegs were coloured at random: which ones, and in which colour.</summary>
    public event Action<IReadOnlyList<Peg>, Peg.Type>? OnPegsColored;

    public event Action? OnCrumbleComplete;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        _pegGroupParams = [AGroupParameters, BGroupParameters, CGroupParameters, DGroupParameters];
        GatherPegs();
        Managers.boardManager.OnBoardStart += OnBoardStart;
        Managers.boardManager.OnStateChanged += OnStateChanged;
        Managers.serializationManager.OnBeforeStateSnapshotRestore += OnBeforeStateSnapshotRestore;
        Managers.serializationManager.OnStateSnapshotRestored += OnStateSnapshotRestored;
        SharedManagers.abTestManager.RegisterTestable(this);
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    // The board's pegs

    /// <summary>A new or reused peg joins the board.</summary>
    public void NotifyPegAdded(Peg peg)
    {
        AddPeg(peg);
        ListOfColor(peg.type, _defaultPegs)!.Add(peg);
    }

    /// <summary>A peg that was hidden comes onto the board, and counts from then on.</summary>
    public void PegAppears(Peg peg)
    {
        AddPeg(peg);
        if (peg.isIndestructible) return;
        ListOfColor(peg.type)?.Add(peg);
        _pegsAtBeginningOfShot++;
        if (peg.type == Peg.Type.Red && !Managers.curatedRandomnessManager.refillPegs) actualInitialRedPegsCount++;
        OnPegAppeared.Raise(peg);
    }

    public void AddPeg(Peg peg)
    {
        if (peg.isIndestructible)
        {
            _indestructibleBricks.Add(peg);
            return;
        }
        _allPegsAndBricks.Add(peg);
        (peg.Node.Tag == ObjectRegistry.BrickTag ? _bricks : _pegs).Add(peg);
        if (peg.startArmored) _armoredPegs.Add(peg);
        if (peg.IsRemoved) peg.OnPegReAdded();
        if (peg.pegGroup != Peg.PegGroup.None) GroupOf(peg).Add(peg);
    }

    public void RemovePeg(Peg? peg)
    {
        if (peg is null || peg.IsRemoved) return;
        Managers.soundManager.PegClear(peg);
        peg.OnPegRemoved();
        if (Managers.curatedRandomnessManager.refillPegs && peg.canRefill)
        {
            peg.Node.SetActive(false);
            peg.MarkDirty();
        }
        else
        {
            Host.Destroy(peg.Node);
        }

        _touchedPegs.Remove(peg);
        _allPegsAndBricks.Remove(peg);
        _pegs.Remove(peg);
        _redPegs.Remove(peg);
        _greenPegs.Remove(peg);
        _defaultPegs.Remove(peg);
        _bricks.Remove(peg);
        _purplePegs.Remove(peg);
        _armoredPegs.Remove(peg);
        if (peg.pegGroup != Peg.PegGroup.None) GroupOf(peg).Remove(peg);
        if (peg.isIndestructible) _indestructibleBricks.Remove(peg);
        OnPegRemoved.Raise(peg);
    }

    public int GetNumberOfPegsLeft() => Math.Max(0, _pegsAtBeginningOfShot - pegsTouchedThisShot);

    public int GetNumberOfRedPegsLeft() => Math.Max(0, actualInitialRedPegsCount - redPegsTouched);

    // Touches

    /// <summary>Called by a peg that was touched, with the shape that did it, if one did.</summary>
    public void PegTouched(Peg peg, PhysShape? toucher)
    {
        _touchedPegs.Add(peg);
        pegsTouchedThisShot++;
        switch (peg.type)
        {
            case Peg.Type.Purple:
                purplePegsTouchedThisShot++;
                Managers.objectRegistry.primaryShooter.PlayReactionAnimation(CharacterAnimation.State.ShooterExcited);
                break;
            case Peg.Type.Green:
                Managers.objectRegistry.primaryShooter.PlayReactionAnimation(CharacterAnimation.State.ShooterExcited);
                break;
            case Peg.Type.Red:
                redPegsTouched++;
                redPegsTouchedThisShot++;
                break;
        }
        if (peg.IsBonusPeg && _bonusPegStar.Alive() is null) _bonusPegStar = bonusPegStarPrefab?.Instantiate(null, peg.Node.Position);
        OnPegTouched.Raise(peg, toucher);
        Managers.feverManager.OnPegTouched(peg, toucher);
    }

    public void ArmoredPegTouched() => armoredPegTouched = true;

    public void ResetIndestructibleTouchedState()
    {
        foreach (Peg brick in _indestructibleBricks) brick.ForceTouchedState(false);
    }

    /// <summary>Takes the jelly off the pegs, and lets the colouring add none.</summary>
    public void RemoveGoop()
    {
        armoredPegsCount = 0;
        foreach (Peg peg in _allPegsAndBricks)
            if (peg.armorType == Peg.ArmorType.Goop) peg.SetArmored(Peg.ArmorType.None, false);
    }

    internal void ArmorBroken(Peg peg) => _armoredPegs.Remove(peg);

    // The crumble

    /// <summary>Clears the touched pegs in the order in which they were touched; in the finale, all that are left.</summary>
    public void CrumbleBoard() => StartTask(Crumble());

    /// <summary>Ends the shot for boards on which touched pegs stay.</summary>
    public void FakeCrumbleBoard()
    {
        _touchedPegs.Clear();
        OnCrumbleComplete.Raise();
    }

    private IEnumerator<Wait> Crumble()
    {
        // A ball that gets stuck twice starts a second crumble during the first.
        using (Managers.boardManager.shotCompleteLock.Hold())
        {
            yield return Wait.Seconds(preCrumbleDelay);

            Peg[] leaving;
            if (Managers.feverManager.IsFeverModeActive() && Managers.boardManager.state == BoardManager.State.ShotComplete)
            {
                leaving = [.. _allPegsAndBricks];
                DestroyBonusStar();
            }
            else
            {
                leaving = [.. _touchedPegs];
                _touchedPegs.Clear();
            }
            foreach (Peg peg in leaving)
            {
                RemovePeg(peg);
                yield return Wait.Seconds(crumbleDelay);
            }
            yield return Wait.Seconds(postCrumbleDelay);
        }
        OnCrumbleComplete.Raise();
    }

    // Searches

    /// <summary>All but those that lie in a closed scallop, far off the board.</summary>
    public static List<Peg> FindPegsOnBoard(IReadOnlyList<Peg> pegs) => [.. pegs.Where(IsOnBoard)];

    private static bool IsOnBoard(Peg peg) => Managers.boardManager.IsBetweenWalls(peg.Node.Position.X);

    /// <summary>Untouched pegs nearer than the radius.</summary>
    public List<Peg> FindPegsInRadius(Vector3 startPoint, float radius) => Find(_allPegsAndBricks, startPoint, radius, touchedToo: false);

    /// <summary>Pegs nearer than the radius, touched or not.</summary>
    public List<Peg> FindAllPegsInRadius(Vector3 startPoint, float radius) => Find(_allPegsAndBricks, startPoint, radius, touchedToo: true);

    public List<Peg> FindIndestructibleBricksInRadius(Vector3 startPoint, float radius) =>
        Find(_indestructibleBricks, startPoint, radius, touchedToo: false);

    public List<Peg> FindAllBluePegs() => _allPegsAndBricks.FindAll(peg => peg.type == Peg.Type.Default);

    public bool HasSlideGroups() => slideGroups.Length > 0;

    public int GetNumSlidesPossible(int slideThreshold) => slideGroups.Sum(path => path.GetNumSlidesPossible(slideThreshold));

    private static List<Peg> Find(List<Peg> pegs, Vector3 startPoint, float radius, bool touchedToo) => pegs.FindAll(peg =>
        (touchedToo || !peg.IsTouched()) && VectorUtils.Get2DDistanceSquared(peg.Node.Position, startPoint) < radius * radius);

    // Board events

    private void OnBoardStart()
    {
        if (Managers.curatedRandomnessManager.refillPegs) actualInitialRedPegsCount = redPegsCount;
    }

    private void OnStateChanged(BoardManager.State state)
    {
        if (state == BoardManager.State.RevealBoard)
        {
            if (!_randomizedPegs) RandomizePegs();
            _pegsAtBeginningOfShot = _allPegsAndBricks.Count;
        }
        else if (state == BoardManager.State.ReadyToShoot)
        {
            // A refill before the first shot may have left no peg purple.
            if (_selectPurplePegsNextShot || !_purplePegs.Exists(static peg => peg.type == Peg.Type.Purple)) SelectPurplePegs();
            _selectPurplePegsNextShot = true;
            pegsTouchedThisShot = 0;
            redPegsTouchedThisShot = 0;
            purplePegsTouchedThisShot = 0;
            armoredPegTouched = false;
            _pegsAtBeginningOfShot = _allPegsAndBricks.Count;
        }
    }

    private void GatherPegs()
    {
        foreach (Node node in Host.Scenes.FindAllByTag(ObjectRegistry.PegTag)) AddPeg(node.Require<Peg>());
        foreach (Node node in Host.Scenes.FindAllByTag(ObjectRegistry.BrickTag)) AddPeg(node.Require<Peg>());
    }

    private void DestroyBonusStar()
    {
        if (_bonusPegStar.Alive() is { } star) Host.Destroy(star);
        _bonusPegStar = null;
    }

    private List<Peg> GroupOf(Peg peg) => _groupedPegs[(int)peg.pegGroup - 1];

    private List<Peg>? ListOfColor(Peg.Type type, List<Peg>? others = null) => type switch
    {
        Peg.Type.Default => _defaultPegs,
        Peg.Type.Red => _redPegs,
        Peg.Type.Green => _greenPegs,
        Peg.Type.Purple => _purplePegs,
        _ => others,
    };
}
