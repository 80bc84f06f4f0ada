/*
 * Feeds made-up SDL events straight into WindowInput.Take and looks at the pointers that
 * InputState holds after the next engine frame. Touch, Focus and Click build the events, and Frame
 * runs the host once and lists the active pointers. Events have no effect on a check until Frame
 * is called, and each call of Frame moves the phases on, so the order of the calls is part of
 * every test.
 */
using System.Numerics;
using SDL;
using Zonkle.Engine;
using Zonkle.Engine.Input;
using static SDL.SDL3;

namespace Zonkle.Desktop.Tests;

/// <summary>What no virtual screen can do: fingers on it, and a system that tells of the focus late.</summary>
public sealed unsafe class WindowInputTests
{
    /// <summary>
    /// SDL stamps its events in nanoseconds, so 1.1 s becomes 1,100,000,000.
    /// </summary>
    private const ulong Second = 1_000_000_000;

    private readonly EngineHost _host = new(new HostSettings());
    private readonly WindowInput _input;

    /// <summary>
    /// The dummy driver lets SDL start without a screen. The hint only counts if it is set before
    /// SDL_Init.
    /// </summary>
    static WindowInputTests()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    public WindowInputTests() => _input = new WindowInput(_host, null);

    [Fact]
    public void Every_finger_is_a_pointer_of_its_own_and_makes_room_when_it_lifts()
    {
        // SDL gives places from 0 to 1 with y downwards; the game has 1080 by 1920 units with y
        // upwards. So (0.5, 0.25) becomes (540, 0.75 * 1920 = 1440).
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 71, 0.5f, 0.25f);
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 72, 0f, 1f);
        Assert.Equal([(1, new Vector2(540f, 1440f), PointerPhase.Began), (2, Vector2.Zero, PointerPhase.Began)], Frame());

        Touch(SDL_EventType.SDL_EVENT_FINGER_UP, 71, 0.5f, 0.5f);
        Touch(SDL_EventType.SDL_EVENT_FINGER_MOTION, 72, 1f, 1f);
        // A finger that was never seen to touch.
        Touch(SDL_EventType.SDL_EVENT_FINGER_MOTION, 70, 1f, 1f);
        Assert.Equal([(1, new Vector2(540f, 960f), PointerPhase.Ended), (2, new Vector2(1080f, 0f), PointerPhase.Moved)], Frame());

        // Finger 71 has lifted, so the new finger gets its number 1 again and not 3.
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 73, 1f, 0f);
        Assert.Contains((1, new Vector2(1080f, 1920f), PointerPhase.Began), Frame());
    }

    [Theory]
    [InlineData(1.0, 1.1, false)]
    [InlineData(1.0, 1.3, true)]
    // The window may hear of its focus after the click that gave it.
    [InlineData(1.2, 1.1, false)]
    public void The_press_that_brings_the_window_back_is_not_for_the_game(double focused, double pressed, bool counts)
    {
        (double Time, Action Step)[] steps = [(focused, () => Focus(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED, focused)), (pressed, () => Click(pressed))];
        Focus(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST, 0.5);
        Assert.False(_input.IsInUse);
        // Steps are sent by their time: with focus at 1.2 and press at 1.1 the click arrives
        // first, and must still be dropped.
        foreach ((double _, Action step) in steps.OrderBy(static step => step.Time)) step();
        Assert.Equal(counts, Frame().Count > 0);
        // The window is in use even if no window manager gave it the keyboard.
        Assert.True(_input.IsInUse);

        // Lets a click that counted run out, or Assert.Single below would find its pointer as
        // well.
        Frame();
        Click(1.35);
        Assert.Single(Frame());
    }

    /// <summary>
    /// SDL_Event is a union whose members all begin with the type, so filling one member also tells
    /// Take which kind it is.
    /// </summary>
    private void Touch(SDL_EventType type, ulong finger, float x, float y) =>
        _input.Take(new SDL_Event { tfinger = new SDL_TouchFingerEvent { type = type, fingerID = (SDL_FingerID)finger, x = x, y = y } });

    private void Focus(SDL_EventType type, double time) => _input.Take(new SDL_Event { window = new SDL_WindowEvent { type = type, timestamp = (ulong)(time * Second) } });

    /// <summary>
    /// Press and release come without a frame between them, yet the theory expects such a short
    /// click to show up in the next frame.
    /// </summary>
    private void Click(double time)
    {
        foreach (bool down in (ReadOnlySpan<bool>)[true, false])
        {
            SDL_EventType type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP;
            _input.Take(new SDL_Event { button = new SDL_MouseButtonEvent { type = type, button = 1, down = down, timestamp = (ulong)(time * Second) } });
        }
    }

    /// <summary>The pointers that touch in the next frame.</summary>
    private List<(int Id, Vector2 Place, PointerPhase Phase)> Frame()
    {
        _host.RunFrame(1f / 60f);
        return [.. _host.Service<InputState>().ActivePointers.Select(static pointer => (pointer.Id, pointer.Position, pointer.Phase))];
    }
}
