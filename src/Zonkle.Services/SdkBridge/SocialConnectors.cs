namespace Zonkle.Services.SdkBridge;

public sealed class TavrinBridge_AppleConnectorService : TavrinBridge_SocialConnectorBase
{
    private protected override string Prefix => "TavrinBridge_Apple";

    public static TavrinBridge_AppleConnectorService GetComponent() => new();

    public void Connect(string userId, string appleAuthCode, string appleIdToken, string? registrationSource = null, string? authenticationSource = null) =>
        Tell("Connect", userId, appleAuthCode, appleIdToken, registrationSource, authenticationSource);
}

public sealed class TavrinBridge_FacebookConnectorService : TavrinBridge_SocialConnectorBase
{
    private protected override string Prefix => "TavrinBridge_Facebook";

    public static TavrinBridge_FacebookConnectorService GetComponent() => new();

    public void Connect(string fbUserId, string fbAccessToken) => Tell("Connect", fbUserId, fbAccessToken);

    public void Connect(string fbUserId, string fbAuthToken, string fbAuthTokenNonce) => Tell("Connect2", fbUserId, fbAuthToken, fbAuthTokenNonce);
}

public sealed class TavrinBridge_GameCenterConnectorService : TavrinBridge_SocialConnectorBase
{
    private protected override string Prefix => "TavrinBridge_GameCenter";

    public static TavrinBridge_GameCenterConnectorService GetComponent() => new();

    public void Connect(
        string gcPid, string salt, string signature, string timestamp, string publicKeyUrl, string? registrationSource = null, string? authenticationSource = null) =>
        Tell("Connect", gcPid, salt, signature, timestamp, publicKeyUrl, registrationSource, authenticationSource);
}

public sealed class TavrinBridge_LineConnectorService : TavrinBridge_SocialConnectorBase
{
    private protected override string Prefix => "TavrinBridge_Line";

    public static TavrinBridge_LineConnectorService GetComponent() => new();

    public void Connect(string lineToken, string? registrationSource = null, string? authenticationSource = null) =>
        Tell("Connect", lineToken, registrationSource, authenticationSource);
}

public sealed class TavrinBridge_TwitterConnectorService : TavrinBridge_SocialConnectorBase
{
    private protected override string Prefix => "TavrinBridge_Twitter";

    public static TavrinBridge_TwitterConnectorService GetComponent() => new();

    public void Connect(string twitterToken, string twitterTokenSecret, string? registrationSource = null, string? authenticationSource = null) =>
        Tell("Connect", twitterToken, twitterTokenSecret, registrationSource, authenticationSource);
}
