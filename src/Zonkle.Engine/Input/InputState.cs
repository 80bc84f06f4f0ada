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

    private readonly List<Pointer> pointers = [];
    private readonly List<Pointer> active = [];
    private readonly List<char> reportedLetters = [];
    private readonly List<char> typed = [];
    private float reportedScroll;
    private bool reportedBack;

    /// <summary>Raised once in the frame in which the back key (Escape) was let go, before any component's update.</summary>
    public event Action? BackPressed;

    public FrameStage Stage => FrameStage.Input;

    /// <summary>Every pointer that was ever reported, lifted ones too: a mouse hovers.</summary>
    public IReadOnlyList<Pointer> Pointers => pointers;

    /// <summary>The pointers on the screen, first finger first; one that lifts is still there in that frame.</summary>
    public IReadOnlyList<Pointer> ActivePointers => active;

    public int TouchCount => active.Count;

    /// <summary>Notches of the mouse wheel in this frame, positive away from the player.</summary>
    public float ScrollDelta { get; private set; }

    /// <summary>The letters typed since the last frame, <see cref="Backspace"/> among them.</summary>
    public IReadOnlyList<char> Typed => typed;

    /// <summary>Reports where a pointer is, in pixels of the frame buffer with y up, and whether it touches.</summary>
    public void SetPointer(int id, Vector2 pixels, bool down)
    {
        foreach (Pointer known in pointers)
        {
            if (known.Id != id) continue;
            known.Report(pixels, down);
            return;
        }
        var pointer = new Pointer(id);
        pointers.Add(pointer);
        pointer.Report(pixels, down);
    }

    public void Scroll(float notches) => reportedScroll += notches;

    public void Type(char letter) => reportedLetters.Add(letter);

    public void PressBack() => reportedBack = true;

    public void Attach(EngineHost host) { }

    public void RunFrame()
    {
        foreach (Pointer pointer in pointers)
        {
            pointer.Advance();
            if (!pointer.IsActive) active.Remove(pointer);
            else if (!active.Contains(pointer)) active.Add(pointer);
        }
        ScrollDelta = reportedScroll;
        reportedScroll = 0f;
        typed.Clear();
        typed.AddRange(reportedLetters);
        reportedLetters.Clear();

        if (!reportedBack) return;
        reportedBack = false;
        BackPressed.Raise();
    }
}
