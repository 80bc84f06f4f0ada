/*
 * Builds the "soc_message" tracking event. The constructor fills the four required parameters
 * through the base class, and each setter adds one optional parameter under a fixed key. The
 * nested classes hold the texts meant for these parameters, but they are plain strings, so nothing
 * here checks that a given value is one of them.
 */
namespace Tracking;

/// <summary>Something is told over a social network.</summary>
public sealed class YeloSocialMessageEvent : YeloEvent
{
    /// <summary>
    /// All four go through the required form of the adder, unlike the setters. For instance,
    /// Type.CHAT is stored as "chat" under "type".
    /// </summary>
    public YeloSocialMessageEvent(string? type, string? format, string? network, string? status) : base("soc_message")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("format", format);
        addRequiredParameterAsString("network", network);
        addRequiredParameterAsString("status", status);
    }

    public void setPlacement(string? value) => addParameterAsString("placement", value);

    public void setMessageId(string? value) => addParameterAsString("message_id", value);

    /// <summary>
    /// Takes any object, since the value is added as a JSON node and not as text; recipients and
    /// senders work likewise.
    /// </summary>
    public void setItems(object? value) => addParameterAsJsonNode("items", value);

    public void setEventType(string? value) => addParameterAsString("event_type", value);

    public void setEventName(string? value) => addParameterAsString("event_name", value);

    public void setEventId(string? value) => addParameterAsString("event_id", value);

    public void setContentType(string? value) => addParameterAsString("content_type", value);

    public void setCount(uint value) => addParameterAsUInt("count", value);

    public void setRecipients(object? value) => addParameterAsJsonNode("recipients", value);

    public void setSenders(object? value) => addParameterAsJsonNode("senders", value);

    public static class Type
    {
        public const string POST = "post", SHARE = "share", LIKE = "like", CHAT = "chat", INBOX = "inbox";
    }

    /// <summary>
    /// Inherits the constants of RecipientTypes, so they can be reached through this event. It is
    /// abstract because a static class can't have a base class, and it still can't be instantiated.
    /// </summary>
    public abstract class RecipientType : RecipientTypes;

    public static class Placement
    {
        public const string WALL = "wall", NEWS_FEED = "news_feed", TIMELINE = "timeline", GROUP_CHAT = "group_chat", P2P = "p2p",
            GLOBAL_CHAT = "global_chat";
    }

    public static class ContentType
    {
        public const string GIFT_REQUEST = "gift_request", ACHIEVEMENT = "achievement", UPDATE = "update", UNKNOWN = "unknown";
    }

    public static class Network
    {
        public const string SOCIAL_NETWORK = "social_network", GAME_SERVICES = "game_services", ORVELLO = "orvello", CORVANE = "corvane";
    }

    public static class Format
    {
        public const string TEXT = "text", VIDEO = "video";
    }

    public static class Status
    {
        public const string SENT = "sent", DELIVERED = "delivered", OPENED = "opened", CLICK = "click", ERROR = "error";
    }
}
