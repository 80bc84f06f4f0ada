namespace Zonkle.Game.App.Map;

/// <summary>What has changed on the map since the player left it.</summary>
public sealed partial class MetaMapManager
{
    public Template? challengeTutorialTemplate;

    private ChallengeTutorialDialog? _challengeTutorialDialog;

    public void DeleteChallengeTutorialDialog() => _challengeTutorialDialog.Alive()?.OnCloseButtonClicked();

    /// <summary>One thing at a time, and none while the next level opens by itself.</summary>
    private void ShowWhatIsNew(MapHandover handover)
    {
        if (handover.allowAutoload) return;
        // A gate may have come to stand before them.
        if (handover.showChallengeTutorial && SharedManagers.challengeManager.AreChallengesAvailable() && challengeTutorialTemplate is not null)
        {
            Saved.SetHasSeenChallengeTutorial(true);
            Saved.Save();
            uiController.SetupChallengeIconIfNeeded();
            _challengeTutorialDialog = DialogManager.SpawnDialog(challengeTutorialTemplate).Require<ChallengeTutorialDialog>();
        }
        else if (handover.highlightChallenges)
        {
            uiController.HighlightChallenges();
        }
        handover.showChallengeTutorial = handover.highlightChallenges = false;
    }
}
