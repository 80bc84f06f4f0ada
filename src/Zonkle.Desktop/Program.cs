using Zonkle.Desktop;
using Zonkle.Engine.Content;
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

if (!FolderClaim.Take(options.DataFolder))
{
    // The player wanted to see the game: the one that runs comes forward.
    if (LocalDeepLinks.Call(options.DataFolder, options.Link ?? "")) return 0;
    string reason = $"Zonkle is already running with the saves in {options.DataFolder}.";
    Console.Error.WriteLine(reason);
    MessageBox.Show(options, reason);
    return 1;
}
if (options.Link is { } link) LocalDeepLinks.Leave(options.DataFolder, link);

using var window = new GameWindow(options);
LocalCrashReporter crashReporter = LocalCrashReporter.Instance;
AppDomain.CurrentDomain.UnhandledException += (_, crash) =>
{
    var reason = (Exception)crash.ExceptionObject;
    crashReporter.ReportEnd(reason);
    MessageBox.Show(options, $"Zonkle had to end: {reason.Message}");
};
try
{
    GameProgram.Configure(window.Host, options.Scene, window.Draw);
}
catch (Exception mistake) when (mistake is ContentException or FileNotFoundException)
{
    // Already logged, with its file and place.
    MessageBox.Show(options, mistake.Message);
    return 1;
}
// The engine put up with a folder that it couldn't make.
if (!Directory.Exists(options.DataFolder)) MessageBox.Show(options, $"{options.DataFolder} can't be made: what you play now isn't kept.");
window.Run();
return 0;
