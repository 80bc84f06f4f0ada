using SDL;
using static SDL.SDL3;

namespace Zonkle.Desktop;

/// <summary>Tells the player what the game itself can't show, in a window of the system's own, and waits until it is read.</summary>
internal static unsafe class MessageBox
{
    /// <summary>Nobody is there to close it in a run that was ordered on the command line.</summary>
    public static void Show(Options options, string text, string title = "Zonkle")
    {
        if (options.QuitAfter is not null) return;
        try
        {
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);
        }
        catch (DllNotFoundException)
        {
            // Elsewhere the terminal has been told.
            if (OperatingSystem.IsWindows()) WindowsCalls.ShowMessage(text, title);
        }
    }
}
