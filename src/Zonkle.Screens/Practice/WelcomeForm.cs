using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Practice;

/// <summary>The one question of the first start, and of whoever has grown up since: the year of birth, on a cake, and which ads the player would rather see.</summary>
public sealed class WelcomeForm : Component
{
    private const string TemplateName = "global/welcome";

    // Settings

    public BirthdayCake cake = null!;

    /// <summary>The two answers about ads, and what marks the chosen one.</summary>
    public Button[] answers = [];
    public SpriteWidget[] marks = [];

    // State

    private Action<int, bool> _answered = null!;
    private bool _wantsFittingAds;

    public static void Ask(Action<int, bool> answered)
    {
        var form = DialogManager.SpawnForm<WelcomeForm>(TemplateName);
        (form.cake.ToldYear, form._wantsFittingAds, form._answered) = (PlayerConsent.Current.YearOfBirth, PlayerConsent.Current.WantedFittingAds, answered);
    }

    public override void OnStart() => ShowAnswer();

    public void OnFittingAdsClicked() => Choose(true);

    public void OnAnyAdsClicked() => Choose(false);

    public void OnContinueClicked() => DialogManager.Answer(this, () => _answered(cake.Year, _wantsFittingAds));

    private void Choose(bool fitting)
    {
        _wantsFittingAds = fitting;
        ShowAnswer();
    }

    private void ShowAnswer()
    {
        for (int i = 0; i < answers.Length; i++)
        {
            bool isChosen = i == 0 == _wantsFittingAds;
            string sprite = isChosen ? "welcome-answer-on" : "welcome-answer";
            answers[i].SetSprites(sprite, sprite);
            marks[i].Sprite = isChosen ? "welcome-tick" : "welcome-dot";
        }
    }
}
