using System.Numerics;
using Raylib_cs;
using Zonkle.Engine;
using Zonkle.Engine.Input;

namespace Zonkle.Desktop;

/// <summary>Hands the window's mouse, wheel and keys to the engine: the mouse is finger 0, Escape the back key.</summary>
internal sealed class WindowInput
{
    /// <summary>A click that brings the window back comes this close to the window's own notice of it.</summary>
    private const double SecondsToReturn = 0.2;

    private readonly EngineHost host;
    private readonly InputState state;
    private double focusedSince;
    private bool wasLeft;
    private bool isReturning;

    public WindowInput(EngineHost host)
    {
        this.host = host;
        state = host.Service<InputState>();
        LeftButton.Listen();
    }

    public void Read()
    {
        LeftButton.Poll();
        FollowFocus();
        while (LeftButton.TryTake(out (Vector2 Place, bool IsDown) change))
        {
            // The click that brings the window back is meant for the window, not for what it meets there.
            if (change.IsDown) (isReturning, wasLeft) = (wasLeft, false);
            ReportMouse(change.Place, change.IsDown && !isReturning);
        }
        ReportMouse(Raylib.GetMousePosition(), Raylib.IsMouseButtonDown(MouseButton.Left) && !isReturning);

        float wheel = Raylib.GetMouseWheelMove();
        if (wheel != 0f) state.Scroll(wheel);
        if (Raylib.IsKeyReleased(KeyboardKey.Escape)) state.PressBack();

        // Letters come as code points; those beyond the first plane have no place in our typefaces.
        for (int letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            if (letter <= char.MaxValue) state.Type((char)letter);
        if (Raylib.IsKeyPressed(KeyboardKey.Backspace) || Raylib.IsKeyPressedRepeat(KeyboardKey.Backspace)) state.Type(InputState.Backspace);
    }

    private void FollowFocus()
    {
        double now = Raylib.GetTime();
        if (!Raylib.IsWindowFocused())
        {
            wasLeft |= focusedSince > 0;
            focusedSince = 0;
        }
        else if (focusedSince == 0) focusedSince = now;
        else if (now - focusedSince > SecondsToReturn) wasLeft = false;
    }

    /// <summary>The mouse counts in the system's units, the engine in pixels with y up.</summary>
    private void ReportMouse(Vector2 place, bool isDown)
    {
        float scale = (float)host.Display.Width / Math.Max(Raylib.GetScreenWidth(), 1);
        state.SetPointer(0, new Vector2(place.X * scale, host.Display.Height - place.Y * scale), isDown);
    }
}
