/*
 * Builds the record of a right that a player holds. The constructor writes nine values: six texts
 * that must not be empty, and three numbers that are written even when they are 0. The setters add
 * optional details, and they differ in whether 0 or false counts as a value or as nothing, so
 * check the allow flag before relying on a key being there.
 */
namespace Tracking;

/// <summary>A player may use something.</summary>
public sealed class YeloEntitlementEvent : YeloEvent
{
    public YeloEntitlementEvent(
        string? tag, string? grantDate, string? status, long useCount, string? type, long entitlementId, long version, string? dateCreated, string? dateModified)
        : base("entitlement")
    {
        addRequiredParameterAsString("tag", tag);
        addRequiredParameterAsString("grant_date", grantDate);
        addRequiredParameterAsString("status", status);
        // The optional form with allowZero can't fail here: a count of 0 is written as 0 and adds
        // no error.
        addParameterAsLong("use_count", useCount, allowZero: true);
        addRequiredParameterAsString("type", type);
        addParameterAsLong("entitlement_id", entitlementId, allowZero: true);
        addParameterAsLong("version", version, allowZero: true);
        addRequiredParameterAsString("date_created", dateCreated);
        addRequiredParameterAsString("date_modified", dateModified);
    }

    public void setExternalType(string? value) => addParameterAsString("external_type", value);

    /// <summary>
    /// An id of 0 is written here, unlike in setProjectId, setPersona and setGroupId, which leave
    /// it out.
    /// </summary>
    public void setExternalId(long value) => addParameterAsLong("external_id", value, allowZero: true);

    /// <summary>
    /// With allowFalse, false is written, so a reader can tell it from a flag that was not set.
    /// </summary>
    public void setManagedLifecycle(bool value) => addParameterAsBool("managed_lifecycle", value, allowFalse: true);

    public void setConsumable(bool value) => addParameterAsBool("consumable", value, allowFalse: true);

    public void setVelmoraPermissions(long value) => addParameterAsLong("velmora_permissions", value, allowZero: true);

    public void setDeviceId(string? value) => addParameterAsString("device_id", value);

    public void setProductId(string? value) => addParameterAsString("product_id", value);

    public void setProjectId(long value) => addParameterAsLong("project_id", value);

    public void setTerminationDate(string? value) => addParameterAsString("termination_date", value);

    public void setReasonCode(string? value) => addParameterAsString("reason_code", value);

    public void setPersona(long value) => addParameterAsLong("persona", value);

    public void setSource(string? value) => addParameterAsString("source", value);

    public void setGroupId(long value) => addParameterAsLong("group_id", value);

    public void setGroupName(string? value) => addParameterAsString("group_name", value);

    public void setProductCatalog(string? value) => addParameterAsString("product_catalog", value);

    public void setCreatedBy(string? value) => addParameterAsString("created_by", value);

    public void setModifiedBy(string? value) => addParameterAsString("modified_by", value);

    public static class Status
    {
        public const string GRANT = "grant", UPDATE = "update", DISABLE = "disable";
    }
}
