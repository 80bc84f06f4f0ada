using Zonkle.Engine.Widgets;
using Zonkle.Game.Boosts;
using Zonkle.Live.Events;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Events;

/// <summary>What the puzzle of the day brought: a boost, and a piece of the grand prize while that isn't complete.</summary>
public sealed class EventRewardDialog : Component
{
    /// <summary>How a piece of a grand prize looks.</summary>
    public sealed record ShardIconInfo
    {
        public Boost.BoostType type { get; init; }
        public string spriteName { get; init; } = "";
    }

    public Label description = null!;
    public SpriteWidget icon = null!;
    public SpriteWidget shardIcon = null!;
    public Node shardPlusIcon = null!;
    public List<ShardIconInfo> shards = [];

    public void SetReward(EventPuzzleData puzzle)
    {
        Boost boost = SharedManagers.boostManager.GetBoost(puzzle.rewardContents[0].GetItemAsBoost())!;
        description.Text = DialogManager.Localized(boost.BoostNameStringKey);
        icon.Sprite = boost.largeIconSpriteName;

        EventData owner = puzzle.owner;
        ShardIconInfo? shard = shards.Find(known => known.type == owner.grandPrizeType);
        bool bringsShard = shard is not null && owner.GetCompletedPuzzleCount() <= owner.puzzlesNeededForMaxReward;
        shardIcon.Node.SetActive(bringsShard);
        shardPlusIcon.SetActive(bringsShard);
        if (bringsShard) shardIcon.Sprite = shard!.spriteName;
        else icon.Node.LocalPosition = shardPlusIcon.LocalPosition;
    }

    /// <summary>Called by the dialog's button.</summary>
    public void OnDismiss() => DialogManager.Answer(this, MetaMapManager.instance!.uiController.eventIcon!.NotifyRewardDialogDone);
}
