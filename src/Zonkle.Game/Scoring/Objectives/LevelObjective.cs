using Zonkle.Game.Boosts;

namespace Zonkle.Game.Scoring.Objectives;

/// <summary>
/// Something that a level asks for: a counter against a goal. It counts by what happens on the board, says when it
/// becomes satisfied or no longer is, and gives the texts and icons that dialogs show.
/// </summary>
public class LevelObjective : Component
{
    public const string BasicProgressFormat = "{0}/{1}";

    // Settings

    public Template? iconTemplate;
    public Template? objectiveBannerIconTemplate;
    public string iconSprite = "";

    /// <summary>Applies when no other objective of the level does.</summary>
    public bool isDefaultObjective;

    public Boost.BoostType recommendedBoostType = Boost.BoostType.RingOfFire;

    /// <summary>Seconds of one highlight of the targets.</summary>
    [Within(0.05, 10)]
    public float highlightLength = 0.6f;

    /// <summary>How dark the level gets meanwhile.</summary>
    [Within(0, 1)]
    public float highlightShadeStrength = 0.18f;

    // State

    private bool _forceActive;

    public int currentValue { get; private set; }

    /// <summary>The counter passed the goal, up or down.</summary>
    public event Action? OnSatisfiedChanged;

    public int GetCurrentValue() => currentValue;

    public virtual int GetGoalValue() => 0;

    public bool IsSatisfied() => currentValue >= GetGoalValue();

    public virtual bool IsActive() => _forceActive || GetGoalValue() > 0;

    public void ForceActive() => _forceActive = true;

    public void ForceSatisfy() => currentValue = GetGoalValue();

    public void ModifyCurrentValue(int delta)
    {
        bool wasBelow = currentValue < GetGoalValue();
        currentValue += delta;
        if (wasBelow != currentValue < GetGoalValue()) OnSatisfiedChanged.Raise();
    }

    // Texts

    public virtual string GetDescription() => "Missing description for LevelObjective!";

    public virtual string GetProgressText() => string.Format(BasicProgressFormat, currentValue, GetGoalValue());

    public virtual string GetProgressRemainingText() => "Missing progress remaining text for LevelObjective!";

    protected static string Localized(string key, params ReadOnlySpan<(string Mark, string Value)> replacements)
    {
        string text = SharedManagers.localizationManager.GetLocalizedString(key);
        foreach ((string mark, string value) in replacements) text = text.Replace(mark, value);
        return text;
    }

    protected static string Remaining(int count, string singleKey, string pluralKey) =>
        count == 1 ? Localized(singleKey) : Localized(pluralKey, ("{COUNT}", count.ToString()));

    // Highlights

    /// <summary>Shows the player, between shots, what is left to do.</summary>
    public virtual void HighlightObjective() { }

    protected void ShadeLevelForObjectiveHighlight()
    {
        float half = highlightLength * 0.5f;
        Managers.cameraFXManager.ShadeLevel(half, Color.FromUnit(0f, 0f, 0f, highlightShadeStrength));
        this.InvokeAsync(half, () => Managers.cameraFXManager.UnshadeLevel(half));
    }

    // Snapshots

    public virtual void Serialize(BinaryWriter writer) => writer.Write(currentValue);

    public virtual void Deserialize(BinaryReader reader) => ModifyCurrentValue(reader.ReadInt32() - currentValue);
}
