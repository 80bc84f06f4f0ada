using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring;

/// <summary>The level's objective in the HUD: its icon and how far it is.</summary>
public sealed class ObjectivesUIController : Component
{
    private const string TextTween = "objectiveTextTween";

    private LevelObjective? shown;
    private int lastValue = -1;
    private int lastGoalValue = -1;

    // Settings

    public TextRenderer textField = null!;

    /// <summary>The icon's place.</summary>
    public SpriteRenderer oneObjectiveIcon = null!;

    /// <summary>Seen from the first objective on.</summary>
    public Node oneObjectiveLayout = null!;

    /// <summary>Lights up while the text pops.</summary>
    public Node? bgHighlight;

    [Within(0.01, 5)]
    public float textTweenTime = 0.3f;

    [Within(0.1, 5)]
    public float textTweenStartScale = 1.25f;

    public override void OnStart()
    {
        if (shown is null) oneObjectiveLayout.SetActive(false);
    }

    /// <summary>Called with the primary objective at the board's start.</summary>
    public void AddObjective(LevelObjective objective)
    {
        shown = objective;
        oneObjectiveLayout.SetActive(true);
        bgHighlight?.SetActive(false);
        if (objective.iconTemplate is { } icon)
        {
            icon.Instantiate(oneObjectiveIcon.Node.Parent, oneObjectiveIcon.Node.Position);
            oneObjectiveIcon.Node.SetActive(false);
        }
        else if (objective.iconSprite.Length > 0)
        {
            oneObjectiveIcon.Sprite = objective.iconSprite;
        }
    }

    public override void OnUpdate()
    {
        if (shown is null || (shown.currentValue == lastValue && shown.GetGoalValue() == lastGoalValue)) return;
        bool hasGrown = shown.currentValue > 0 && shown.currentValue != lastValue;
        lastValue = shown.currentValue;
        lastGoalValue = shown.GetGoalValue();
        textField.Text = shown.GetProgressText();
        if (hasGrown) Pop();
        MetricsManager.telemetry_sob = lastGoalValue;
        MetricsManager.telemetry_rob = lastGoalValue - lastValue;
    }

    private void Pop()
    {
        Node text = textField.Node;
        text.StopTweens(TextTween);
        bgHighlight?.SetActive(true);
        text.TweenValue(textTweenStartScale, 1f, textTweenTime, value => text.LocalScale = new Vector3(value, value, 1f))
            .Named(TextTween).Eased(Ease.OutElastic).OnComplete(() => bgHighlight?.SetActive(false));
        Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.ObjectiveComplete, oneObjectiveIcon.Node.Position, null, text);
    }
}
