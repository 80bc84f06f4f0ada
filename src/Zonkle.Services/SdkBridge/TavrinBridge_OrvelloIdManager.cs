namespace Zonkle.Services.SdkBridge;

/// <summary>The player's ids with the publisher, and which accounts vouch for them.</summary>
public sealed class TavrinBridge_OrvelloIdManager : SdkComponent<TavrinBridge_OrvelloIdManager>
{
    public const string NOTIFICATION_ORVELLO_ID_CHANGED = "tavrin.orvelloidmanager.notification.orvello_id_changed";
    public const string NOTIFICATION_ANONYMOUS_ORVELLO_ID_CHANGED = "tavrin.orvelloidmanager.notification.anonymous_orvello_id_changed";

    public string? GetOrvelloId() => Ask<string?>("getOrvelloId");

    public string? GetAnonymousOrvelloId() => Ask<string?>("getAnonymousOrvelloId");

    public TavrinBridge_Error Login(string userOrvelloId, string authenticatorIdentifier) => Ask<TavrinBridge_Error>("login", userOrvelloId, authenticatorIdentifier);

    public TavrinBridge_Error Logout(string authenticatorIdentifier) => Ask<TavrinBridge_Error>("logout", authenticatorIdentifier);
}

/// <summary>What the id manager sends inside a <see cref="TavrinBridge_Error"/>.</summary>
public static class TavrinBridge_OrvelloIdManagerError
{
    public enum Code
    {
        AUTHENTICATOR_CONFLICT = 5000,
        UNEXPECTED_LOGIN_STATE = 5001,
        INVALID_ID = 5002,
        MISSING_AUTHENTICATOR = 5003,
    }
}
