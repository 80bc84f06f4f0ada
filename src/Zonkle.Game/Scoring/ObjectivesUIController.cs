/*
 * Shows objectives in the HUD and keeps their progress texts up to date. AddObjective wraps an
 * objective in a tracker, picks the layout and places the icon. From then on OnUpdate asks the
 * trackers for changes and has Refresh write the text, pop it when the value moved, and report
 * goal and value through OnProgressShown.
 */
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Scoring.Objectives;

namespace Zonkle.Game.Scoring;

/// <summary>The level's objective in the HUD: its icon and how far it is. A second one gets a layout for two.</summary>
public sealed class ObjectivesUIController : Component
{
    private const string TextTween = "objectiveTextTween";

    private readonly List<ObjectiveTracker> _objectives = [];
    private int _previousValue;
    /// <summary>
    /// The scale at which a pop ends, read from the text field when an objective is added.
    /// </summary>
    private float _textTweenEndScale = 1f;

    // Settings

    public TextRenderer textField = null!;

    /// <summary>The icon's place.</summary>
    public SpriteRenderer oneObjectiveIcon = null!;
    public SpriteRenderer? twoObjectiveIcon;

    /// <summary>What is shown for one objective, and below for two.</summary>
    public Node oneObjectiveLayout = null!;
    public Node? twoObjectiveLayout;
    public TextRenderer? twoObjectivePegTextField;
    public TextRenderer? twoObjectiveOtherTextField;

    /// <summary>Lights up while the text pops.</summary>
    public Node? bgHighlight;

    [Within(0.01, 5)]
    public float textTweenTime = 0.3f;

    [Within(0.1, 5)]
    public float textTweenStartScale = 1.25f;

    /// <summary>An objective is shown as it stands now: its goal, and how far the player is.</summary>
    public event Action<int, int>? OnProgressShown;

    public override void OnStart()
    {
        // An objective may have been added before this runs, and its layout must then stay
        // visible.
        if (_objectives.Count > 0) return;
        oneObjectiveLayout.SetActive(false);
        twoObjectiveLayout?.SetActive(false);
    }

    /// <summary>Called with the primary objective at the board's start.</summary>
    public void AddObjective(LevelObjective objective)
    {
        _objectives.Add(new ObjectiveTracker(objective));
        SpriteRenderer slot = oneObjectiveIcon;
        Node layout = oneObjectiveLayout;
        // From the second objective on, textField points into the layout for two, so the first
        // objective's progress moves there as well. If that layout is set, its text field and icon
        // must be set too.
        if (_objectives.Count > 1 && twoObjectiveLayout is not null)
        {
            oneObjectiveLayout.SetActive(false);
            textField = twoObjectivePegTextField!;
            slot = twoObjectiveIcon!;
            layout = twoObjectiveLayout;
        }
        layout.SetActive(true);
        ShowIcon(objective, slot);
        _textTweenEndScale = textField.Node.LocalScale.X;
        bgHighlight?.SetActive(false);
    }

    public override void OnUpdate()
    {
        // The trackers are asked each frame, so several changes within one frame lead to a single
        // refresh.
        if (_objectives.Count > 0 && _objectives[0].HasChanged()) Refresh(_objectives[0].objective, textField);
        if (_objectives.Count > 1 && _objectives[1].HasChanged() && twoObjectiveOtherTextField is not null)
            Refresh(_objectives[1].objective, twoObjectiveOtherTextField);
    }

    private static void ShowIcon(LevelObjective objective, SpriteRenderer slot)
    {
        // The objective's own template comes first, then the manager's default. Only without both
        // is the sprite used, and an empty name leaves the slot's picture as it is.
        if ((objective.iconTemplate ?? Managers.objectivesManager.defaultIconTemplate) is not { } template)
        {
            if (objective.iconSprite.Length > 0) slot.Sprite = objective.iconSprite;
            return;
        }
        Node icon = template.Instantiate(slot.Node.Parent, slot.Node.Position);
        icon.Rotation = slot.Node.Rotation;
        Vector3 scale = slot.Node.LocalScale;
        icon.LocalScale = new Vector3(scale.X * icon.LocalScale.Y, scale.Y * icon.LocalScale.Y, scale.Z);
        // Inactive parts are included, so that they have the slot's queue too if they are switched
        // on later.
        foreach (Renderer part in icon.GetAllBelow<Renderer>(includeInactive: true)) part.Queue = slot.Queue;
        // The new icon hangs under the slot's parent, not under the slot, so it stays visible when
        // the slot is hidden.
        slot.Node.SetActive(false);
    }

    private void Refresh(LevelObjective objective, TextRenderer text)
    {
        text.Text = objective.GetProgressText();
        int value = objective.GetCurrentValue();
        // The text is rewritten in any case, but a value of 0 or one equal to the last shown gives
        // no pop.
        if (value > 0 && value != _previousValue) Pop();
        _previousValue = value;
        OnProgressShown.Raise(objective.GetGoalValue(), value);
    }

    private void Pop()
    {
        Node text = textField.Node;
        // A pop still running would set the same scale as the new one, so it is stopped by its
        // name first.
        text.StopTweens(TextTween);
        bgHighlight?.SetActive(true);
        // With the default settings the text jumps to 1.25 and springs back within 0.3 seconds;
        // the highlight goes out when the tween completes.
        text.TweenValue(textTweenStartScale, _textTweenEndScale, textTweenTime, value => text.LocalScale = new Vector3(value, value, 1f))
            .Named(TextTween).Eased(Ease.OutElastic).OnComplete(() => bgHighlight?.SetActive(false));
        Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.ObjectiveComplete, oneObjectiveIcon.Node.Position, null, text);
    }
}
