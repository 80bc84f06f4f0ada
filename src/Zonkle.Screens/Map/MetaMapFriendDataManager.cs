using Zonkle.Live.Social;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Map;

/// <summary>Puts the player's friends on the map, each at the furthest level that he has reached.</summary>
public sealed class MetaMapFriendDataManager : Component
{
    /// <summary>The friends who have been placed since the map opened, or since the login.</summary>
    private readonly Dictionary<string, MetaMapFriendIndicator?> _friendsIndicators = [];

    private static FacebookManager Network => FacebookManager.GetInstance();

    private static PersistedFriendDataManager Progress => PersistedFriendDataManager.instance;

    public override void OnCreate()
    {
        Network.OnLoginChanged += OnLoginChanged;
        Progress.OnFriendPublicDataAvailable += OnFriendDataAvailable;
    }

    public override void OnStart() => Progress.GetFriendPublicData();

    public override void OnDestroy()
    {
        Network.OnLoginChanged -= OnLoginChanged;
        Progress.OnFriendPublicDataAvailable -= OnFriendDataAvailable;
    }

    /// <summary>After a login the friends' progress comes by itself, as soon as they are known.</summary>
    private void OnLoginChanged(bool isLoggedIn)
    {
        if (isLoggedIn) return;
        _friendsIndicators.Clear();
        foreach (MetaMapNode level in Host.Scenes.FindComponents<MetaMapNode>()) level.friends.Clear();
    }

    private void OnFriendDataAvailable(IReadOnlyDictionary<string, PublicPersistedData> records)
    {
        foreach (PublicPersistedData friend in records.Values)
        {
            if (friend.playerFBID is not { Length: > 0 } id || id == Network.fbUserId || friend.maxLevelPlayed <= 0 || _friendsIndicators.ContainsKey(id)) continue;
            MetaMapFriendIndicator? picture = FindNode(friend.maxLevelPlayed)?.friends.CreateFriendIndicator();
            _friendsIndicators.Add(id, picture);
            if (picture is not null) Network.LoadFriendPicture(id, (_, texture) => picture.Alive()?.SetTexture(texture));
        }
    }

    /// <summary>The last place on the way that a friend has reached: not every level has one of its own.</summary>
    private static MetaMapNode? FindNode(int levelsPlayed)
    {
        IReadOnlyList<LevelInfo> levels = SharedManagers.levelManager.levelNames;
        for (int i = Math.Min(levelsPlayed, levels.Count) - 1; i >= 0; i--)
            if (MetaMapManager.instance!.GetNodeForLevel(levels[i].sceneName) is { } node) return node;
        return null;
    }
}
