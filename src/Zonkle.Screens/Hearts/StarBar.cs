using Zonkle.Engine.Widgets;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Hearts;

/// <summary>The player's stars among all there are.</summary>
public sealed class StarBar : Component
{
    public Label progressText = null!;

    public Template? finalDialogPrefab;

    public override void OnStart() => progressText.Text = $"{PersistedDataManager.instance.GetTotalStars()}/{SharedManagers.levelManager.GetMaxPossibleStars()}";

    /// <summary>Called by the display itself.</summary>
    public void ShowDialog()
    {
        if (finalDialogPrefab is not null) DialogManager.SpawnDialog(finalDialogPrefab);
    }
}
