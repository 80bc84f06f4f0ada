using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Practice;

/// <summary>
/// A short film of our own in place of an advertisement, and the prize at its end, if there is one. Leaving early is
/// possible at any time. It belongs to no scene and runs on real time: the game below it may stand still.
/// </summary>
public sealed class PracticeVideo : Component
{
    private const string TemplateName = "global/video";

    // Settings

    /// <summary>Where the story plays.</summary>
    public Node stage = null!;

    /// <summary>The way out, and how long it still takes.</summary>
    public Node controls = null!;
    public ProgressBar bar = null!;
    public Label seconds = null!;

    /// <summary>What tells of the prize.</summary>
    public List<Node> promises = [];

    /// <summary>Shown when it is over.</summary>
    public Node ending = null!;

    // State

    private VideoStory _story = null!;
    private Action<bool> _closed = null!;
    private bool _hasPrize;

    /// <summary>Plays a story, and tells whether it was watched to the end.</summary>
    public static void Show(string storyTemplate, bool hasPrize, Action<bool> closed)
    {
        var video = DialogManager.SpawnForm<PracticeVideo>(TemplateName);
        video._story = video.Host.Content.GetTemplate(storyTemplate).Instantiate<VideoStory>(video.stage);
        (video._hasPrize, video._closed) = (hasPrize, closed);
        foreach (Node promise in video.promises) promise.SetActive(hasPrize);
        video.Host.Sound.Post("Play_Video_Loop", video.Node);
    }

    public override void OnUpdate()
    {
        if (_story.Alive() is null) return;
        bar.Value = _story.Watched / _story.Length;
        seconds.Text = $"{MathF.Ceiling(_story.Length - _story.Watched)}";
        if (_story.Watched < _story.Length) return;
        if (_hasPrize) End();
        else Close(true);
    }

    public override void OnDestroy() => Host.Sound.Post("Stop_Video_Loop", Node);

    // Called by the buttons and the back key

    /// <summary>Stops the film and asks first if a prize is at stake.</summary>
    public void OnCloseClicked()
    {
        if (!_hasPrize)
        {
            Close(false);
            return;
        }
        if (_story.Alive() is not { IsHeld: false }) return;
        _story.IsHeld = true;
        var question = new PracticeQuestion(
            DialogManager.Localized("VideoLeaveTitleID"), DialogManager.Localized("VideoLeaveTextID"),
            new PracticeChoice("stay", DialogManager.Localized("VideoStayID")), new PracticeChoice("leave", DialogManager.Localized("EndGameBtnID")));
        PracticeSheet.Show(question, choice =>
        {
            _story.IsHeld = false;
            if (choice == "leave") Close(false);
        });
    }

    public void OnContinueClicked() => Close(true);

    public void OnBackPressed()
    {
        if (ending.ActiveSelf) OnContinueClicked();
        else OnCloseClicked();
    }

    private void End()
    {
        Host.Destroy(_story.Node);
        controls.SetActive(false);
        ending.SetActive(true);
        Host.Sound.Post("Play_Video_End", Node);
    }

    private void Close(bool isWatched) => DialogManager.Answer(this, () => _closed(isWatched));
}
