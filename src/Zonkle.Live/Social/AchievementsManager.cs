/*
 * Progress is worked out in two steps: saved counters first grow by what a level brought, then
 * achievements are turned into percentages with their help. Percentages wait by identifier until
 * an account can receive them, and sending empties the store. AwardLevelAchievements takes the
 * whole path and belongs once at the end of a level, since it adds to the saved counters.
 * ProcessGenericAchievements only reads them, so it can be repeated. Where the level's managers
 * don't exist, the level's own counts are left out.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Masters;
using Zonkle.Game.Scoring;
using Zonkle.Progress.Tunables;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Live.Social;

/// <summary>Turns what the player does over all levels into progress, and reports it to the games services.</summary>
public sealed class AchievementsManager : Component, IAchievementCounter
{
    public enum AchievementType
    {
        LifetimeOrangePegCount = 0,
        ChapterStarCount = 1,
        ChapterStarCompletion = 2,
        LevelStyleShot = 3,
        ChapterStyleShot = 4,
        ChapterBossBattle = 5,
        LifetimeGnomeCount = 6,
        LifetimeStarCount = 7,
        LifetimeSecretPegCount = 8,
    }

    /// <summary>
    /// The names, not the numbers, go into the saved keys that KeyOf builds, so renaming a chapter
    /// would cut it off from its counts.
    /// </summary>
    public enum AchievementChapter
    {
        Unknown = 0,
        Orvik = 1,
        Kasso = 2,
        Mirel = 3,
        Zuffet = 4,
        Tavela = 5,
        Gumbrel = 6,
        Lupert = 7,
        Fizzet = 8,
        Ruckel = 9,
        Zaffia = 10,
        Oriel = 11,
        Lupert2 = 12,
        Grimbul = 13,
        AllMasters = 14,
    }

    /// <summary>
    /// Both keys are written in AwardLevelAchievements and read in CountOf, and the save data knows
    /// the counters by these texts.
    /// </summary>
    private const string LifetimeOrangePegCountKey = "lifetimeOrangePegCount";
    private const string LifetimeGnomeCountKey = "lifetimeGnomeCount";
    private const float Complete = 100f;

    // Settings

    /// <summary>Those that belong to no chapter.</summary>
    public List<AchievementMapping> genericAchievements = [];

    // State

    /// <summary>Progress in percent that waits to be reported, by identifier.</summary>
    private readonly Dictionary<string, float> _pendingAchievements = [];

    /// <summary>In the order of their levels.</summary>
    public List<ChapterAchievementsMapping> chapterAchievements => field ??=
    [
        .. KnownMasters.All.Select(static master => master.Get<ChapterAchievementsMapping>()).OfType<ChapterAchievementsMapping>()
            .OrderBy(static chapter => chapter.Levels.FirstOrDefault() ?? chapter.BossLevel, StringComparer.Ordinal),
    ];

    /// <summary>
    /// Chapters come first, in the order of their levels, and those without a chapter last.
    /// </summary>
    public IEnumerable<AchievementMapping> All => chapterAchievements.SelectMany(static chapter => chapter.Achievements).Concat(genericAchievements);

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    /// <summary>The name of the Master on whose way it is achieved.</summary>
    public string GetMasterName(AchievementMapping achievement) => ChapterOf(achievement).Node.Require<MasterPower>().GetLocalizedName();

    /// <summary>How far the player is with what is counted over several levels; 0 for what must be done within one.</summary>
    public int CountOf(AchievementMapping achievement) => Math.Min(achievement.Count, achievement.Type switch
    {
        AchievementType.ChapterStarCount => BoardsOf(ChapterOf(achievement)).Sum(Saved.GetLevelMaxStars),
        AchievementType.ChapterStyleShot => Saved.GetAchievementsTrackingData(KeyOf(ChapterOf(achievement), achievement.StyleShot)),
        AchievementType.LifetimeOrangePegCount => Saved.GetAchievementsTrackingData(LifetimeOrangePegCountKey),
        AchievementType.LifetimeGnomeCount => Saved.GetAchievementsTrackingData(LifetimeGnomeCountKey),
        AchievementType.LifetimeStarCount => Saved.GetTotalStars(),
        AchievementType.LifetimeSecretPegCount => Saved.GetTotalSecretPegsFound(),
        _ => 0,
    });

    /// <summary>Counts what a finished level adds.</summary>
    public void AwardLevelAchievements()
    {
        if (!GameDataTunables.GetAchievementsEnabled()) return;
        if (Managers.InstanceInitialized())
        {
            // The counters must grow before anything is assessed, because CountOf reads the saved
            // totals and would otherwise miss this level.
            Saved.UpdateAchievementsTrackingData(LifetimeOrangePegCountKey, Managers.pegManager.redPegsTouched);
            Saved.UpdateAchievementsTrackingData(LifetimeGnomeCountKey, Managers.baddieManager.baddiesDestroyed);
        }
        AssessGeneric();
        string level = Host.Scenes.CurrentName;
        // The duel belongs to its chapter even if Levels doesn't list it. For a level outside the
        // chapters the work ends here, and what AssessGeneric has noted waits for a later report.
        if (chapterAchievements.Find(chapter => chapter.Levels.Contains(level) || chapter.BossLevel == level) is not { } current) return;
        // Shots are added once for the chapter, ahead of the loop, so that its achievements see
        // the new totals.
        CountStyleShots(current);
        foreach (AchievementMapping achievement in current.Achievements) Assess(achievement, current);
        PostAchievements();
    }

    /// <summary>Counts what can be reached in the middle of a level.</summary>
    public void ProcessGenericAchievements()
    {
        if (!GameDataTunables.GetAchievementsEnabled()) return;
        // No counter is raised here, so pegs and gnomes of the running level are missing until
        // AwardLevelAchievements adds them.
        AssessGeneric();
        PostAchievements();
    }

    /// <summary>
    /// Achievements are records and compare by value, so two identical entries in different
    /// chapters would both lead to the first. One that stands in no chapter makes First throw;
    /// ProgressOf avoids this by asking for chapter counts only when it was given a chapter.
    /// </summary>
    private ChapterAchievementsMapping ChapterOf(AchievementMapping achievement) => chapterAchievements.First(chapter => chapter.Achievements.Contains(achievement));

    /// <summary>
    /// Orvik and a shot named X give "Orvik_X". Lupert and Lupert2 therefore count apart.
    /// </summary>
    private static string KeyOf(ChapterAchievementsMapping chapter, StyleShotsManager.StyleShot shot) => $"{chapter.Chapter}_{shot}";

    /// <summary>Adds the level's shots of each kind once, however many of the chapter's achievements ask for it.</summary>
    private static void CountStyleShots(ChapterAchievementsMapping chapter)
    {
        if (!Managers.InstanceInitialized()) return;
        IEnumerable<AchievementMapping> asking = chapter.Achievements.Where(static achievement => achievement.Type == AchievementType.ChapterStyleShot);
        // Without Distinct, two achievements that ask for the same shot, say for 10 and for 50 of
        // them, would add the level's count twice.
        foreach (StyleShotsManager.StyleShot shot in asking.Select(static achievement => achievement.StyleShot).Distinct())
            Saved.UpdateAchievementsTrackingData(KeyOf(chapter, shot), Managers.styleShotsManager.GetStyleShotCount(shot));
    }

    private void AssessGeneric()
    {
        // The null chapter makes ProgressOf return 0 for types that need one.
        foreach (AchievementMapping achievement in genericAchievements) Assess(achievement, null);
    }

    /// <summary>Notes progress for the next report, from one percent on; the highest value counts.</summary>
    private void Assess(AchievementMapping achievement, ChapterAchievementsMapping? chapter)
    {
        float percent = ProgressOf(achievement, chapter);
        // Written as a negation so that NaN would be turned away too. With 4 of 500 the progress
        // is 0.8, and nothing is noted yet.
        if (!(percent >= 1f)) return;
        string id = achievement.GooglePlayIdentifier;
        // An identifier not yet noted counts as 0. If 40 is waiting and 25 comes in, 40 stays; 60
        // would replace it.
        _pendingAchievements[id] = Math.Max(Math.Min(percent, Complete), _pendingAchievements.GetValueOrDefault(id));
    }

    private float ProgressOf(AchievementMapping achievement, ChapterAchievementsMapping? chapter)
    {
        switch (achievement.Type)
        {
            case AchievementType.LifetimeOrangePegCount or AchievementType.LifetimeGnomeCount or AchievementType.LifetimeStarCount or AchievementType.LifetimeSecretPegCount:
            // The condition holds for this label alone; the lifetime types above need no chapter.
            case AchievementType.ChapterStarCount or AchievementType.ChapterStyleShot when chapter is not null:
                int count = CountOf(achievement);
                // CountOf is capped at the goal, so 50 of 200 gives 25 and 230 of 200 gives 100. A
                // goal of 0 takes the second branch and is never divided by.
                return count < achievement.Count ? Complete * count / achievement.Count : Complete;
            case AchievementType.LevelStyleShot:
                // All or nothing, from the current level's shots alone; nothing is added up over
                // levels.
                return Managers.InstanceInitialized() && Managers.styleShotsManager.GetStyleShotCount(achievement.StyleShot) >= achievement.Count ? Complete : 0f;
            case AchievementType.ChapterBossBattle when chapter is not null: return Saved.GetLevelMaxStars(chapter.BossLevel) > 0 ? Complete : 0f;
            case AchievementType.ChapterStarCompletion when chapter is not null:
                string[] boards = [.. BoardsOf(chapter)];
                // Only boards with more than two stars count: 7 of 10 give 70. The check for an
                // empty chapter keeps the division from meeting 0.
                return boards.Length == 0 ? Complete : Complete * boards.Count(static board => Saved.GetLevelMaxStars(board) > 2) / boards.Length;
            default: return 0f;
        }
    }

    /// <summary>
    /// Duels are left out, so they neither add to a chapter's stars nor hold back its completion;
    /// ChapterBossBattle looks at them separately.
    /// </summary>
    private static IEnumerable<string> BoardsOf(ChapterAchievementsMapping chapter) => chapter.Levels.Where(static level => !SharedManagers.levelManager.IsBossLevel(level));

    /// <summary>Without an account, and for children, progress waits.</summary>
    private void PostAchievements()
    {
        GameServiceCenter services = SharedManagers.gameServiceCenter;
        // Returning here leaves the waiting progress untouched, and the next call tries again with
        // whatever has been added by then.
        if (!ZibRevSDKManager.Instance.IsAgeCompliant() || !services.IsAuthenticated()) return;
        foreach ((string identifier, float percent) in _pendingAchievements) services.PostAchievement(identifier, percent);
        // Cleared only after the loop, as a dictionary must not lose its entries while it is being
        // walked.
        _pendingAchievements.Clear();
    }
}
