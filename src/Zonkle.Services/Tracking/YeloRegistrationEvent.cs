namespace Tracking;

/// <summary>A player registers.</summary>
public sealed class YeloRegistrationEvent : YeloEvent
{
    public YeloRegistrationEvent(string? source, string? status) : base("registration")
    {
        addRequiredParameterAsString("source", source);
        addRequiredParameterAsString("status", status);
    }

    public void setDomain(string? value) => addParameterAsString("domain", value);

    public static class Status
    {
        public const string POP_UP_SEEN = "pop_up_seen", EMAIL_ENTERED = "email_entered", CODE_VERIFIED = "code_verified",
            PROFILE_COMPLETED = "profile_completed", CANCELED = "canceled", ERROR_STATUS = "error";
    }

    public static class StatusCode
    {
        public const string INVALID_CREDENTIALS = "invalid_credentials", SERVER_TIMEOUT = "server_timeout";
    }
}
