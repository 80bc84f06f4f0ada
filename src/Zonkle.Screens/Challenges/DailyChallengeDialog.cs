/*
 * Redraws itself whole from ChallengeManager: OnCreate and that manager's progress and spin events
 * lead to UpdateChallenges, which lays out the rows and then has ShowPrize set the bar, its marks,
 * the text and the spin button. ShowTime runs apart from this, once a frame. The buttons start a
 * spin, a level or a request for help, and whatever leaves the dialog goes through Close. The two
 * handlers that OnCreate adds to the manager must come off again in OnDestroy.
 */
using Zonkle.Engine.Widgets;
using Zonkle.Live.Challenges;
using Zonkle.Live.Social;
using Zonkle.Progress.Texts;
using Zonkle.Screens.Map;
using Zonkle.Screens.Messages;
using static Zonkle.Live.Challenges.ChallengeManager;

namespace Zonkle.Screens.Challenges;

/// <summary>The day's challenges, how far they are, and the prize wheel that they earn. It follows whatever is counted while it is open.</summary>
public sealed class DailyChallengeDialog : Component
{
    // What the template holds

    public Label timeRemaining = null!;
    /// <summary>
    /// The template's number of rows caps how many challenges are seen; further ones would still
    /// count for the row height and the prize.
    /// </summary>
    public List<ChallengeRow> rows = [];

    /// <summary>The rows share this height.</summary>
    [Within(100, 2000)]
    public float rowsHeight = 798f;

    /// <summary>The greatest height of a row.</summary>
    [Within(50, 500)]
    public float mostRowHeight = 146f;

    public Label prizeProgressDescription = null!;
    public Label prizeProgressCounter = null!;
    public ProgressBar prizeProgressBar = null!;

    /// <summary>Lines between the steps of the bar.</summary>
    public List<Node> stepMarks = [];

    /// <summary>Marks on the bar where a turn of the wheel is earned.</summary>
    public List<SpriteWidget> spinMarks = [];

    public Button spinButton = null!;
    public SpriteWidget spinButtonIcon = null!;

    private readonly Dictionary<string, string> _timeReplacements = [];
    private TimeSpan _shownTime;

    private static ChallengeManager Challenges => SharedManagers.challengeManager;

    // Life cycle

    public override void OnCreate()
    {
        UpdateChallenges();
        ShowTime();
        // Subscribed once here and not in UpdateChallenges, which runs again on each event and
        // would add the handler anew, so that one press would ask several times.
        foreach (ChallengeRow row in rows) row.OnHelpWanted += HelpAFriend;
        Challenges.OnChallengeProgressUpdated += UpdateChallenges;
        Challenges.OnChallengeSpin += UpdateChallenges;
    }

    public override void OnUpdate() => ShowTime();

    public override void OnDestroy()
    {
        Challenges.OnChallengeProgressUpdated -= UpdateChallenges;
        Challenges.OnChallengeSpin -= UpdateChallenges;
    }

    // Called by its buttons

    public void OnSpinButtonClicked()
    {
        if (Challenges.GetSpinsRemaining() <= 0) return;
        // Locks out a second press until the next UpdateChallenges, where ShowPrize enables the
        // button again if spins are left.
        spinButton.Interactable = false;
        Challenges.ShowLootSpinner();
    }

    /// <summary>Plays the level that is to be won today.</summary>
    public void OnActionButtonClicked()
    {
        string level = Challenges.currentLevelName;
        if (!LifeManager.instance.CanPlayLevel(level))
        {
            // Close comes only after this check, so without a life the dialog stays open and the
            // player can press again later.
            MetaMapManager.instance?.uiController.ShowLifeBankDialog(Place.Challenges);
            return;
        }
        Close(ScreenChoice.PlayChallengeLevel);
        // Puzzles of events have no place on the map.
        if (MetaMapManager.instance?.GetNodeForLevel(level) is { } node) node.Open();
        else SharedManagers.levelManager.LoadLevel(level);
    }

    public void OnCloseButtonClicked() => Close(ScreenChoice.CloseChallenges);

    private void HelpAFriend()
    {
        if (!FacebookManager.IsFBLoggedIn())
        {
            // The request for help isn't carried on after the login: the dialog stays open and the
            // player has to ask again.
            MetaMapManager.instance?.uiController.FacebookLogin();
            return;
        }
        MessageManager.instance!.ShowHelpAFriend();
        Close(ScreenChoice.HelpFriendForChallenge);
    }

    private void Close(ScreenChoice way)
    {
        SharedManagers.uiHelper.Tell(way);
        DialogManager.Answer(this, null);
    }

    // Showing

    private void UpdateChallenges()
    {
        IReadOnlyList<ChallengeDefinition> challenges = Challenges.todaysChallenges;
        // With the default sizes, five challenges get the full 146, as 798 / 5 is 159.6, and six
        // get 798 / 6 = 133 each. Max keeps an empty day from dividing by zero.
        float height = Math.Min(mostRowHeight, rowsHeight / Math.Max(1, challenges.Count));
        foreach ((int i, ChallengeRow row) in rows.Index())
        {
            row.Node.SetActive(i < challenges.Count);
            if (i >= challenges.Count) continue;
            // Centres the rows on zero with the first one highest: six rows of 133 stand at 332.5,
            // 199.5 and so on down to -332.5.
            row.Node.LocalPosition = new Vector3(0f, ((challenges.Count - 1) * 0.5f - i) * height, 0f);
            row.Configure(challenges[i]);
        }
        ShowPrize(Challenges.GetCompleteChallengesCount(), challenges.Count);
    }

    private void ShowPrize(int complete, int count)
    {
        prizeProgressCounter.Text = $"{complete}/{count}";
        // Has to be set before any mark is placed, because PlaceOnBar divides by Steps.
        prizeProgressBar.Steps = count;
        prizeProgressBar.Value = count > 0 ? (float)complete / count : 0f;
        // With count as the end, the last step gets no line, since the bar itself ends there: six
        // steps have five lines between them.
        foreach ((int i, Node mark) in stepMarks.Index()) PlaceOnBar(mark, i + 1, count);
        foreach ((int i, SpriteWidget mark) in spinMarks.Index())
        {
            int needed = i == 0 ? ChallengesForFirstSpin : ChallengesForSecondSpin;
            // The end is count + 1 so that a mark may stand at the very end of the bar, when
            // needed equals count. A turn that needs more challenges than the day has is hidden.
            PlaceOnBar(mark.Node, needed, count + 1);
            mark.Sprite = complete >= needed ? "daily-wheel-small" : "daily-wheel-small-off";
        }

        int spins = Challenges.GetSpinsRemaining();
        prizeProgressDescription.Text = DescribePrize(spins, complete, count);
        spinButton.Interactable = spins > 0;
        spinButtonIcon.Sprite = spins > 0 ? "daily-wheel" : "daily-wheel-off";
    }

    /// <summary>Puts a mark where a step ends; those past the last step are left out.</summary>
    private void PlaceOnBar(Node mark, int step, int end)
    {
        mark.SetActive(step < end);
        if (step >= end) return;
        Bounds bar = prizeProgressBar.Bar!.LocalBounds;
        // On a bar 600 wide with 6 steps, step 2 lies 200 from the left edge.
        mark.LocalPosition = new Vector3(bar.Min.X + bar.Size.X * step / prizeProgressBar.Steps, 0f, 0f);
    }

    private static string DescribePrize(int spins, int complete, int count)
    {
        if (spins > 0) return DialogManager.Localized("ChallengeDialogPrizeReady");
        // Counts towards the nearest turn not yet reached: if the first took 5, then 3 complete
        // would leave 2. Once the second is reached the result is zero or less.
        int needed = (complete < ChallengesForFirstSpin ? ChallengesForFirstSpin : ChallengesForSecondSpin) - complete;
        // A day without a sixth challenge has no second turn.
        if (needed <= 0 || complete + needed > count) return DialogManager.Localized("ChallengeDialogPrizeFinished");
        return needed == 1
            ? DialogManager.Localized("ChallengeDialogPrizeProgressSingle")
            : DialogManager.Localized("ChallengeDialogPrizeProgress", new() { ["{COUNT}"] = $"{needed}" });
    }

    private void ShowTime()
    {
        // Cut to whole seconds, so 59.8 and 59.1 both give 59, and the text is built anew only
        // when the visible second changes.
        TimeSpan left = TimeSpan.FromSeconds(Math.Floor(Challenges.GetTimeUntilReset().TotalSeconds));
        if (left == _shownTime) return;
        _shownTime = left;
        _timeReplacements[LocalizationManager.TOKEN_TIME] = $"{left:hh\\:mm\\:ss}";
        timeRemaining.Text = DialogManager.Localized("ChallengeDialogTime", _timeReplacements);
    }
}
