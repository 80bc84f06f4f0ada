using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Dialogs;

/// <summary>The player's stars among all there are.</summary>
public sealed class StarBar : Component
{
    public Label progressText = null!;

    public override void OnStart() =>
        progressText.Text = $"{PersistedDataManager.instance.GetTotalStars()}/{SharedManagers.levelManager.GetMaxPossibleStars()}";
}
