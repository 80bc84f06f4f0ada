using Zonkle.Engine.Widgets;
using Zonkle.Progress.Save;
using Zonkle.Screens.Dialogs;

namespace Zonkle.Screens.Hearts;

/// <summary>The player's stars among all there are.</summary>
public sealed class StarBar : Component
{
    public Label progressText = null!;

    /// <summary>Tells whether some are still missing.</summary>
    public Template? finalDialogPrefab;

    private static LevelManager Levels => SharedManagers.levelManager;

    public override void OnStart() => progressText.Text = $"{PersistedDataManager.instance.GetTotalStars()}/{Levels.GetMaxPossibleStars()}";

    /// <summary>Called by the display itself.</summary>
    public void ShowDialog()
    {
        if (finalDialogPrefab is null) return;
        DialogManager.SpawnDialog(finalDialogPrefab).Require<GenericAlertDialog>()
            .SetText("StarBarDialogTitleID", Levels.HasEveryStar() ? "StarBarAllStarsTextID" : "StarBarDialogTextID", "OK");
    }
}
