using Zonkle.Engine.Widgets;
using Zonkle.Screens.Friends;
using static Zonkle.Services.MessageData;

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
        ShowFriend(data.senderID, DialogManager.Localized("MessageTitle" + data.requestType));
        string description = DialogManager.Localized("MessageDescription" + data.requestType, new() { ["{FRIEND}"] = data.senderName });
        foreach (Label label in descriptions) label.Text = description;
        icon.Sprite = data.requestType is RequestType.RequestCrew or RequestType.GrantCrew ? "crewGateIcon" : "lifeIcon";
    }
}
