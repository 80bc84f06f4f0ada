using Zonkle.Engine.Widgets;
using Zonkle.Live.Social;
using Zonkle.Services.Local;

namespace Zonkle.Screens.Practice;

/// <summary>All achievements: what is under way comes first, what is done last.</summary>
public sealed class PennantSheet : Component
{
    /// <summary>How many are won, of how many.</summary>
    public static string Count => $"{All.Count(IsWon)}/{All.Count()}";

    private static IEnumerable<AchievementMapping> All => SharedManagers.achievementsManager.All;

    public Template rowTemplate = null!;
    public Node rows = null!;
    public Label count = null!;
    public ProgressBar total = null!;

    /// <summary>The line beside Orvik, and the places on it for some of the won pennants.</summary>
    public Node garland = null!;
    public List<SpriteWidget> garlandPennants = [];

    public override void OnStart()
    {
        foreach (AchievementMapping achievement in All.OrderBy(IsWon).ThenByDescending(ProgressOf))
            rowTemplate.Instantiate<PennantRow>(rows).Show(achievement, ProgressOf(achievement));
        rows.Require<Grid>().Arrange();
        count.Text = Count;
        AchievementMapping[] won = [.. All.Where(IsWon)];
        total.Value = (float)won.Length / All.Count();
        garland.SetActive(won.Length > 0);
        for (int i = 0; i < garlandPennants.Count; i++)
        {
            garlandPennants[i].Node.SetActive(i < won.Length);
            if (i < won.Length) garlandPennants[i].Sprite = "pennant-" + won[i].GooglePlayIdentifier;
        }
    }

    public void OnClose() => DialogManager.Answer(this, null);

    private static bool IsWon(AchievementMapping achievement) => ProgressOf(achievement) == 100;

    private static int ProgressOf(AchievementMapping achievement) => LocalGamesServices.Instance.ProgressOf(achievement.GooglePlayIdentifier);
}
