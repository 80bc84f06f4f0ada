using System.Runtime.InteropServices;

namespace Zonkle.Desktop;

/// <summary>What the program asks of Windows itself.</summary>
internal static partial class WindowsCalls
{
    private const uint ErrorIcon = 0x10;

    public static void ShowMessage(string text, string title) => _ = MessageBox(0, text, title, ErrorIcon);

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);
}
