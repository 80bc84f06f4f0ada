using Zonkle.Engine.Widgets;
using Zonkle.Game.Boosts;
using Zonkle.Live.Events;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Events;

/// <summary>
/// A live event and how far the player is: its days, the pieces of the grand prize, and the way to today's puzzle or
/// the time until the next one.
/// </summary>
public sealed class EventIntroDialog : Component
{
    private const string GrandPrizeDescriptionID = "EventIntroDialogGrandPrizeDescription";
    private const string WinsReplacement = "{WINS}";
    private const string RequiredReplacement = "{REQUIRED}";

    /// <summary>One day; one of its pictures shows.</summary>
    public sealed record EventIntroProgressIcon
    {
        public Node incomplete { get; init; } = null!;
        public Node win { get; init; } = null!;
        public Node loss { get; init; } = null!;
        public Node today { get; init; } = null!;
    }

    /// <summary>A grand prize, with a picture for each number of wins.</summary>
    public sealed record GrandPriceProgressIcons
    {
        public Boost.BoostType type { get; init; }
        public Node container { get; init; } = null!;
        public List<Node> icons { get; init; } = [];
    }

    public Label title = null!;
    public Label timeText = null!;

    /// <summary>In the order of the days, for the longest event.</summary>
    public List<EventIntroProgressIcon> progressIcons = [];

    public Label grandPrizeText = null!;
    public List<GrandPriceProgressIcons> grandPrizeIcons = [];

    /// <summary>Shows a grand prize of any other kind, whole from the start.</summary>
    public SpriteWidget grandPrizeIcon = null!;

    /// <summary>One of them shows: today's puzzle waits, or it is won.</summary>
    public Node playButton = null!;
    public Node waitText = null!;

    // The days stand in an arc

    [Within(0, 1000)] public float arcRadius = 340f;

    /// <summary>Degrees from one day to the next, and from the first to the last at most.</summary>
    [Within(0, 180)] public float arcStep = 34f;
    [Within(0, 360)] public float arcLength = 147f;

    private static EventManager Events => SharedManagers.eventManager;

    private static MetaMapUIController Ui => MetaMapManager.instance!.uiController;

    public override void OnStart()
    {
        EventData current = Events.GetCurrentEvent()!;
        EventPicture.ShowAll(Node, current);
        title.Text = DialogManager.Localized(current.eventTitleTextId);
        ShowDays(current);
        ShowGrandPrize(current);
        OnTimerUpdate(MetaMapEventIcon.GetTimeUntilNextEventString());
        bool isWon = Events.HasCompletedTodaysPuzzle();
        playButton.SetActive(!isWon);
        waitText.SetActive(isWon);
        Ui.ForceShowLives(true);
    }

    /// <summary>Called every second.</summary>
    public void OnTimerUpdate(string text) => timeText.Text = text;

    /// <summary>Called by the play button.</summary>
    public void OnPlayButtonClick()
    {
        if (!LifeManager.instance.HasLife()) Ui.ShowLifeBankDialog(Place.EventIntroDialog);
        else Events.LoadTodaysPuzzle();
    }

    /// <summary>Called by the close button.</summary>
    public void OnClose()
    {
        Ui.ForceShowLives(false);
        DialogManager.Answer(this, Ui.eventIcon!.NotifyEventDialogDone);
    }

    private void ShowDays(EventData current)
    {
        int today = current.GetTodaysPuzzleIndex();
        int days = current.puzzles.Count;
        float step = MathF.Min(arcStep, arcLength / Math.Max(1, days - 1));
        for (int day = 0; day < progressIcons.Count; day++)
        {
            EventIntroProgressIcon pictures = progressIcons[day];
            bool exists = day < days;
            bool isWon = exists && current.puzzles[day].IsCompleted;
            pictures.win.SetActive(isWon);
            pictures.loss.SetActive(exists && !isWon && day < today);
            pictures.today.SetActive(exists && !isWon && day == today);
            pictures.incomplete.SetActive(exists && !isWon && day > today);
            (float x, float y) = MathF.SinCos(float.DegreesToRadians((day - (days - 1) / 2f) * step));
            pictures.win.Parent!.LocalPosition = new Vector3(x, y, 0f) * arcRadius;
        }
    }

    private void ShowGrandPrize(EventData current)
    {
        int needed = current.puzzlesNeededForMaxReward, wins = current.GetCompletedPuzzleCount();
        GrandPriceProgressIcons? shown = grandPrizeIcons.Find(prize => prize.type == current.grandPrizeType);
        foreach (GrandPriceProgressIcons prize in grandPrizeIcons) prize.container.SetActive(prize == shown);
        if (shown is not null)
        {
            for (int i = 0; i < shown.icons.Count; i++) shown.icons[i].SetActive(i == Math.Min(wins, shown.icons.Count - 1));
        }
        else
        {
            ZDebug.LogError("Grand Prize Icon is missing!!!");
            grandPrizeIcon.Sprite = SharedManagers.boostManager.GetBoost(current.grandPrizeType)!.largeIconSpriteName;
            grandPrizeIcon.Node.SetActive(true);
        }
        grandPrizeText.Text = DialogManager.Localized(GrandPrizeDescriptionID, new()
        {
            [WinsReplacement] = $"{Math.Min(wins, needed)}",
            [RequiredReplacement] = $"{needed}",
        });
    }
}
