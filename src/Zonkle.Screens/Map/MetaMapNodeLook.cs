namespace Zonkle.Screens.Map;

/// <summary>
/// The sprites of a kind of node, by the first part of their names, and how high they lie. Most bear a mark on their
/// upper rim, which nothing may cover.
/// </summary>
public sealed record MetaMapNodeLook(string Sprites, float LockedY, float OpenY, bool HasMark = true)
{
    private const float LockedButtonY = 0.1819607f;
    private const float OpenButtonY = 0.05820611f;
    private const float BossButtonY = 0.08004284f;
    private const float PlainFriendsY = 1.08f;
    private const float MarkedFriendsY = 1.44f;

    private static readonly Dictionary<MetaMapNodeType, MetaMapNodeLook> Looks = new()
    {
        [MetaMapNodeType.GemDrop] = new("gem", LockedButtonY, OpenButtonY),
        [MetaMapNodeType.EggHatcher] = new("egg", LockedButtonY, OpenButtonY),
        [MetaMapNodeType.OrangePeg] = new("orangePeg", LockedButtonY, OpenButtonY, false),
        [MetaMapNodeType.StyleShot] = new("styleShot", LockedButtonY, OpenButtonY),
        [MetaMapNodeType.BossBattle] = new("bossBattle", BossButtonY, BossButtonY),
        [MetaMapNodeType.CuratedRandomness] = new("curated", LockedButtonY, OpenButtonY),
        [MetaMapNodeType.ClearAllPegs] = new("clearPegs", LockedButtonY, OpenButtonY),
    };

    public string Locked => Sprites + "Locked";

    public string Open => Sprites + "UnlockedButton";

    public string Pressed => Sprites + "UnlockedButtonGlow";

    /// <summary>Friends stand above everything that belongs to the level.</summary>
    public float FriendsY => HasMark ? MarkedFriendsY : PlainFriendsY;

    public static MetaMapNodeLook? Of(MetaMapNodeType type) => Looks.GetValueOrDefault(type);
}
