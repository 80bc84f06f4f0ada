using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Friends;

/// <summary>
/// A dialog in which the player ticks friends or their messages, and sends them off together. While that is under way,
/// and when it has ended, a line of text takes the place of the list.
/// </summary>
public abstract class TickListDialog<TRow> : Component where TRow : TickRow
{
    // What the template holds

    public ScrollView list = null!;
    public Grid grid = null!;
    public Template rowTemplate = null!;
    public Label statusText = null!;
    public Button sendButton = null!;
    public Button selectAllButton = null!;
    public Label selectAllButtonText = null!;
    public Button confirmButton = null!;
    public Button closeButton = null!;

    /// <summary>The sheet, what the list lies on, and the sheet's height while it holds no more than a line of text.</summary>
    public SpriteWidget panel = null!;
    public SpriteWidget? ground;

    [Within(0, 1920)]
    public float statusHeight = 900f;

    /// <summary>Shown with the list only.</summary>
    public Node[] listParts = [];

    protected readonly List<TRow> _rows = [];
    private float _folded;

    /// <summary>Where the dialog was opened, for reports.</summary>
    public string telemetryLocation { get; set; } = "";

    /// <summary>In the order of the list.</summary>
    protected IEnumerable<TRow> SelectedRows => _rows.Where(static row => row.checkbox.IsOn);

    /// <summary>The answer is on its way.</summary>
    public void ShowSendingState()
    {
        ShowStatus("HelpAFriendSending");
        confirmButton.Node.SetActive(false);
        closeButton.Node.SetActive(false);
    }

    public virtual void ShowResultState(string resultText)
    {
        ShowStatus(resultText);
        confirmButton.Node.SetActive(true);
    }

    /// <summary>Called by its button.</summary>
    public virtual void OnSelectAllButtonRelease()
    {
        bool selects = SelectedRows.Count() < _rows.Count;
        foreach (TRow row in _rows) row.checkbox.SetSilently(selects);
        UpdateButtons();
    }

    protected void ShowList()
    {
        ShowParts(isListShown: true);
        confirmButton.Node.SetActive(false);
        closeButton.Node.SetActive(true);
        UpdateButtons();
        ResetGrid();
    }

    protected TRow AddRow(bool isSelected)
    {
        TRow row = rowTemplate.Instantiate<TRow>(grid.Node);
        row.checkbox.SetSilently(isSelected);
        row.checkbox.Changed += OnRowSelectChange;
        _rows.Add(row);
        return row;
    }

    protected void ResetGrid()
    {
        grid.Arrange();
        list.ScrollTo(0f);
    }

    private void OnRowSelectChange(bool selected) => UpdateButtons();

    private void UpdateButtons()
    {
        int selected = SelectedRows.Count();
        sendButton.Interactable = selected > 0;
        selectAllButtonText.Text = DialogManager.Localized(selected < _rows.Count ? "HelpAFriendButtonSelectAll" : "HelpAFriendButtonDeselectAll");
    }

    private void ShowStatus(string textKey)
    {
        ShowParts(isListShown: false);
        statusText.Text = DialogManager.Localized(textKey);
    }

    private void ShowParts(bool isListShown)
    {
        foreach (Node part in (Node[])[list.Node, sendButton.Node, selectAllButton.Node, .. listParts]) part.SetActive(isListShown);
        statusText.Node.SetActive(!isListShown);
        float emptyRows = MathF.Max(0f, list.Node.Require<Panel>().ClipSize.Y - _rows.Count * grid.Cell.Y);
        Fold(isListShown ? emptyRows : panel.Size.Y + _folded - statusHeight);
    }

    /// <summary>Makes the sheet this much shorter than a full list needs, and keeps it in the middle of the screen.</summary>
    private void Fold(float height)
    {
        Vector3 change = (height - _folded) * Vector3.UnitY;
        _folded = height;
        Node.Require<DialogFrame>().Shorten(panel, change.Y);
        if (ground is not null)
        {
            ground.Size -= change.Y * Vector2.UnitY;
            ground.Node.LocalPosition += change / 2f;
        }
        foreach (Button button in (Button[])[confirmButton, sendButton, selectAllButton]) button.Node.LocalPosition += change;
    }
}
