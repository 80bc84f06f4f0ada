namespace Zonkle.Screens.Map;

/// <summary>What has changed on the map since the player left it.</summary>
public sealed partial class MetaMapManager
{
    public Template? challengeTutorialTemplate;

    private EventTutorialDialog? _eventTutorialDlg;
    private ChallengeTutorialDialog? _challengeTutorialDialog;

    public void DeleteTutorialDlg() => _eventTutorialDlg.Alive()?.OnCloseButtonClicked();

    public void DeleteChallengeTutorialDialog() => _challengeTutorialDialog.Alive()?.OnCloseButtonClicked();

    /// <summary>
    /// One thing at a time, and none while the next level opens by itself or a dialog, like that of the map's end, is up.
    /// The others wait for the next visit.
    /// </summary>
    private void ShowWhatIsNew(MapHandover handover)
    {
        if (handover.allowAutoload || Host.Scenes.FindComponent<DialogFrame>() is not null) return;
        if (handover.showEventTutorial && SharedManagers.eventManager.GetCurrentEventTutorialTemplate() is { } eventTutorial)
        {
            handover.showEventTutorial = false;
            uiController.SetupEventIconIfNeeded();
            _eventTutorialDlg = DialogManager.SpawnDialog(eventTutorial).Require<EventTutorialDialog>();
        }
        // A gate may have come to stand before them.
        else if (handover.showChallengeTutorial && SharedManagers.challengeManager.AreChallengesAvailable() && challengeTutorialTemplate is not null)
        {
            handover.showChallengeTutorial = false;
            Saved.SetHasSeenChallengeTutorial(true);
            Saved.Save();
            uiController.SetupChallengeIconIfNeeded();
            _challengeTutorialDialog = DialogManager.SpawnDialog(challengeTutorialTemplate).Require<ChallengeTutorialDialog>();
        }
        else if (handover.highlightChallenges)
        {
            handover.highlightChallenges = false;
            uiController.HighlightChallenges();
        }
    }
}
