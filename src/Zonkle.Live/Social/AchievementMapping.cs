using Zonkle.Game.Scoring;

namespace Zonkle.Live.Social;

/// <summary>One thing to achieve.</summary>
public sealed record AchievementMapping
{
    /// <summary>Names its text and its picture.</summary>
    public string Achievement { get; init; } = "";

    /// <summary>The id under which the games services know it.</summary>
    public string GooglePlayIdentifier { get; init; } = "";

    public AchievementsManager.AchievementType Type { get; init; }

    /// <summary>The count at which it is achieved.</summary>
    public int Count { get; init; }

    public StyleShotsManager.StyleShot StyleShot { get; init; }
}

/// <summary>The levels on the way with one Master, and what there is to achieve on them. Both stand in his template.</summary>
public sealed class ChapterAchievementsMapping : Component
{
    public AchievementsManager.AchievementChapter Chapter { get; set; }

    /// <summary>The chapter's duel; "" for none.</summary>
    public string BossLevel { get; set; } = "";

    public List<string> Levels { get; set; } = [];

    public List<AchievementMapping> Achievements { get; set; } = [];
}
