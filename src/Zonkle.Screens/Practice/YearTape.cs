using System.Globalization;
using Zonkle.Engine.Input;
using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Practice;

/// <summary>
/// A measuring tape of years below a fixed mark. It is dragged, turned by the mouse wheel, tapped at a year, or told a
/// year by the keyboard, and always comes to rest on a whole one.
/// </summary>
public sealed class YearTape : TouchReceiver
{
    private const float SettlePerSecond = 0.000001f;
    private const double TypingSeconds = 2.0;

    // Settings

    /// <summary>Holds the marks; moves below the tape's window.</summary>
    public Node strip = null!;

    /// <summary>A line of the tape with a label for its year.</summary>
    public Template markTemplate = null!;

    /// <summary>Between two years, in design pixels.</summary>
    [Within(10, 200)] public float step = 64f;

    [Within(1, 40)] public int marksToEachSide = 6;
    [Within(1, 200)] public int oldestAge = 110;

    // State

    private readonly List<Mark> _marks = [];
    private float _position;
    private bool _isDragged;
    private float _notches;
    private string _typed = "";
    private double _typedAt;

    /// <summary>Another year stands below the mark.</summary>
    public event Action<int>? YearChanged;

    public int Year { get; private set; }

    private int LastYear => Clock.LocalNow.Year;

    public override void OnCreate()
    {
        for (int i = -marksToEachSide; i <= marksToEachSide; i++)
        {
            Node mark = markTemplate.Instantiate(strip);
            _marks.Add(new Mark(mark, mark.GetBelow<SpriteWidget>()!, mark.GetBelow<Label>()!));
        }
    }

    public override void OnUpdate()
    {
        TakeKeys();
        TakeWheel();
        if (!_isDragged && _position != Year) Show(MathF.Abs(_position - Year) < 0.01f ? Year : Year + (_position - Year) * MathF.Pow(SettlePerSecond, Clock.RealDelta));
    }

    public void ShowYear(int year)
    {
        Choose(year);
        Show(Year);
    }

    /// <summary>Called by the buttons beside the tape.</summary>
    public void Earlier() => Turn(-1);

    public void Later() => Turn(1);

    protected override void OnTouchBegan(Touch touch) => _isDragged = true;

    protected override void OnTouchHeld(Touch touch)
    {
        float moved = (touch.Pointer.Position.X - touch.Pointer.PreviousPosition.X) / Host.Display.PixelScale;
        if (moved != 0f) Show(_position - moved / step);
        Choose((int)MathF.Round(_position));
    }

    protected override void OnTouchEnded(Touch touch)
    {
        _isDragged = false;
        if (touch.Reach < 10f && Host.Service<Painter>().MainCamera is { } camera)
            Turn((int)MathF.Round(Node.ToLocalPoint(camera.ScreenToWorld(touch.Pointer.Position)).X / step));
    }

    protected override void OnTouchLost(Touch touch) => _isDragged = false;

    private void Turn(int years) => Choose(Year + years);

    private void Choose(int year)
    {
        year = Math.Clamp(year, LastYear - oldestAge, LastYear);
        if (year == Year) return;
        Year = year;
        YearChanged.Raise(year);
    }

    /// <summary>Four digits make a year; a pause begins a new one.</summary>
    private void TakeKeys()
    {
        foreach (char letter in Host.Service<InputState>().Typed)
        {
            if (!char.IsAsciiDigit(letter)) continue;
            if (Clock.RealTime - _typedAt > TypingSeconds || _typed.Length == 4) _typed = "";
            _typed += letter;
            _typedAt = Clock.RealTime;
            if (_typed.Length == 4) Choose(int.Parse(_typed, CultureInfo.InvariantCulture));
        }
    }

    /// <summary>A year for each notch. Touchpads send small parts of a notch, many times a second: they add up.</summary>
    private void TakeWheel()
    {
        _notches += Host.Service<InputState>().ScrollDelta;
        int whole = (int)_notches;
        if (whole == 0) return;
        _notches -= whole;
        Turn(whole);
    }

    private void Show(float year)
    {
        _position = Math.Clamp(year, LastYear - oldestAge, LastYear);
        int middle = (int)MathF.Round(_position);
        for (int i = 0; i < _marks.Count; i++)
        {
            int shown = middle + i - marksToEachSide;
            (Node node, SpriteWidget line, Label label) = _marks[i];
            bool isFifth = shown % 5 == 0;
            node.LocalPosition = node.LocalPosition with { X = (shown - _position) * step };
            line.Size = isFifth ? new Vector2(7f, 28f) : new Vector2(5f, 17f);
            label.Text = isFifth ? $"{shown}" : "";
        }
    }

    private readonly record struct Mark(Node Node, SpriteWidget Line, Label Label);
}
