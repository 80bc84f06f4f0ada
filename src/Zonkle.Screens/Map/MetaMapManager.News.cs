namespace Zonkle.Screens.Map;

/// <summary>What has changed on the map since the player left it.</summary>
public sealed partial class MetaMapManager
{
    public Template? challengeTutorialTemplate;

    private EventTutorialDialog? _eventTutorialDlg;
    private ChallengeTutorialDialog? _challengeTutorialDialog;

    public void DeleteTutorialDlg() => _eventTutorialDlg.Alive()?.OnCloseButtonClicked();

    public void DeleteChallengeTutorialDialog() => _challengeTutorialDialog.Alive()?.OnCloseButtonClicked();

    /// <summary>Not while the next level opens by itself: what the player hasn't seen by then waits for his next visit.</summary>
    private void ShowWhatIsNew(MapHandover handover)
    {
        if (handover.allowAutoload) return;
        if (handover.showEventTutorial) ShowInTurn(MapNews.EventBegin, ShowEventTutorial);
        if (handover.showChallengeTutorial) ShowInTurn(MapNews.Challenges, ShowChallengeTutorial);
        else if (handover.highlightChallenges) ShowInTurn(MapNews.Challenges, HighlightChallenges);
    }

    private void ShowEventTutorial()
    {
        if (SharedManagers.eventManager.GetCurrentEventTutorialTemplate() is not { } eventTutorial) return;
        MapHandover.Current.showEventTutorial = false;
        uiController.SetupEventIconIfNeeded();
        _eventTutorialDlg = DialogManager.SpawnDialog(eventTutorial).Require<EventTutorialDialog>();
    }

    private void ShowChallengeTutorial()
    {
        // A gate may have come to stand before them.
        if (!SharedManagers.challengeManager.AreChallengesAvailable() || challengeTutorialTemplate is null) return;
        MapHandover.Current.showChallengeTutorial = false;
        Saved.SetHasSeenChallengeTutorial(true);
        Saved.Save();
        uiController.SetupChallengeIconIfNeeded();
        _challengeTutorialDialog = DialogManager.SpawnDialog(challengeTutorialTemplate).Require<ChallengeTutorialDialog>();
    }

    private void HighlightChallenges()
    {
        MapHandover.Current.highlightChallenges = false;
        uiController.HighlightChallenges();
    }
}
