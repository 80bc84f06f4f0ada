using Zonkle.Game.Elements;

namespace Zonkle.Game.Scoring.Objectives;

/// <summary>An objective whose targets are all loose things of one kind. They register themselves, and leave when they are gone.</summary>
public abstract class LooseTargetsObjective<T> : LevelObjective, DroppableObjective where T : LooseElement
{
    private const float PunchSeconds = 0.2f;

    private readonly List<T> _targets = [];
    private int _goal;

    // Settings

    public Template? highlightEffectTemplate;
    public bool shouldShadeLevelForObjectiveHighlight;

    /// <summary>How far the targets swell to show themselves.</summary>
    [Within(0.1, 5)]
    public float highlightGrowthScale = 1.2f;

    // State

    public Vector3 lastPlace { get; private set; }

    protected IReadOnlyList<T> Targets => _targets;

    /// <summary>The style shot that some levels ask for in place of this objective.</summary>
    protected abstract StyleShotsManager.StyleShot Rival { get; }

    public override int GetGoalValue() => _goal;

    public override bool IsActive() => base.IsActive() && !Managers.styleShotObjective.IsTrackingStyleShot(Rival);

    // Targets

    /// <summary>What comes back with a snapshot doesn't raise the goal, and what left doesn't lower it.</summary>
    protected void Add(T target)
    {
        _targets.Add(target);
        _goal = Math.Max(_goal, _targets.Count);
    }

    protected void Remove(T target) => _targets.Remove(target);

    protected void Count(T target)
    {
        lastPlace = target.Node.Position;
        ModifyCurrentValue(1);
    }

    public Node? AreAllThingsAboutToBeDropped()
    {
        BoardManager board = Managers.boardManager;
        Node? highest = null;
        foreach (T target in _targets)
        {
            float y = target.Node.Position.Y;
            if (!target.IsMotionMovingAverageOverMovementThreshold() || y > board.dropYThreshold) return null;
            // What has left play may still be carried about by whatever it lay on.
            if (target.Node.ActiveSelf && y > board.floorY && (highest is null || y > highest.Position.Y)) highest = target.Node;
        }
        return highest;
    }

    // Highlight

    /// <summary>The targets swell one after the other.</summary>
    public override void HighlightObjective()
    {
        if (shouldShadeLevelForObjectiveHighlight) ShadeLevelForObjectiveHighlight();
        for (int i = 0; i < _targets.Count; i++)
        {
            T target = _targets[i];
            this.InvokeAsync(i * (highlightLength / _targets.Count), () => Highlight(target));
        }
    }

    private void Highlight(T target)
    {
        if (target.Alive() is null) return;
        foreach (SpriteRenderer picture in target.Node.GetAllBelow<SpriteRenderer>())
        {
            if (highlightEffectTemplate is { } effect) Managers.effectManager.PlayParticleEffect(effect, picture.Node.Position, null, picture.Node);
            Managers.effectManager.PunchSpriteScale(picture, highlightGrowthScale, PunchSeconds, PunchSeconds);
        }
    }
}
