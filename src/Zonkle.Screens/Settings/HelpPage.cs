/*
 * Lists, once when the dialog is created, the levels at which boosts open, worked out from the
 * boosts' own data.
 */
using Zonkle.Engine.Widgets;
using Zonkle.Game.Boosts;

namespace Zonkle.Screens.Settings;

/// <summary>Explains on one page what a board has.</summary>
public sealed class HelpPage : Component
{
    public Label boosts = null!;

    public override void OnCreate()
    {
        LevelManager levels = SharedManagers.levelManager;
        // Boosts without a tutorial name are left out. Level numbers 9, 4 and 9 become 5 and 10:
        // one added, duplicates dropped, sorted as numbers.
        IEnumerable<int> opened = Enum.GetValues<Boost.BoostType>().Select(SharedManagers.boostManager.GetBoost)
            .Where(static boost => boost is { tutorialName.Length: > 0 }).Select(boost => levels.GetLevelNumber(boost!.unlockedAtLevel) + 1).Distinct().Order();
        boosts.Text = DialogManager.Localized("HelpBoostsID", new() { ["{LEVELS}"] = string.Join(", ", opened) });
    }

    /// <summary>Called by the dialog's button.</summary>
    public void OnCloseButtonClicked() => DialogManager.Answer(this, null);
}
