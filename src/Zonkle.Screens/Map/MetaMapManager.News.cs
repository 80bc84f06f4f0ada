using Zonkle.Game.Board;
using Zonkle.Screens.Challenges;
using Zonkle.Screens.Events;

namespace Zonkle.Screens.Map;

/// <summary>What has changed on the map since the player left it.</summary>
public sealed partial class MetaMapManager
{
    /// <summary>Tells of events that have no template of their own for this.</summary>
    public Template? eventTutorialTemplate;
    public Template? challengeTutorialTemplate;

    private EventTutorialDialog? _eventTutorialDlg;
    private ChallengeTutorialDialog? _challengeTutorialDialog;

    public void DeleteTutorialDlg() => _eventTutorialDlg.Alive()?.OnCloseButtonClicked();

    public void DeleteChallengeTutorialDialog() => _challengeTutorialDialog.Alive()?.OnCloseButtonClicked();

    /// <summary>Tells one thing that is new at each visit, but none while the next level opens by itself.</summary>
    private void ShowWhatIsNew(MapHandover handover)
    {
        if (handover.allowAutoload) return;
        if (handover.showEventTutorial && SharedManagers.eventManager.IsEventAvailable()) ShowInTurn(MapNews.EventBegin, ShowEventTutorial);
        else if (handover.showChallengeTutorial) ShowInTurn(MapNews.Challenges, ShowChallengeTutorial);
        else if (handover.highlightChallenges) ShowInTurn(MapNews.Challenges, HighlightChallenges);
    }

    private void ShowEventTutorial()
    {
        // Reset in any case, since it keeps the next level from opening.
        MapHandover.Current.showEventTutorial = false;
        if (!SharedManagers.eventManager.IsEventAvailable() || (SharedManagers.eventManager.GetCurrentEventTutorialTemplate() ?? eventTutorialTemplate) is not { } eventTutorial) return;
        uiController.SetupEventIconIfNeeded();
        _eventTutorialDlg = DialogManager.SpawnDialog(eventTutorial).Require<EventTutorialDialog>();
    }

    private void ShowChallengeTutorial()
    {
        // A gate may stand before the challenges by now.
        if (!SharedManagers.challengeManager.AreChallengesAvailable()) return;
        MapHandover.Current.showChallengeTutorial = false;
        Saved.SetHasSeenChallengeTutorial(true);
        Saved.Save();
        uiController.SetupChallengeIconIfNeeded();
        if (challengeTutorialTemplate is not null) _challengeTutorialDialog = DialogManager.SpawnDialog(challengeTutorialTemplate).Require<ChallengeTutorialDialog>();
    }

    private void HighlightChallenges()
    {
        MapHandover.Current.highlightChallenges = false;
        uiController.HighlightChallenges();
    }
}
