using Zonkle.Engine.Input;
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

    /// <summary>
    /// Opens what the player hasn't asked for: in front of whatever is open, but not before the loading screen has left,
    /// so that he sees it come.
    /// </summary>
    public void ShowOnceInSight(Action show)
    {
        StartTask(Show());

        IEnumerator<Wait> Show()
        {
            // In the frame of a press it would pass for something that the player has opened, and answer at once.
            yield return Wait.Frame;
            yield return Wait.Until(() => !Levels.isLoadingScreenUp && _loadingSpinner?.IsRunning != true);
            show();
        }
    }

    /// <summary>Nothing lies over the map, nor will a level open by itself. The marker may still sail.</summary>
    public bool IsFree() =>
        OpensNothing() && !Levels.isLoadingScreenUp && Host.Scenes.FindComponents<InputBlocker>().TrueForAll(blocker => blocker.Node == uiController.inputBlocker);

    /// <summary>Tells one thing that is new at each visit, but none while the next level opens by itself.</summary>
    private void ShowWhatIsNew(MapHandover handover)
    {
        if (handover.allowAutoload) return;
        if (handover.showEventTutorial && SharedManagers.eventManager.IsEventAvailable())
        {
            handover.showEventTutorial = false;
            ShowOnceInSight(ShowEventTutorial);
        }
        else if (handover.showChallengeTutorial && SharedManagers.challengeManager.AreChallengesAvailable())
        {
            handover.showChallengeTutorial = false;
            ShowOnceInSight(ShowChallengeTutorial);
        }
        else if (handover.highlightChallenges)
        {
            handover.highlightChallenges = false;
            uiController.HighlightChallenges();
        }
    }

    private void ShowEventTutorial()
    {
        if ((SharedManagers.eventManager.GetCurrentEventTutorialTemplate() ?? eventTutorialTemplate) is not { } eventTutorial) return;
        uiController.SetupEventIconIfNeeded();
        _eventTutorialDlg = DialogManager.SpawnDialog(eventTutorial).Require<EventTutorialDialog>();
        // At once: whatever opens in this frame, too, opens above the sign.
        uiController.eventIcon?.OnTutorial(true);
    }

    private void ShowChallengeTutorial()
    {
        Saved.SetHasSeenChallengeTutorial(true);
        Saved.Save();
        uiController.SetupChallengeIconIfNeeded();
        if (challengeTutorialTemplate is null) return;
        _challengeTutorialDialog = DialogManager.SpawnDialog(challengeTutorialTemplate).Require<ChallengeTutorialDialog>();
        uiController.challengeIcon?.OnTutorial(true);
    }
}
