/*
 * Runs the level's objectives from the board's start on. OnStart collects the candidates from the
 * node, and OnBoardStart cuts them down to those that apply; GetPrimaryObjective and GetObjective
 * give null with a warning until then. When an objective crosses its goal, the satisfied ones are
 * counted again, and a full count raises OnAllObjectivesSatisfied. Highlights come either from a
 * loop or from the board's change to ReadyToShoot, depending on loopHighlight.
 */
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Duels;

namespace Zonkle.Game.Scoring.Objectives;

/// <summary>
/// Decides at the board's start which objectives apply, counts those that are met, and tells the board when all are.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class ObjectivesManager : ZonkleSerializableManager
{
    public const float LoopHighlightTime = 4f;

    private int _satisfiedObjectives;
    private bool _areObjectivesInitialized;
    private bool _firstShot = true;
    /// <summary>
    /// Holds all candidates until the board starts, and afterwards only those that apply. The first
    /// is the primary one, so the order matters.
    /// </summary>
    private List<LevelObjective> _objectives = [];

    // Settings

    public Template? defaultIconTemplate;

    /// <summary>Highlight every few seconds while the player aims, instead of once a shot.</summary>
    public bool loopHighlight;

    // State

    public override SerializableManagerType serializableType => SerializableManagerType.ObjectivesManager;

    public IReadOnlyList<LevelObjective> objectives => _objectives;

    public event Action? OnAllObjectivesSatisfied;

    public event Action? OnObjectivesInitialized;

    /// <summary>
    /// Compares a stored count, which is only as fresh as the last recount. An empty list gives
    /// true, since 0 &gt;= 0.
    /// </summary>
    public bool AreAllObjectivesSatisfied() => _satisfiedObjectives >= _objectives.Count;

    /// <summary>The one that the HUD shows and the finale goes by.</summary>
    public LevelObjective? GetPrimaryObjective()
    {
        if (_areObjectivesInitialized) return _objectives.Count > 0 ? _objectives[0] : null;
        ZDebug.LogWarning("Objectives have not been initialized, but GetPrimaryObjective was called");
        return null;
    }

    public T? GetObjective<T>() where T : LevelObjective
    {
        if (_areObjectivesInitialized) return _objectives.OfType<T>().FirstOrDefault();
        ZDebug.LogWarning("Objectives have not been initialized, but GetObjective was called");
        return null;
    }

    // Life cycle

    public override void OnStart()
    {
        _objectives = [.. Node.GetAll<LevelObjective>()];
        Managers.boardManager.OnBoardStart += OnBoardStart;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
    }

    private void OnBoardStart()
    {
        // An objective whose goal is still 0 here is dropped unless it was forced, so goals must
        // be known before the board starts.
        List<LevelObjective> active = _objectives.FindAll(static objective => objective.IsActive());
        // The default is added whatever its own IsActive says. RedPegObjective answers false there
        // and can only come in this way.
        if (active.Count == 0 && _objectives.Find(static objective => objective.isDefaultObjective) is { } fallback)
        {
            active.Add(fallback);
            fallback.ForceActive();
        }
        if (active.Count == 0) ZDebug.LogError("The level has no objective: mark one as the default.");
        // Dropped objectives get no handler, so their changes don't cause a recount.
        foreach (LevelObjective objective in active) objective.OnSatisfiedChanged += OnObjectiveSatisfiedChanged;
        _objectives = active;
        if (active.Count > 0) Managers.objectRegistry.objectivesUI.AddObjective(active[0]);
        // Must be set before the event goes out, or handlers that ask for an objective would get
        // null and a warning.
        _areObjectivesInitialized = true;
        OnObjectivesInitialized.Raise();
        if (loopHighlight) StartTask(LoopHighlight());
    }

    private void OnObjectiveSatisfiedChanged()
    {
        // Counted afresh, because the event also comes when an objective falls back below its
        // goal. With one of two satisfied, 1 >= 2 is false and nothing is raised.
        _satisfiedObjectives = _objectives.Count(static objective => objective.IsSatisfied());
        if (AreAllObjectivesSatisfied()) OnAllObjectivesSatisfied.Raise();
    }

    public void ForceSatisfyAllObjectives()
    {
        // ForceSatisfy sets the counter without raising OnSatisfiedChanged. The count is therefore
        // set by hand below, and OnAllObjectivesSatisfied isn't raised from here.
        foreach (LevelObjective objective in _objectives) objective.ForceSatisfy();
        _satisfiedObjectives = _objectives.Count;
    }

    // Texts and icons

    public string? GetObjectiveDescriptionForDisplay() =>
        Duel is { } duel ? duel.GetObjectiveDescription() : GetPrimaryObjective()?.GetDescription();

    public string? GetObjectiveProgressRemainingText() => Duel is null ? GetPrimaryObjective()?.GetProgressRemainingText() : null;

    /// <summary>False for a duel, where only the rival's score counts, and for the boards on the way to it, which are won by their objective alone.</summary>
    public bool asksForPoints => Duel is null && !SharedManagers.levelManager.isNonFinalLevelInSeries();

    public string GetPointsObjectiveDescription() => SharedManagers.localizationManager.GetLocalizedString("ObjectiveDescriptionPoints")
        .Replace("{COUNT}", ScoreUIController.FormatScoreString(Managers.playerScoreManager.starThresholds[1]));

    public string? GetObjectiveIconForDisplay() => Duel is { } duel ? duel.objectiveIconSprite ?? duel.bossMasterPower?.medalSprite : GetPrimaryObjective()?.iconSprite;

    public Template? GetObjectiveBannerIconForDisplay() =>
        Duel is { } duel ? duel.objectiveBannerIconTemplate : GetPrimaryObjective()?.objectiveBannerIconTemplate;

    /// <summary>The duel, whose own objective is shown in place of the level's; null on other boards.</summary>
    private static BossBattleManager? Duel => Managers.bossBattleManager is { isBossBattleActive: true } battle ? battle : null;

    // Highlights

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (loopHighlight || state != BoardManager.State.ReadyToShoot) return;
        // The first time the board is ready passes without a highlight; each later time shows one.
        if (_firstShot) _firstShot = false;
        else HighlightAll();
    }

    /// <summary>
    /// Both branches must yield, or the endless loop would never give control back. After a
    /// highlight it waits the full LoopHighlightTime, even if a shot begins meanwhile; otherwise it
    /// looks again each frame.
    /// </summary>
    private IEnumerator<Wait> LoopHighlight()
    {
        while (true)
        {
            if (Managers.boardManager.state == BoardManager.State.ReadyToShoot)
            {
                HighlightAll();
                yield return Wait.Seconds(LoopHighlightTime);
            }
            else
            {
                yield return Wait.Frame;
            }
        }
    }

    private void HighlightAll()
    {
        foreach (LevelObjective objective in _objectives) objective.HighlightObjective();
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        foreach (LevelObjective objective in _objectives) objective.Serialize(writer);
    }

    public override void Deserialize(BinaryReader reader)
    {
        // The values carry no names, so the same objectives must apply in the same order as when
        // they were written. A restored value that crosses its goal raises OnSatisfiedChanged and
        // so leads to a recount.
        foreach (LevelObjective objective in _objectives) objective.Deserialize(reader);
    }
}
