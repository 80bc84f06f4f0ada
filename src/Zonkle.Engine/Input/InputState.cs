using System.Numerics;

namespace Zonkle.Engine.Input;

/// <summary>
/// What fingers, mouse wheel and back key do, as of this frame. The desktop program reports the window's input here,
/// tests report their own.
/// </summary>
public sealed class InputState : IFrameService
{
    /// <summary>Typed to take the last letter away.</summary>
    public const char Backspace = '\b';

    private readonly List<Pointer> _pointers = [];
    private readonly List<Pointer> _active = [];
    private readonly List<char> _reportedLetters = [];
    private readonly List<char> _typed = [];
    private float _reportedScroll;
    private bool _reportedBack;

    /// <summary>Raised once in the frame in which the back key (Escape) was let go, before any component's update.</summary>
    public event Action? BackPressed;

    public FrameStage Stage => FrameStage.Input;

    /// <summary>Every pointer that was ever reported, lifted ones too: a mouse hovers.</summary>
    public IReadOnlyList<Pointer> Pointers => _pointers;

    /// <summary>Null until it was first moved. On a touch screen fingers may come before it.</summary>
    public Pointer? Mouse => _pointers.Find(static pointer => pointer.Id == 0);

    /// <summary>The pointers on the screen, first finger first; one that lifts is still there in that frame.</summary>
    public IReadOnlyList<Pointer> ActivePointers => _active;

    public int TouchCount => _active.Count;

    /// <summary>Notches of the mouse wheel in this frame, positive away from the player; from a touchpad, small parts of one.</summary>
    public float ScrollDelta { get; private set; }

    /// <summary>The letters typed since the last frame, <see cref="Backspace"/> among them.</summary>
    public IReadOnlyList<char> Typed => _typed;

    /// <summary>Reports where a pointer is, in pixels of the frame buffer with y up, and whether it touches.</summary>
    public void SetPointer(int id, Vector2 pixels, bool down)
    {
        foreach (Pointer known in _pointers)
        {
            if (known.Id != id) continue;
            known.Report(pixels, down);
            return;
        }
        var pointer = new Pointer(id);
        _pointers.Add(pointer);
        pointer.Report(pixels, down);
    }

    public void Scroll(float notches) => _reportedScroll += notches;

    public void Type(char letter) => _reportedLetters.Add(letter);

    public void PressBack() => _reportedBack = true;

    public void Attach(EngineHost host) { }

    public void RunFrame()
    {
        foreach (Pointer pointer in _pointers)
        {
            pointer.Advance();
            if (!pointer.IsActive) _active.Remove(pointer);
            else if (!_active.Contains(pointer)) _active.Add(pointer);
        }
        ScrollDelta = _reportedScroll;
        _reportedScroll = 0f;
        _typed.Clear();
        _typed.AddRange(_reportedLetters);
        _reportedLetters.Clear();

        if (!_reportedBack) return;
        _reportedBack = false;
        BackPressed.Raise();
    }
}
