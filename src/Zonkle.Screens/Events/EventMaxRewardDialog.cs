using Zonkle.Engine.Widgets;
using Zonkle.Game.Boosts;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Events;

/// <summary>The grand prize of a live event.</summary>
public sealed class EventMaxRewardDialog : Component
{
    public SpriteWidget icon = null!;

    public void SetBoostType(Boost.BoostType type) => icon.Sprite = SharedManagers.boostManager.GetBoost(type)!.largeIconSpriteName;

    /// <summary>Called by the dialog's button.</summary>
    public void OnDismiss() => DialogManager.Answer(this, MetaMapManager.instance!.uiController.eventIcon!.NotifyMaxRewardDialogDone);
}
