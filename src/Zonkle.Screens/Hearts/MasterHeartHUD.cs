using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Hearts;

/// <summary>Takes the place of the lives while a Master heart makes them endless, and tells how far it reaches.</summary>
public sealed class MasterHeartHUD : Component
{
    public string expireLevelTextID = "";
    public Label expireLevelText = null!;

    public override void OnStart() => expireLevelText.Text = DialogManager.Localized(
        expireLevelTextID, new() { ["{LEVEL_NUMBER}"] = $"{LifeManager.instance.GetMasterHeartExpirationLevel(true)}" });

    /// <summary>Called by the display itself.</summary>
    public void OnHelpButtonClicked()
    {
        if (MetaMapManager.instance is { } map) map.uiController.ShowMasterHeartInfoDialog();
        else Managers.boardManager.ShowMasterHeartInfoDialog();
    }
}
