using Zonkle.Engine.Widgets;
using Zonkle.Live.Events;
using Zonkle.Progress.Save;
using Zonkle.Screens.Events;

namespace Zonkle.Screens.Map;

/// <summary>
/// The event's sign on the map: it calls to play, or counts down to the next puzzle. It also opens the event's dialogs,
/// one after the other: what a won puzzle brought, the grand prize, and the summary at the end.
/// </summary>
public sealed class MetaMapEventIcon : Component
{
    private const string TitleTextStartID = "EventTimerHUDTitleStart";
    private const float UpdateDelay = 1f;

    public Label titleTextStart = null!;
    public Label timeText = null!;

    /// <summary>Marks that today's puzzle waits.</summary>
    public Node playButton = null!;

    /// <summary>Shines behind the sign while a dialog tells of the event.</summary>
    public Node glow = null!;

    // Dialogs

    public Template playDialogTemplate = null!;
    public Template rewardDialogTemplate = null!;
    public Template maxRewardDialogTemplate = null!;
    public Template summaryDialogTemplate = null!;

    /// <summary>Lifts the sign above the dialog that tells of the event.</summary>
    public int tutorialPanelDepth = 1000;

    private Panel _panel = null!;
    private int _originalPanelDepth;
    private EventIntroDialog? _introDialog;
    private bool _activated;

    /// <summary>The event whose prizes are being shown.</summary>
    private EventData? _rewardingEvent;

    /// <summary>An event that is over; its summary waits for the prizes.</summary>
    private EventData? _completedEvent;

    private static EventManager Events => SharedManagers.eventManager;

    private static MetaMapManager Map => MetaMapManager.instance!;

    // Life cycle

    public override void OnCreate()
    {
        _panel = Node.Require<Panel>();
        _originalPanelDepth = _panel.Depth;
        titleTextStart.Text = DialogManager.Localized(TitleTextStartID);
        Events.OnEventAvailable += OnEventAvailable;
        Events.OnEventComplete += OnEventComplete;
        if (Events.wonPuzzle is { } won) Map.ShowOnceInSight(() => ShowReward(won));
        if (Events.IsEventAvailable()) Activate();
        else Deactivate();
    }

    public override void OnDestroy()
    {
        Events.OnEventAvailable -= OnEventAvailable;
        Events.OnEventComplete -= OnEventComplete;
    }

    private void OnEventAvailable(EventData available) => Activate();

    private void Activate()
    {
        Node.SetActive(true);
        EventPicture.ShowAll(Node, Events.GetCurrentEvent()!);
        if (_activated) return;
        _activated = true;
        StartTask(KeepUpdated());
    }

    private void Deactivate()
    {
        _activated = false;
        if (_introDialog.Alive() is { } dialog) dialog.OnClose();
        Node.SetActive(false);
    }

    // The sign

    /// <summary>Called by the sign itself.</summary>
    public void OnClick()
    {
        if (!Events.IsEventAvailable())
        {
            Deactivate();
            return;
        }
        PersistedDataManager.instance.ParticipatedEvents(true);
        Events.ActivateEvent();
        ShowEventDialog();
        Map.DeleteTutorialDlg();
    }

    public void OnTutorial(bool tutorialActive)
    {
        _panel.Depth = tutorialActive ? tutorialPanelDepth : _originalPanelDepth;
        glow.SetActive(tutorialActive);
    }

    /// <summary>The time until midnight, when the next puzzle comes.</summary>
    public static string GetTimeUntilNextEventString()
    {
        DateTime now = EngineHost.Current.Clock.LocalNow;
        return (now.Date.AddDays(1) - now).ToString(@"hh\:mm\:ss");
    }

    private IEnumerator<Wait> KeepUpdated()
    {
        while (Events.GetCurrentEvent()?.IsCompleted() == false)
        {
            bool isWon = Events.HasCompletedTodaysPuzzle();
            timeText.Node.SetActive(isWon);
            titleTextStart.Node.SetActive(!isWon);
            playButton.SetActive(!isWon);
            timeText.Text = GetTimeUntilNextEventString();
            _introDialog.Alive()?.OnTimerUpdate(timeText.Text);
            yield return Wait.Seconds(UpdateDelay);
        }
        Deactivate();
    }

    // Invitation

    private void ShowEventDialog()
    {
        if (_introDialog.Alive() is not null) return;
        _introDialog = DialogManager.SpawnDialog(playDialogTemplate).Require<EventIntroDialog>();
    }

    public void NotifyEventDialogDone() => _introDialog = null;

    // Prizes

    private void ShowReward(EventPuzzleData won)
    {
        Events.wonPuzzle = null;
        _rewardingEvent = won.owner;
        DialogManager.SpawnDialog(rewardDialogTemplate).Require<EventRewardDialog>().SetReward(won);
    }

    public void NotifyRewardDialogDone()
    {
        if (_rewardingEvent is { } rewarding && rewarding.ShouldApplyMaxReward())
            DialogManager.SpawnDialog(maxRewardDialogTemplate).Require<EventMaxRewardDialog>().SetBoostType(rewarding.grandPrizeType);
        else
            NotifyMaxRewardDialogDone();
    }

    public void NotifyMaxRewardDialogDone()
    {
        // An event that goes on says when the next puzzle comes. One that is over gets its summary.
        if (_activated && _rewardingEvent is { IsJoined: true }) ShowEventDialog();
        _rewardingEvent = null;
        ShowSummary();
    }

    // The end

    private void OnEventComplete(EventData ended)
    {
        Deactivate();
        // The next one may have begun meanwhile.
        if (Events.IsEventAvailable()) Activate();
        _completedEvent = ended;
        Map.ShowOnceInSight(ShowSummary);
    }

    private void ShowSummary()
    {
        if (_completedEvent is null || _rewardingEvent is not null) return;
        DialogManager.SpawnDialog(summaryDialogTemplate).Require<EventSummaryDialog>().SetEvent(_completedEvent);
        _completedEvent = null;
    }
}
