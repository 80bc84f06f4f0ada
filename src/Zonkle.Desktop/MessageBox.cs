using SDL;
using Zonkle.Engine;
using static SDL.SDL3;

namespace Zonkle.Desktop;

/// <summary>Tells the player what the game itself can't show, in a window of the system's own, and waits until it is read.</summary>
internal static unsafe class MessageBox
{
    /// <summary>Shows nothing in a run with --quit-after: perhaps nobody is there to close the box.</summary>
    public static void Show(Options options, string text, string title = Product.Name)
    {
        if (options.QuitAfter is not null) return;
        try
        {
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);
        }
        catch (DllNotFoundException)
        {
            // Without SDL only Windows can show a box; elsewhere the message on the terminal has to do.
            if (OperatingSystem.IsWindows()) WindowsCalls.ShowMessage(text, title);
        }
    }
}
