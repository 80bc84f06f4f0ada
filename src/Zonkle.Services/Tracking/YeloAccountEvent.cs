/*
 * Builds the account record. The constructor writes the type and the kind of account, and setters
 * add optional details under fixed keys through the checks in YeloEvent. The nested classes only
 * offer texts; the parameters take other strings too.
 */
namespace Tracking;

/// <summary>Something happens to an account.</summary>
public sealed class YeloAccountEvent : YeloEvent
{
    public YeloAccountEvent(string? type, string? accountType) : base("account")
    {
        addRequiredParameterAsString("type", type);
        // With allowEmpty the key is written even for null, which becomes an empty text.
        addParameterAsString("account_type", accountType, allowEmpty: true);
    }

    public void setSource(string? value) => addParameterAsString("source", value);

    public void setReason(string? value) => addParameterAsString("reason", value);

    /// <summary>
    /// A duration of 0 is left out, and so is a load time of 0 below.
    /// </summary>
    public void setDuration(uint value) => addParameterAsUInt("duration", value);

    public void setMetadata(object? value) => addParameterAsJsonNode("metadata", value);

    /// <summary>
    /// A null or empty map adds no key and no error.
    /// </summary>
    public void setAccountIds(IReadOnlyDictionary<string, string?>? value) => addParameterAsStringMap("acntid", value);

    public void setLoadTime(uint value) => addParameterAsUInt("ldur", value);

    public static class Type
    {
        public const string CREATE = "create", SUSPEND = "suspend", BAN = "ban", DELETE_TYPE = "delete", REACTIVATE = "reactivate",
            SANCTION = "sanction", FLAG = "flag", VALIDATE = "validate", ACTIVE = "active", VOLATILE = "volatile", PENDING = "pending",
            DEACTIVATED = "deactivated", DISABLED = "disabled", TENTATIVE = "tentative", CHILD_PENDING = "child_pending",
            CHILD_APPROVED = "child_approved", INCOMPLETE = "incomplete", INCOMPLETE_PHONE = "incomplete_phone";
    }

    public static class Metadata
    {
        public const string METHOD_NAME = "method_name", DESCRIPTION = "description", OWNER = "owner", METHOD_PARAM = "method_param";
    }
}
