using Zonkle.Engine.Content;
using Zonkle.Engine.Json;

namespace Zonkle.Live.Social;

/// <summary>The player's profile in the social network, and which of his friends play.</summary>
public sealed partial class FacebookManager
{
    /// <summary>Seconds between two requests for the profile.</summary>
    [Within(0, 3600)] public float MinRequestMeUpdateInterval = 15f;

    private double _lastRequestMeCall = double.NegativeInfinity;
    private JsonMap? _fbUserProfile;

    /// <summary>Friends who play, by id.</summary>
    private Dictionary<string, JsonMap>? _fbUserFriends;

    /// <summary>All friends, in the network's order.</summary>
    private List<string> _fbAppFriendIds = [];

    /// <summary>The profile has arrived.</summary>
    public event Action? OnUserDataAvaible;

    public event Action? OnFriendsDataAvailable;

    /// <summary>The friends have arrived since the login.</summary>
    public bool fbUserFriendsReady { get; private set; }

    /// <summary>A new visit of the map: messages are asked for anew. Friends stay known.</summary>
    public void InitFB() => ForgetMessages();

    public object? GetFBUserProfileInfo(string key) => _fbUserProfile is { } profile && profile.TryGetValue(key, out object? value) ? value : null;

    /// <summary>All friends; null while they aren't known.</summary>
    public string[]? GetFBAppFriendsIds() => fbUserFriendsReady ? [.. _fbAppFriendIds] : null;

    public bool DoesFBFriendHaveAppInstalled(string id) => fbUserFriendsReady && _fbUserFriends!.ContainsKey(id);

    public string? GetFBFriendName(string id) => GetFBFriendData(id, "name");

    public string? GetFBFriendLocale(string id) => GetFBFriendData(id, "locale");

    public string? GetFBFriendCurrency(string id) => (GetFBFriendDataObject(id, "currency") as JsonMap)?.GetText("user_currency");

    /// <summary>Calls back with a friend's picture, as the name of a sprite; not at all when there is none.</summary>
    public void LoadFriendPicture(string id, Action<string, string> callback) => GivePicture(id, GetFBFriendDataObject(id, "picture"), callback);

    public void LoadSelfPicture(Action<string, string> callback)
    {
        if (fbUserId is not null) GivePicture(fbUserId, GetFBUserProfileInfo("picture"), callback);
    }

    private static void GivePicture(string id, object? info, Action<string, string> callback)
    {
        if (ShouldUseLimitedLogin()) return;
        if ((info as JsonMap)?.GetMap("data")?.GetText("url") is { Length: > 0 } picture) callback(id, picture);
        else ZDebug.LogWarning($"No picture url for id {id}. Player probably has a slow connection.");
    }

    private string? GetFBFriendData(string id, string key) => JsonText.ValueText(GetFBFriendDataObject(id, key));

    private object? GetFBFriendDataObject(string id, string key) => fbUserFriendsReady ? _fbUserFriends!.GetValueOrDefault(id)?.GetValueOrDefault(key) : null;

    private void RequestMe()
    {
        if (ShouldUseLimitedLogin()) return;
        if (Clock.RealTime - _lastRequestMeCall <= MinRequestMeUpdateInterval)
        {
            ZDebug.Log("<Facebook> RequestMe call throttled due to rate limit");
            return;
        }
        _lastRequestMeCall = Clock.RealTime;
        _network.Get("/me?fields=first_name,picture", reply =>
        {
            if (!IsUsable(reply, "ProcessMeData error: "))
            {
                StartTask(RequestMeOnceOnline());
                return;
            }
            _fbUserProfile = reply!.Result;
            OnUserDataAvaible.Raise();
            RequestFriends();
        });
    }

    /// <summary>Whoever began without a network finds his friends as soon as there is one.</summary>
    private IEnumerator<Wait> RequestMeOnceOnline()
    {
        do yield return Wait.RealSeconds(MinRequestMeUpdateInterval);
        while (!Platform.IsNetworkReachable());
        if (IsFBLoggedIn() && !fbUserFriendsReady) RequestMe();
    }

    private void RequestFriends()
    {
        if (!ShouldUseLimitedLogin()) _network.Get("/me/friends?fields=id,name,picture,installed,currency,locale", ProcessFriendsData);
    }

    private void ProcessFriendsData(SocialReply? reply)
    {
        if (!IsUsable(reply, "Error: ")) return;
        _fbUserFriends = [];
        if (reply!.Result!.GetList("data") is { } friends)
        {
            _fbAppFriendIds = [];
            foreach (JsonMap friend in friends.OfType<JsonMap>())
            {
                if (friend.GetText("id") is not { } id) continue;
                _fbAppFriendIds.Add(id);
                if (friend.ContainsKey("installed")) _fbUserFriends[id] = friend;
            }
        }
        fbUserFriendsReady = true;
        OnFriendsDataAvailable.Raise();
    }

    /// <summary>Forgets the player's friends, so that the next login asks for them at once.</summary>
    private void ForgetFriends()
    {
        (fbUserId, _fbUserProfile, _fbUserFriends, fbUserFriendsReady) = (null, null, null, false);
        _fbAppFriendIds = [];
        _lastRequestMeCall = double.NegativeInfinity;
    }

    private static bool IsUsable(SocialReply? reply, string errorText)
    {
        if (reply is null) ZDebug.LogError("<Facebook> Result is null!");
        else if (reply.Error != "") ZDebug.LogError("<Facebook> " + errorText + reply.Error);
        else if (reply.Result is null) ZDebug.Log("<Facebook> resultDictionary is null ");
        else return true;
        return false;
    }
}
