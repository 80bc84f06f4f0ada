using Zonkle.Progress.Tunables;

namespace Zonkle.Screens.Hearts;

/// <summary>Shows the lives, or the stars once every level is won and no life is at stake any more.</summary>
public sealed class HeartUIHelper : Component
{
    public Node heartUI = null!;
    public Node starBar = null!;

    private bool _forceShowLives;

    public override void OnStart() => UpdateHeartUI();

    /// <summary>For players of a live event, whose levels cost lives again.</summary>
    public void ForceShowLives(bool force)
    {
        _forceShowLives = force;
        UpdateHeartUI();
    }

    public void UpdateHeartUI()
    {
        bool showsStars = !_forceShowLives && ServerTunablesManager.QueryBool("starBarEnabled", true) && SharedManagers.levelManager.HasCompletedLastLevel();
        heartUI.SetActive(!showsStars);
        starBar.SetActive(showsStars);
    }
}
