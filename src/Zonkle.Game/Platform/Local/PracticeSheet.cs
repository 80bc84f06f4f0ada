using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Platform.Local;

/// <summary>
/// The sheet of squared paper on which every stand-in asks: it says first that all is practice. It belongs to no scene
/// and runs on real time, so that neither a pause nor a journey loses a question.
/// </summary>
public sealed class PracticeSheet : Component
{
    private const string TemplateName = "global/practice-sheet";

    public Label title = null!;
    public Label text = null!;

    /// <summary>One for each possible choice, the main one first.</summary>
    public Button[] buttons = [];

    private PracticeQuestion question = null!;
    private Action<string> answered = null!;

    public static void Show(PracticeQuestion question, Action<string> answered)
    {
        EngineHost host = EngineHost.Current;
        var sheet = host.Content.GetTemplate(TemplateName).Instantiate<PracticeSheet>(host.Scenes.Survivors);
        sheet.SetUp(question, answered);
    }

    private void SetUp(PracticeQuestion question, Action<string> answered)
    {
        (this.question, this.answered) = (question, answered);
        title.Text = question.Title;
        text.Text = question.Text;
        for (int i = 0; i < buttons.Length; i++)
        {
            buttons[i].Node.SetActive(i < question.Choices.Length);
            if (i >= question.Choices.Length) continue;
            PracticeChoice choice = question.Choices[i];
            buttons[i].Caption!.Text = choice.Text;
            buttons[i].Clicked += () => Answer(choice.Id);
        }
    }

    private void Answer(string id) => DialogManager.Answer(this, () => answered(id));
}
