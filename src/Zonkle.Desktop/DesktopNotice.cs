using System.ComponentModel;
using System.Diagnostics;
using Zonkle.Engine;
using Zonkle.Engine.Logging;

namespace Zonkle.Desktop;

/// <summary>
/// Tells the player something through the system's own notices. The text is handed over as data, never as a command.
/// Programs are called by their full paths: bare names are looked for in the current folder, too.
/// </summary>
internal static class DesktopNotice
{
    private const string WindowsScript = $"""
        Add-Type -AssemblyName System.Windows.Forms
        $notice = New-Object System.Windows.Forms.NotifyIcon
        $notice.Icon = [System.Drawing.SystemIcons]::Information
        $notice.Visible = $true
        $notice.ShowBalloonTip(10000, '{Product.Name}', $env:ZONKLE_NOTICE, 'None')
        Start-Sleep 10
        $notice.Dispose()
        """;

    private const string MacScript = $"on run argv\ndisplay notification (item 1 of argv) with title \"{Product.Name}\"\nend run";

    public static void Show(string text)
    {
        ProcessStartInfo command = OperatingSystem.IsWindows() ? new(Path.Combine(Environment.SystemDirectory, "WindowsPowerShell", "v1.0", "powershell.exe"), ["-NoProfile", "-WindowStyle", "Hidden", "-Command", WindowsScript])
            : OperatingSystem.IsMacOS() ? new("/usr/bin/osascript", ["-e", MacScript, text])
            : new("/usr/bin/notify-send", ["--app-name=" + Product.Name, "--", Product.Name, text]);
        command.Environment["ZONKLE_NOTICE"] = text;
        command.CreateNoWindow = true;
        try
        {
            Process.Start(command)?.Dispose();
        }
        catch (Win32Exception exception)
        {
            Log.Warning($"The system shows no notices: {exception.Message}");
        }
    }
}
