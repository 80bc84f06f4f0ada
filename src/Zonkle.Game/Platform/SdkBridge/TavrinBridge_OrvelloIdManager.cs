/*
 * Asks the platform's library for the player's ids and passes login and logout on to it. No id or
 * login state is kept on this side, so one object from GetComponent is as good as another. The
 * error codes at the end are only names for numbers.
 */
namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>The player's ids with the publisher, and which accounts vouch for them.</summary>
public sealed class TavrinBridge_OrvelloIdManager
{
    private const string Prefix = "TavrinBridge_OrvelloIdManager_";

    public static TavrinBridge_OrvelloIdManager GetComponent() => new();

    public string? GetOrvelloId() => MarshalUtility.TakeString(SdkLibrary.Entry<Func<nint>>(Prefix + "getOrvelloId")());

    public string? GetAnonymousOrvelloId() => MarshalUtility.TakeString(SdkLibrary.Entry<Func<nint>>(Prefix + "getAnonymousOrvelloId")());

    public TavrinBridge_Error Login(string userOrvelloId, string authenticatorIdentifier)
    {
        using var id = new MarshalUtility.LentText(userOrvelloId);
        using var authenticator = new MarshalUtility.LentText(authenticatorIdentifier);
        // Both lent texts live until the method returns, so the library can read them during the
        // call. The result is an error object even on success; its IsNull tells the two apart.
        return new TavrinBridge_Error(SdkLibrary.Entry<Func<nint, nint, nint>>(Prefix + "login")(id.Pointer, authenticator.Pointer));
    }

    public TavrinBridge_Error Logout(string authenticatorIdentifier)
    {
        using var authenticator = new MarshalUtility.LentText(authenticatorIdentifier);
        return new TavrinBridge_Error(SdkLibrary.Entry<Func<nint, nint>>(Prefix + "logout")(authenticator.Pointer));
    }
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
