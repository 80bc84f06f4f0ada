namespace Zonkle.Screens.Map;

/// <summary>A friend's picture on the map, or the number of those who have no room.</summary>
public sealed class MetaMapFriendIndicator : Component
{
    private const string MoreFriendsStringID = "MetaMapFriendIndicatorMoreFriends";

    /// <summary>An empty disc until the picture comes.</summary>
    public SpriteRenderer picPlaceholder = null!;
    public TextRenderer text = null!;

    public void SetTexture(string picture) => picPlaceholder.Sprite = picture;

    public void ShowCount(int friends) => text.Text = DialogManager.Localized(MoreFriendsStringID).Replace("{COUNT}", $"{friends}");
}
