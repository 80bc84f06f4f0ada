using Zonkle.Engine.Widgets;
using Zonkle.Services.ZibSdk;
using static Zonkle.Live.Challenges.ChallengeManager;

namespace Zonkle.Screens.Challenges;

/// <summary>One of the day's challenges in their dialog: what is left to do lies bright on top, what is done has sunk in.</summary>
public sealed class ChallengeRow : Component
{
    // What the template holds

    public SpriteWidget surface = null!;
    public Label title = null!;
    public Label description = null!;
    public SpriteWidget icon = null!;
    public Node checkmark = null!;
    public ProgressBar progressBar = null!;
    public Label progressText = null!;

    /// <summary>Plays the level that is to be won.</summary>
    public Button actionButton = null!;

    /// <summary>Leads to the friends who can be helped.</summary>
    public Button facebookButton = null!;

    // How both states look

    public Color openTitleColor = Color.White;
    public Color openTextColor = Color.White;
    public Color doneTitleColor = Color.White;
    public Color doneTextColor = Color.White;

    /// <summary>The rim of a title on dark ground, as a part of its size.</summary>
    [Within(0, 0.2)]
    public float doneTitleRim = 0.08f;

    [Within(100, 1000)]
    public float titleWidth = 640f;

    /// <summary>The title's width in a row with a button.</summary>
    [Within(100, 1000)]
    public float titleWidthBesideButton = 490f;

    public event Action? OnHelpWanted;

    public void Configure(ChallengeDefinition challenge)
    {
        int progress = GetProgressForChallenge(challenge);
        bool isDone = progress >= challenge.amount;
        bool isRandom = IsRandomChallengeType(challenge.challengeType);
        bool canPlay = !isDone && challenge.challengeType == ChallengeType.WinCurrentLevel;
        // Who has corrected his year of birth since the morning may be a child.
        bool canHelp = !isDone && challenge.challengeType == ChallengeType.HelpAFriend && ZibRevSDKManager.Instance.IsAgeCompliant();

        surface.Sprite = isDone ? "well" : "card";
        icon.Sprite = ChallengeLooks.GetSpriteNameForChallenge(challenge);
        checkmark.SetActive(isDone);
        actionButton.Node.SetActive(canPlay);
        facebookButton.Node.SetActive(canHelp);

        title.Text = ChallengeLooks.GetTitleForChallenge(challenge);
        title.Color = isDone ? doneTitleColor : openTitleColor;
        title.OutlineWidth = isDone ? doneTitleRim : 0f;
        description.Node.SetActive(!isRandom);
        description.Text = ChallengeLooks.GetDescriptionForChallenge(challenge);
        description.Color = isDone ? doneTextColor : openTextColor;
        title.MaxWidth = description.MaxWidth = canPlay || canHelp ? titleWidthBesideButton : titleWidth;

        progressBar.Node.SetActive(isRandom);
        progressBar.Steps = challenge.amount;
        progressBar.Value = (float)progress / challenge.amount;
        progressBar.Bar!.Sprite = isDone ? "daily-bar-done" : "progress-fill";
        progressText.Text = $"{Math.Min(progress, challenge.amount)}/{challenge.amount}";
    }

    /// <summary>Called by its button.</summary>
    public void OnFacebookButtonClicked() => OnHelpWanted.Raise();
}
