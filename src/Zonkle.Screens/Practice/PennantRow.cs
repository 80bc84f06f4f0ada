/*
 * Fills one row of the achievement list from an achievement and its percentage. Show sets pennant,
 * texts, bar and count, and restyles the row if the achievement is done; Describe picks the
 * sentence that says what has to be reached.
 */
using Zonkle.Engine.Widgets;
using Zonkle.Game.Scoring;
using Zonkle.Live.Social;
using static Zonkle.Live.Social.AchievementsManager;

namespace Zonkle.Screens.Practice;

/// <summary>One achievement in the list: its pennant fills with colour as it comes nearer.</summary>
public sealed class PennantRow : Component
{
    public SpriteWidget card = null!;
    public SpriteWidget pennant = null!;

    /// <summary>Lies on the grey one, from its foot up to where the player is.</summary>
    public SpriteWidget colour = null!;
    public Node words = null!;
    public Label title = null!;
    public Label text = null!;
    public ProgressBar bar = null!;
    public Label count = null!;
    public Node tick = null!;
    public Color doneTitleColor;
    public Color doneTextColor;

    /// <summary>How far the words sink where no bar stands below them.</summary>
    public float doneDrop;

    /// <param name="percent">0 to 100.</param>
    public void Show(AchievementMapping achievement, int percent)
    {
        // Exactly 100 counts as done: at 99 the bar still shows and the tick doesn't.
        bool isDone = percent == 100;
        colour.Sprite = "pennant-" + achievement.GooglePlayIdentifier;
        // Widgets take a share from 0 to 1, so 40 percent becomes 0.4.
        colour.Fill = percent / 100f;
        // Built from the coloured sprite's name, which must therefore be set first.
        pennant.Sprite = colour.Sprite + "-grey";
        title.Text = DialogManager.Localized("Achievement" + achievement.Achievement);
        text.Text = Describe(achievement);
        bar.Node.SetActive(!isDone);
        bar.Value = percent / 100f;
        // A goal above one shows progress in numbers, such as 12/50; a goal of one would only read
        // 0/1 or 1/1, so it shows the percentage.
        count.Text = achievement.Count > 1 ? $"{Platform.FormatNumber(SharedManagers.achievementsManager.CountOf(achievement))}/{Platform.FormatNumber(achievement.Count)}" : $"{percent} %";
        tick.SetActive(isDone);
        if (!isDone) return;
        card.Sprite = "well";
        // Moves the words down from where they stand, to fill the place of the hidden bar. It is
        // relative, so a finished achievement is to be shown only once per row.
        words.LocalPosition -= doneDrop * Vector3.UnitY;
        (title.Color, text.Color) = (doneTitleColor, doneTextColor);
    }

    private static string Describe(AchievementMapping achievement)
    {
        string number = Platform.FormatNumber(achievement.Count);
        // Order matters: the guarded "AllHands" case must stand before the general star count,
        // which would otherwise take it. Types not listed fall to the last case, whose text needs
        // a master's name.
        return achievement.Type switch
        {
            AchievementType.LifetimeOrangePegCount => Text("ChallengeTitlePegsOrange", "{COUNT}", number),
            AchievementType.LifetimeGnomeCount => Text("ChallengeTitleGnomes", "{COUNT}", number),
            AchievementType.LifetimeSecretPegCount => Text("AchievementTextSecretPegs", "{COUNT}", number),
            AchievementType.LifetimeStarCount when achievement.Achievement == "AllHands" => DialogManager.Localized("AchievementTextAllHands"),
            AchievementType.LifetimeStarCount => Text("AchievementTextStars", "{COUNT}", number),
            AchievementType.ChapterStarCount => DialogManager.Localized(
                "AchievementTextMasterStars", new() { ["{COUNT}"] = number, ["{MASTER}"] = SharedManagers.achievementsManager.GetMasterName(achievement) }),
            AchievementType.LevelStyleShot => TextOfShots("AchievementTextStyleShot"),
            AchievementType.ChapterStyleShot => TextOfShots("ObjectiveDescriptionStyleShot"),
            AchievementType.ChapterBossBattle => Text("AchievementTextBoss", "{MASTER}", SharedManagers.achievementsManager.GetMasterName(achievement)),
            _ => Text("AchievementTextMaster", "{MASTER}", SharedManagers.achievementsManager.GetMasterName(achievement)),
        };

        // The count is filled in by the lookup and the shot's name afterwards, in the text that
        // comes back. A count above one is passed on as a flag to the naming of the shot.
        string TextOfShots(string key) => Text(key, "{COUNT}", number).Replace("{SHOT_NAME}", StyleShotsManager.GetStyleShotName(achievement.StyleShot, achievement.Count > 1));

        static string Text(string key, string placeholder, string value) => DialogManager.Localized(key, new() { [placeholder] = value });
    }
}
