using System.Runtime.InteropServices;
using Zonkle.Desktop;
using Zonkle.Engine;
using Zonkle.Engine.Content;
using Zonkle.Engine.Logging;
using Zonkle.Progress.Texts;
using Zonkle.Screens;
using Zonkle.Services.Local;

Options options;
try
{
    options = Options.Parse(args);
}
catch (FormatException mistake)
{
    Console.Error.WriteLine(mistake.Message);
    Console.Error.WriteLine(Options.Help);
    return 2;
}
if (options.WantsHelp)
{
    Console.WriteLine(Options.Help);
    return 0;
}

bool isFree = FolderClaim.Take(options.DataFolder);
// The player has started the game a second time: the one that runs comes forward. If it is closing, this one waits for
// its end and takes its place.
if (!isFree && LocalDeepLinks.Call(options.DataFolder, options.Link ?? "", () => isFree = FolderClaim.Take(options.DataFolder))) return 0;
if (!isFree)
{
    string reason = $"{Product.Name} is already running with the saves in {options.DataFolder}.";
    Console.Error.WriteLine(reason);
    MessageBox.Show(options, reason);
    return 1;
}
if (options.Link is { } link) LocalDeepLinks.Leave(options.DataFolder, link);

// The game goes on when the terminal is closed that it was started from.
using PosixSignalRegistration terminal = PosixSignalRegistration.Create(PosixSignal.SIGHUP, static closing => closing.Cancel = true);
using GameWindow? window = Open();
if (window is null) return 1;
LocalCrashReporter crashReporter = LocalCrashReporter.Instance;
AppDomain.CurrentDomain.UnhandledException += (_, crash) =>
{
    var reason = (Exception)crash.ExceptionObject;
    crashReporter.ReportEnd(reason);
    MessageBox.Show(options, $"{Product.Name} had to end: {reason.Message}");
};
string? damage = null;
Log.Written += NoteDamage;
try
{
    GameProgram.Configure(window.Host, options.Scene, window.Draw);
    // The first frame of the first scene shows whether anything is missing.
    window.Frame();
}
catch (Exception mistake) when (mistake is ContentException or FileNotFoundException)
{
    damage ??= mistake.Message;
}
Log.Written -= NoteDamage;
if (damage is not null)
{
    MessageBox.Show(options, $"Something of the game is damaged or missing. Please install it again.\n\n{damage}");
    return 1;
}
// The engine goes on without a folder that it can't make; the player should know.
if (!Directory.Exists(options.DataFolder)) MessageBox.Show(options, $"{LocalizationManager.GetInstance().GetLocalizedString("SaveNoFolderText")}\n\n{options.DataFolder}");
window.Run();
return 0;

GameWindow? Open()
{
    try
    {
        return new GameWindow(options);
    }
    catch (Exception absence) when (absence is DllNotFoundException or DirectoryNotFoundException)
    {
        // Windows starts a program out of a packed folder without the rest of it, and players move it to their desktop.
        string reason = $"{Product.Name}'s other files aren't here. Please unpack the whole folder and start the game in it.";
        Console.Error.WriteLine(reason);
        MessageBox.Show(options, reason);
        return null;
    }
}

// Notes a damaged file: play would go on without what it holds, and wait for it for ever.
void NoteDamage(LogEntry entry)
{
    if (entry.Kind == LogKind.Exception && entry.Text.StartsWith(nameof(ContentException), StringComparison.Ordinal)) damage ??= entry.Text;
}
