namespace Tracking;

/// <summary>A group of players and its members.</summary>
public sealed class YeloGroupEvent : YeloEvent
{
    public YeloGroupEvent(string? type, string? groupId, string? status) : base("group")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("group_id", groupId);
        addRequiredParameterAsString("status", status);
    }

    public void setClass(string? value) => addParameterAsString("class", value);

    public void setMemberType(string? value) => addParameterAsString("member_type", value);

    public void setMemberId(string? value) => addParameterAsString("member_id", value);

    public void setMembers(object? value) => addParameterAsJsonNode("members", value);

    public static class Type
    {
        public const string STRONG = "strong", LOOSE = "loose";
    }

    public static class Status
    {
        public const string CREATE = "create", DELETE = "delete", ADD_MEMBER = "add_member", REMOVE_MEMBER = "remove_member",
            REQUEST_MEMBER = "request_member", ERROR = "error";
    }

    public abstract class MemberType : IdTypes;
}
