/*
 * Builds the record of a change among friends from their ids, the kind of id and the action, all
 * required. The setters can replace the first two and add optional details.
 */
namespace Tracking;

/// <summary>Friends come or go.</summary>
public sealed class YeloFriendsEvent : YeloEvent
{
    public YeloFriendsEvent(string[]? friendId, string? friendType, string? action) : base("friends")
    {
        addRequiredParameterAsStringArray("frid", friendId);
        addRequiredParameterAsString("friend_type", friendType);
        addRequiredParameterAsString("action", action);
    }

    /// <summary>
    /// Replaces the constructor's ids. Null or an empty array keeps them, and an error noted by the
    /// constructor remains.
    /// </summary>
    public void setFriendId(string[]? value) => addParameterAsStringArray("frid", value);

    public void setFriendType(string? value) => addParameterAsString("friend_type", value);

    public void setFriends(object? value) => addParameterAsJsonNode("friends", value);

    public void setSource(string? value) => addParameterAsString("source", value);

    public void setNetwork(string? value) => addParameterAsString("network", value);

    public abstract class FriendType : IdTypes;

    public static class Action
    {
        public const string INVITE = "invite", INVITE_ACCEPTED = "invite_accepted", REMOVE = "remove", BAN = "ban", ERROR = "error";
    }
}
