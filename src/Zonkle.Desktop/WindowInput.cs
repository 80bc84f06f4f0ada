using System.Numerics;
using Raylib_cs;
using Zonkle.Engine;
using Zonkle.Engine.Input;

namespace Zonkle.Desktop;

/// <summary>Hands the window's mouse, wheel and keys to the engine: the mouse is finger 0, Escape the back key.</summary>
internal sealed class WindowInput(EngineHost host)
{
    private readonly InputState state = host.Service<InputState>();

    public void Read()
    {
        Raylib.PollInputEvents();
        // The mouse counts in the system's units, the engine in pixels with y up.
        Vector2 mouse = Raylib.GetMousePosition();
        float scale = (float)host.Display.Width / Math.Max(Raylib.GetScreenWidth(), 1);
        state.SetPointer(0, new Vector2(mouse.X * scale, host.Display.Height - mouse.Y * scale), Raylib.IsMouseButtonDown(MouseButton.Left));

        float wheel = Raylib.GetMouseWheelMove();
        if (wheel != 0f) state.Scroll(wheel);
        if (Raylib.IsKeyReleased(KeyboardKey.Escape)) state.PressBack();

        // Letters come as code points; those beyond the first plane have no place in our typefaces.
        for (int letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            if (letter <= char.MaxValue) state.Type((char)letter);
        if (Raylib.IsKeyPressed(KeyboardKey.Backspace) || Raylib.IsKeyPressedRepeat(KeyboardKey.Backspace)) state.Type(InputState.Backspace);
    }
}
