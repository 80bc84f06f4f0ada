using Zonkle.Engine.Widgets;
using Zonkle.Screens.Friends;

namespace Zonkle.Screens.Messages;

/// <summary>A message that may be accepted.</summary>
public sealed class MessageCenterRow : TickRow
{
    /// <summary>One for each look of the row.</summary>
    public Label[] descriptions = [];

    /// <summary>What it is about: lives or the crew.</summary>
    public SpriteWidget icon = null!;

    public MessageData messageData { get; private set; } = null!;

    public void SetMessageData(MessageData data)
    {
        messageData = data;
        ShowFriend(data.senderID, MessageManager.GetTitleForMessage(data));
        foreach (Label label in descriptions) label.Text = MessageManager.GetDescriptionForMessage(data);
        icon.Sprite = MessageManager.GetIconSpriteNameForMessage(data);
    }
}
