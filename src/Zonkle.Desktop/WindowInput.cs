using System.Numerics;
using SDL;
using Zonkle.Engine;
using Zonkle.Engine.Input;
using static SDL.SDL3;

namespace Zonkle.Desktop;

/// <summary>
/// Hands all that happened in the window to the engine, in order. The mouse counts as finger 0, fingers on a touch
/// screen from 1 on, and Escape is the back key.
/// </summary>
internal sealed unsafe class WindowInput(EngineHost host, SDL_Window* window)
{
    /// <summary>A click that brings the window back arrives within this time after the news that the window is in use again.</summary>
    private const ulong NanosecondsToReturn = 200_000_000;

    private readonly InputState _state = host.Service<InputState>();

    /// <summary>The fingers on the screen, each at a place of its own as long as it touches; 0 marks a free one.</summary>
    private readonly SDL_FingerID[] _fingers = new SDL_FingerID[10];

    private Vector2 _mouse;
    private bool _isPressed;

    /// <summary>The next press brings the window back if it comes before this time; 0 while the window is in use.</summary>
    private ulong _returningUntil;

    /// <summary>A press in the window counts as use, even if no window manager gives the window the keyboard with it.</summary>
    public bool IsInUse => _returningUntil == 0;

    public void Read()
    {
        SDL_Event happened;
        while (SDL_PollEvent(&happened)) Take(happened);
    }

    internal void Take(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                host.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                _returningUntil = ulong.MaxValue;
                // The mouse button will be let go elsewhere.
                ReportMouse(_mouse, false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED when _returningUntil > 0:
                _returningUntil = happened.window.timestamp + NanosecondsToReturn;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                ReportMouse(new Vector2(happened.motion.x, happened.motion.y), _isPressed);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when happened.button.Button == SDLButton.SDL_BUTTON_LEFT:
                ReportMouse(new Vector2(happened.button.x, happened.button.y), happened.button.down && !BringsWindowBack(happened.button.timestamp));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                _state.Scroll(happened.wheel.y);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                ReportFinger(happened.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP when happened.key.key == SDL_Keycode.SDLK_ESCAPE:
                _state.PressBack();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when happened.key.key == SDL_Keycode.SDLK_BACKSPACE:
                _state.Type(InputState.Backspace);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                // Letters that take two chars, such as emoji, aren't in the game's typefaces.
                foreach (char letter in happened.text.GetText() ?? "")
                    if (!char.IsSurrogate(letter)) _state.Type(letter);
                break;
        }
    }

    /// <summary>Whether a press only brings the window back: the player means the window, not the button that happens to lie there.</summary>
    private bool BringsWindowBack(ulong time)
    {
        bool result = time < _returningUntil;
        _returningUntil = 0;
        return result;
    }

    /// <summary>The mouse counts in the system's units, the engine in pixels with y up.</summary>
    private void ReportMouse(Vector2 place, bool pressed)
    {
        (_mouse, _isPressed) = (place, pressed);
        Vector2 pixels = place * SDL_GetWindowPixelDensity(window);
        _state.SetPointer(0, pixels with { Y = host.Display.Height - pixels.Y }, pressed);
    }

    private void ReportFinger(in SDL_TouchFingerEvent finger)
    {
        // Some touchpads tell of their fingers too, which move the mouse already.
        if (SDL_GetTouchDeviceType(finger.touchID) is SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE) return;
        bool isNew = finger.type == SDL_EventType.SDL_EVENT_FINGER_DOWN && !BringsWindowBack(finger.timestamp);
        int place = Array.IndexOf(_fingers, isNew ? 0 : finger.fingerID);
        if (place < 0) return;
        bool touches = finger.type is SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION;
        _fingers[place] = touches ? finger.fingerID : 0;
        _state.SetPointer(place + 1, new Vector2(finger.x * host.Display.Width, (1f - finger.y) * host.Display.Height), touches);
    }
}
