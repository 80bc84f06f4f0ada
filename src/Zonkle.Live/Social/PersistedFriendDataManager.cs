using Zonkle.Progress.Save.Calden;
using Zonkle.Services.Local;

namespace Zonkle.Live.Social;

/// <summary>
/// How far the player's friends have come. What this computer heard lately is believed, the rest is asked of the service
/// for online saves; few friends a frame, since some players have hundreds.
/// </summary>
public sealed class PersistedFriendDataManager : Component
{
    /// <summary>Seconds before the service is asked again about ten friends or more.</summary>
    private const double ServerQueryIntervalSeconds = 3600;

    private const float MaxCachedFriendDataAgeSeconds = 2400f;
    private const string FileCacheKeyPrefix = "friend_data_";
    private const int MaxFriendsToProcessPerFrame = 10;

    private readonly Dictionary<string, PublicPersistedData> _lastServerQueryResult = [];
    private double _lastQueryTime = double.NegativeInfinity;

    /// <summary>Raised with all that is known, and again whenever there is more.</summary>
    public event Action<IReadOnlyDictionary<string, PublicPersistedData>>? OnFriendPublicDataAvailable;

    public static PersistedFriendDataManager instance => AppWide<PersistedFriendDataManager>.GetOrCreate("_PersistedFriendDataManager");

    private static FacebookManager Network => FacebookManager.GetInstance();

    public override void OnCreate()
    {
        Network.OnFriendsDataAvailable += GetFriendPublicData;
        Network.OnLoginChanged += OnLoginChanged;
    }

    public override void OnDestroy()
    {
        Network.OnFriendsDataAvailable -= GetFriendPublicData;
        Network.OnLoginChanged -= OnLoginChanged;
    }

    /// <summary>Gathers what is known of the friends. Before they are known nothing happens: their arrival calls this again.</summary>
    public void GetFriendPublicData()
    {
        if (Network.GetFBAppFriendsIds() is not { Length: > 0 } friends) return;
        if (Clock.RealTime - _lastQueryTime < ServerQueryIntervalSeconds) Tell();
        else StartTask(Query(friends));
    }

    /// <summary>The next player has other friends.</summary>
    private void OnLoginChanged(bool isLoggedIn)
    {
        if (isLoggedIn) return;
        _lastServerQueryResult.Clear();
        _lastQueryTime = double.NegativeInfinity;
    }

    private IEnumerator<Wait> Query(string[] friends)
    {
        _lastServerQueryResult.Clear();
        List<string> friendsToLoad = [];
        for (int i = 0; i < friends.Length; i++)
        {
            if (LocalFileCache.TryLoad(FileCacheKeyPrefix + friends[i], MaxCachedFriendDataAgeSeconds, out string? text) && PublicPersistedData.Deserialize(text) is { } known)
                _lastServerQueryResult[friends[i]] = known;
            else friendsToLoad.Add(friends[i]);
            if ((i + 1) % MaxFriendsToProcessPerFrame != 0) continue;
            yield return Wait.Frame;
            _lastQueryTime = Clock.RealTime;
            Load(friendsToLoad);
            friendsToLoad = [];
            yield return Wait.Frame;
        }
        Load(friendsToLoad);
    }

    private void Load(List<string> friends)
    {
        // Practice friends save nothing online: their own file knows how far they are.
        foreach ((string id, int level) in LocalSocialNetwork.Instance.Levels)
            if (friends.Remove(id)) _lastServerQueryResult[id] = new PublicPersistedData { playerFBID = id, maxLevelPlayed = level };
        if (friends.Count > 0 && PersistedDataManager.GetServerURL() is { Length: > 0 } address)
            new Loader<PublicPersistedData>(MotraHttpStringPoster.GetInstance(), address).load([.. friends], (CaldenResponseStatus _, List<PublicPersistedData> records) => StartTask(Take(records)));
        else Tell();
    }

    private IEnumerator<Wait> Take(List<PublicPersistedData> records)
    {
        int taken = 0;
        foreach (PublicPersistedData friend in records)
        {
            if (friend.playerFBID is not { } id) continue;
            _lastServerQueryResult[id] = friend;
            LocalFileCache.Store(FileCacheKeyPrefix + id, friend.Serialize());
            if (++taken % MaxFriendsToProcessPerFrame == 0) yield return Wait.Frame;
        }
        Tell();
    }

    /// <summary>An answer may come after the player has logged out.</summary>
    private void Tell()
    {
        if (FacebookManager.IsFBLoggedIn()) OnFriendPublicDataAvailable.Raise(_lastServerQueryResult);
    }
}
