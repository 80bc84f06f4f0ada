using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Practice;

/// <summary>
/// The sheet of squared paper on which every stand-in asks: it says first that all is practice. It belongs to no scene
/// and runs on real time, so that neither a pause nor a change of scene loses a question.
/// </summary>
public sealed class PracticeSheet : Component
{
    private const string TemplateName = "global/practice-sheet";

    // Settings

    public SpriteWidget page = null!;

    /// <summary>The paper's squares; those beside the folded corner end before it.</summary>
    public SpriteWidget grid = null!;
    public SpriteWidget lowGrid = null!;

    /// <summary>All that stands on every sheet, from the page's upper edge on.</summary>
    public Node head = null!;

    public Node corner = null!;
    public SpriteWidget picture = null!;
    public Node pass = null!;
    public Label passName = null!;
    public SpriteWidget passFace = null!;
    public Node tag = null!;
    public Label price = null!;
    public Label title = null!;
    public Label text = null!;

    /// <summary>The main one, two others for the row below it, and the quiet way out at its end.</summary>
    public Button[] buttons = [];

    // State

    private PracticeQuestion _question = null!;
    private Action<string> _answered = null!;

    public static void Show(PracticeQuestion question, Action<string> answered) => DialogManager.SpawnForm<PracticeSheet>(TemplateName).SetUp(question, answered);

    /// <summary>Called by the back key: the last choice is always the way out.</summary>
    public void OnClose() => Answer(_question.Choices[^1]);

    private void SetUp(PracticeQuestion question, Action<string> answered)
    {
        (_question, _answered) = (question, answered);
        title.Text = question.Title;
        text.Text = question.Text;
        picture.Sprite = question.Picture ?? "";
        price.Text = question.Price ?? "";
        (passName.Text, passFace.Sprite) = question.Pass ?? ("", "");
        pass.SetActive(question.Pass is not null);
        tag.SetActive(question.Price is not null);
        Arrange(SetUpButtons());
    }

    private void Answer(PracticeChoice choice) => DialogManager.Answer(this, () => _answered(choice.Id));

    /// <summary>Gives the buttons of the lower row.</summary>
    private List<Button> SetUpButtons()
    {
        foreach (Button button in buttons) button.Node.SetActive(false);
        var row = new List<Button>();
        for (int i = 0; i < _question.Choices.Length; i++)
        {
            PracticeChoice choice = _question.Choices[i];
            Button button = buttons[i > 0 && i == _question.Choices.Length - 1 ? ^1 : i];
            button.Node.SetActive(true);
            button.Caption!.Text = choice.Text;
            button.Clicked += () => Answer(choice);
            if (i > 0) row.Add(button);
        }
        return row;
    }

    /// <summary>Sets everything below each other and makes the page as high as that.</summary>
    private void Arrange(List<Button> row)
    {
        const float Width = 780f, Gap = 54f;
        float y = -322f;
        if (picture.Sprite != "" || _question.Price is not null)
        {
            picture.Node.LocalPosition = new Vector3(_question.Price is null ? 0f : -150f, y - 136f, 0f);
            tag.LocalPosition = new Vector3(picture.Sprite == "" ? 0f : 180f, y - 156f, 0f);
            y -= 230f;
        }
        if (_question.Pass is not null)
        {
            pass.LocalPosition = new Vector3(0f, y - 186f, 0f);
            y -= 350f;
        }
        title.Node.LocalPosition = new Vector3(0f, y -= 84f, 0f);
        float lines = text.DrawnBounds.Size.Y;
        text.Node.LocalPosition = new Vector3(0f, y -= 70f + lines / 2f, 0f);
        buttons[0].Node.LocalPosition = new Vector3(0f, y -= lines / 2f + 126f, 0f);
        if (row.Count > 0)
        {
            y -= 178f;
            float width = (Width - (row.Count - 1) * Gap) / row.Count;
            for (int i = 0; i < row.Count; i++)
            {
                SpriteWidget face = row[i].Node.Require<SpriteWidget>();
                face.Size = face.Size with { X = width };
                row[i].Node.LocalPosition = new Vector3((width - Width) / 2f + i * (width + Gap), y, 0f);
            }
        }

        // The page grows by whole squares: otherwise a line could run across the rim of its round corner.
        const float Square = 128f / 3f, Sea = 40f, Border = 8f;
        float foot = lowGrid.Size.Y + Border;
        float high = MathF.Round((211f - y - Sea - foot) / Square) * Square;
        float height = Sea + high + foot;
        // The boat sails above it: the page stands a little below the middle.
        var top = new Vector3(0f, height / 2f - 95f, 0f);
        page.Size = page.Size with { Y = height };
        page.Node.LocalPosition = new Vector3(0f, -95f, 0f);
        corner.LocalPosition = new Vector3(page.Size.X / 2f, top.Y - height, 0f);
        grid.Size = grid.Size with { Y = high };
        grid.Node.LocalPosition = top - new Vector3(0f, Sea + high / 2f, 0f);
        lowGrid.Node.LocalPosition = top - new Vector3((grid.Size.X - lowGrid.Size.X) / 2f, Sea + high + lowGrid.Size.Y / 2f, 0f);
        foreach (Node part in (Node[])[head, picture.Node, pass, tag, title.Node, text.Node, .. buttons.Select(button => button.Node)]) part.LocalPosition += top;
    }
}
