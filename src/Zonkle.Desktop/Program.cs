using Zonkle.Desktop;
using Zonkle.Game;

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

using var window = new GameWindow(options);
GameProgram.Configure(window.Host, options.Scene);
window.Run();
return 0;
