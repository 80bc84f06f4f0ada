/*
 * Edits a single line of text from the characters typed while the field has focus, and keeps
 * label, hint and caret in line with it. A touch calls Focus; from then on OnUpdate either ends
 * the focus at a new press or passes the typed characters to Write. Write stores the result
 * through Text, whose setter refreshes the display, and then tells the listeners. Text set from
 * code refreshes the display but raises no change.
 */
using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>One line that the player writes. It listens to the keyboard from the click on it to the next click elsewhere.</summary>
public sealed class TextField : TouchReceiver
{
    private const float BlinkSeconds = 1f;
    private const float CaretGap = 6f;

    private InputState _input = null!;
    /// <summary>
    /// Start of the caret's blinking; typing resets it too, so that the caret stays visible while
    /// the player writes.
    /// </summary>
    private double _focusedSince;
    /// <summary>
    /// Keeps the press that gave the focus from ending it in the same frame.
    /// </summary>
    private int _focusFrame;

    /// <summary>Raised after each change that the player makes.</summary>
    public event Action<string>? Changed;

    /// <summary>Methods that a template calls after each change.</summary>
    public List<MethodBinding> OnChange { get; set; } = [];

    /// <summary>Shows what was written.</summary>
    public Label Label { get; set; } = null!;

    /// <summary>Shown at the end of the text while the field listens.</summary>
    public Node? Caret { get; set; }

    /// <summary>Shown while nothing is written.</summary>
    public Node? Hint { get; set; }

    /// <summary>
    /// Limits typing only; a longer Text set from code isn't cut.
    /// </summary>
    [Within(1, 1000)]
    public int LongestText { get; set; } = 40;

    public string Text
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = "";

    public bool IsFocused { get; private set; }

    public override void OnCreate()
    {
        _input = Host.Service<InputState>();
        Show();
    }

    public override void OnDisable() => Leave();

    public override void OnUpdate()
    {
        if (!IsFocused) return;
        // A press on the field itself counts as well, but OnTouchBegan gives the focus back.
        // Characters typed in the frame of such a press are dropped.
        if (_focusFrame != Clock.Frame && IsTouchedAnew()) Leave();
        else if (_input.Typed.Count > 0) Write(_input.Typed);
        // Visible for the first 0.6 s of each second.
        Caret?.SetActive(IsFocused && (Clock.RealTime - _focusedSince) % BlinkSeconds < BlinkSeconds * 0.6f);
    }

    public void Focus()
    {
        IsFocused = true;
        _focusedSince = Clock.RealTime;
        _focusFrame = Clock.Frame;
    }

    public void Leave()
    {
        IsFocused = false;
        Caret?.SetActive(false);
    }

    protected internal override void OnTouchBegan(Touch touch) => Focus();

    private bool IsTouchedAnew()
    {
        foreach (Pointer pointer in _input.Pointers)
            if (pointer.Phase == PointerPhase.Began) return true;
        return false;
    }

    private void Write(IReadOnlyList<char> typed)
    {
        string text = Text;
        foreach (char letter in typed)
        {
            // Backspace on an empty text leaves it empty.
            if (letter == InputState.Backspace) text = text[..Math.Max(text.Length - 1, 0)];
            else if (!char.IsControl(letter) && text.Length < LongestText) text += letter;
        }
        // A letter and a backspace in one frame cancel out and raise nothing.
        if (text == Text) return;
        Text = text;
        _focusedSince = Clock.RealTime;
        for (int i = 0; i < OnChange.Count; i++) OnChange[i].Invoke();
        Changed.Raise(text);
    }

    private void Show()
    {
        // Text can be set before the label is; OnCreate shows it again.
        if (Label is null) return;
        Label.Text = Text;
        Hint?.SetActive(Text == "");
        if (!Created || Caret is null) return;
        Bounds written = Label.DrawnBounds;
        Vector3 end = Label.Node.ToWorldPoint(new Vector3(written.Max.X + CaretGap, written.Center.Y, 0f));
        Caret.Position = end with { Z = Caret.Position.Z };
    }
}
