using Zonkle.Engine.Widgets;
using Zonkle.Services.Local;

namespace Zonkle.Screens.Practice;

/// <summary>All achievements: what is under way comes first, what is done last.</summary>
public sealed class PennantSheet : Component
{
    public Template rowTemplate = null!;
    public Node rows = null!;
    public Label count = null!;
    public ProgressBar total = null!;

    public override void OnStart()
    {
        LocalGamesServices services = LocalGamesServices.Instance;
        AchievementMapping[] all = [.. SharedManagers.achievementsManager.All];
        foreach (AchievementMapping achievement in all.OrderBy(IsDone).ThenByDescending(achievement => services.ProgressOf(achievement.GooglePlayIdentifier)))
            rowTemplate.Instantiate<PennantRow>(rows).Show(achievement, services.ProgressOf(achievement.GooglePlayIdentifier));
        rows.Require<Grid>().Arrange();
        int won = all.Count(IsDone);
        count.Text = $"{won}/{all.Length}";
        total.Value = (float)won / all.Length;

        bool IsDone(AchievementMapping achievement) => services.ProgressOf(achievement.GooglePlayIdentifier) == 100;
    }

    public void OnClose() => DialogManager.Answer(this, null);
}
