using Zonkle.Engine.Widgets;
using Zonkle.Game.Masters;

namespace Zonkle.Screens.LevelStart;

/// <summary>A Master with whom the player has a play left waves from the edge of the dialog before a level.</summary>
public sealed class ConsumableMasterBanner : Component
{
    private const string TryMeLocalizationID = "ConsumableMasterBannerText";

    public SpriteWidget masterSprite = null!;
    public Label tryMeLabel = null!;

    private Action? _clickCallback;

    public override void OnStart() => tryMeLabel.Text = DialogManager.Localized(TryMeLocalizationID);

    public void Setup(MasterPower masterPower, Action? clickCallback)
    {
        masterSprite.Sprite = masterPower.winPortraitSprite;
        _clickCallback = clickCallback;
    }

    /// <summary>Called by the banner itself.</summary>
    public void OnClick() => _clickCallback?.Invoke();
}
