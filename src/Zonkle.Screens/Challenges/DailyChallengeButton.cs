using Zonkle.Engine.Widgets;
using Zonkle.Live.Challenges;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Challenges;

/// <summary>Opens the day's challenges from the map: a ship's wheel with a handle for each of them, and a badge with the spins that wait.</summary>
public sealed class DailyChallengeButton : Component
{
    public SpriteWidget helm = null!;
    public Node badge = null!;
    public Label spinsEarned = null!;

    /// <summary>Shown while there is something new.</summary>
    public Node sparkle = null!;
    public Node arrow = null!;
    public Label arrowText = null!;

    private Panel _panel = null!;
    private int _originalPanelDepth;

    private static ChallengeManager Challenges => SharedManagers.challengeManager;

    public override void OnCreate()
    {
        _panel = Node.Require<Panel>();
        _originalPanelDepth = _panel.Depth;
        arrowText.Text = DialogManager.Localized("ChallengeNewBanner");
        UpdateBadge();
        Challenges.OnChallengeProgressUpdated += UpdateBadge;
        Challenges.OnChallengeSpin += UpdateBadge;
    }

    public override void OnDestroy()
    {
        Challenges.OnChallengeProgressUpdated -= UpdateBadge;
        Challenges.OnChallengeSpin -= UpdateBadge;
    }

    /// <summary>Called by the button.</summary>
    public void OnClick()
    {
        MetaMapManager.instance?.DeleteChallengeTutorialDialog();
        Challenges.ShowDialog();
        Highlight(false);
    }

    public void Highlight(bool isNew = true)
    {
        sparkle.SetActive(isNew);
        arrow.SetActive(isNew);
    }

    /// <summary>A lesson points at the button: it stands in front of the lesson's dialog until that closes.</summary>
    public void OnTutorial(bool tutorialActive)
    {
        if (tutorialActive) Host.Service<PanelStack>().BringForward(Node);
        else _panel.Depth = _originalPanelDepth;
        sparkle.SetActive(tutorialActive);
    }

    private void UpdateBadge()
    {
        int count = Challenges.todaysChallenges.Count, complete = Challenges.GetCompleteChallengesCount(), spins = Challenges.GetSpinsRemaining();
        // Drawn with five handles and with six, which is what a day has.
        int handles = Math.Clamp(count, 5, 6);
        helm.Sprite = $"daily-helm-{complete * handles / Math.Max(1, count)}-of-{handles}";
        badge.SetActive(spins > 0);
        spinsEarned.Text = $"{spins}";
    }
}
