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

bool isFirst = FolderClaim.Take(options.DataFolder);
if (options.Link is { } link)
{
    LocalDeepLinks.Leave(options.DataFolder, link);
    if (!isFirst) return 0;
}
if (!isFirst)
{
    Console.Error.WriteLine($"Zonkle is already running with the saves in {options.DataFolder}.");
    return 1;
}

using var window = new GameWindow(options);
LocalCrashReporter crashReporter = LocalCrashReporter.Instance;
AppDomain.CurrentDomain.UnhandledException += (_, crash) => crashReporter.ReportEnd((Exception)crash.ExceptionObject);
try
{
    GameProgram.Configure(window.Host, options.Scene);
}
catch (Exception mistake) when (mistake is ContentException or FileNotFoundException)
{
    // Already logged, with its file and place.
    return 1;
}
window.Run();
return 0;
