/*
 * Builds the error record. Type and sid must not be empty, or getError reports them; the setters
 * add an id, a category and the server concerned, and skip empty texts. A status code can be added
 * through the base class.
 */
namespace Tracking;

/// <summary>Something went wrong.</summary>
public sealed class YeloErrorEvent : YeloEvent
{
    public YeloErrorEvent(string? type, string? errorSid) : base("error")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("sid", errorSid);
    }

    public void setErrorId(string? value) => addParameterAsString("errId", value);

    public void setCategory(string? value) => addParameterAsString("catgid", value);

    public void setServerType(string? value) => addParameterAsString("server_type", value);

    public void setServerName(string? value) => addParameterAsString("server_name", value);

    public void setEndpoint(string? value) => addParameterAsString("rest_endpoint", value);

    public static class Type
    {
        public const string CRASH = "crash", DESYNC = "desync", DISCONNECT = "disconnect", CONNECTION_FAILURE = "connection_failure";
    }
}
