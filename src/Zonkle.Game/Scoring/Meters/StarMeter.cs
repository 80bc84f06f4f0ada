using Zonkle.Game.Presentation;

namespace Zonkle.Game.Scoring.Meters;

/// <summary>
/// The level's total on its way to three stars; each star takes a third of the bar, whatever its price. A duel isn't
/// about stars: each side has a meter there that only names who plays on it.
/// </summary>
public sealed class StarMeter : LinearMeter
{
    private const string YourBossBattleTextID = "YourBossBattleTextID";
    private const int Stars = 3;

    // Settings

    /// <summary>The bar with its stars.</summary>
    public Node? normalBackground;

    // In a duel.
    public Node? bossBattleBackground;
    public TextRenderer? bossBattleText;

    public override void OnStart()
    {
        base.OnStart();
        if (Managers.bossBattleManager.isBossBattleActive) ShowName();
        else if (!SharedManagers.levelManager.keepsStars) Node.SetActive(false);
    }

    private void ShowName()
    {
        SetAutoUpdate(false);
        normalBackground?.SetActive(false);
        bossBattleBackground?.SetActive(true);
        if (bossBattleText is null) return;
        bossBattleText.Text = Managers.objectRegistry.bossScoreMeter == Node
            ? Managers.bossBattleManager.bossMasterPower?.GetLocalizedName().ToUpperInvariant() ?? ""
            : SharedManagers.localizationManager.GetLocalizedString(YourBossBattleTextID);
    }

    protected override IReadOnlyList<int> GetThresholds() => Managers.scoreManager.starThresholds[..(Stars + 1)];

    protected override int GetCurrentValue() => Managers.scoreManager.runningTotalScore;

    protected override float GetClippedFillAmountForMarker(int index) => Math.Clamp(index / (float)Stars, 0f, 1f);

    /// <summary>A marker is a full star that lies over an empty one.</summary>
    protected override void SetMarkerStateByIndex(int index, bool active)
    {
        if (index >= markers.Length) return;
        markers[index].SetActive(active);
        if (!active) return;
        markers[index].Pop(0.9f);
        // Otherwise the tally moves the meter, and its own stars are heard.
        if (IsFollowing) Managers.soundManager.StarReached(index + 1);
    }
}
