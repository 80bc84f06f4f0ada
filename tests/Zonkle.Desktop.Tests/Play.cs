using System.Diagnostics;
using System.Globalization;

namespace Zonkle.Desktop.Tests;

/// <summary>
/// One run of the real program in a window, of which pictures are taken. Points are in pixels of the 1080 x 1920
/// screen, y down, as the program's own options have them.
/// </summary>
public sealed class Play : IDisposable
{
    private readonly List<string> _arguments = ["--seed", "1"];
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("zonkle-play-");
    private TestScreen? _screen;
    private TestSoundServer? _soundServer;
    private float _seconds;
    private int _pictures;
    private Process? _program;

    /// <summary>Begins where every player does, or with a scene.</summary>
    public Play(string? scene = null)
    {
        if (scene is not null) _arguments.AddRange("--scene", scene);
    }

    /// <summary>The current folder of the program.</summary>
    public string Folder => _folder.FullName;

    public string DataFolder => Path.Combine(_folder.FullName, "data");

    /// <summary>What was heard: a line for each sound, and the bytes of the recording.</summary>
    public string[] Sounds => System.IO.File.ReadAllLines(Path.ChangeExtension(SoundFile, ".txt"));

    public byte[] Recording => System.IO.File.ReadAllBytes(SoundFile);

    private string SoundFile => Path.Combine(_folder.FullName, "sound.wav");

    /// <summary>Everything that the program wrote.</summary>
    public string Output { get; private set; } = "";

    public Play Window(int width, int height)
    {
        _arguments.AddRange("--size", $"{width}x{height}");
        return this;
    }

    /// <summary>Runs on a screen that the test watches and clicks itself.</summary>
    public Play On(TestScreen testScreen)
    {
        _screen = testScreen;
        return this;
    }

    /// <summary>Plays its sound on a server of the test instead of the machine's own.</summary>
    public Play SoundServer(TestSoundServer server)
    {
        _soundServer = server;
        return this;
    }

    /// <summary>Puts a file into the data folder, such as the save of an earlier run.</summary>
    public Play File(string name, string text)
    {
        string path = Path.Combine(DataFolder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        System.IO.File.WriteAllText(path, text);
        return this;
    }

    public Play Wait(float length)
    {
        _seconds += length;
        return this;
    }

    /// <summary>Presses a point now and waits until the finger is up again.</summary>
    public Play Click(float x, float y)
    {
        _arguments.AddRange("--click", FormattableString.Invariant($"{x},{y}@{_seconds}"));
        return Wait(0.3f);
    }

    /// <summary>Presses Escape.</summary>
    public Play Back()
    {
        _arguments.AddRange("--back", _seconds.ToString(CultureInfo.InvariantCulture));
        return Wait(0.3f);
    }

    public Play TakePicture()
    {
        _arguments.AddRange("--screenshot", PictureFile(_pictures++), "--at", _seconds.ToString(CultureInfo.InvariantCulture));
        return this;
    }

    public Play RecordSound()
    {
        _arguments.AddRange("--record-sound", SoundFile);
        return this;
    }

    /// <summary>Runs the program to its end and gives the pictures.</summary>
    public List<Picture> Run()
    {
        _arguments.AddRange("--quit-after", _seconds.ToString(CultureInfo.InvariantCulture), "--data", DataFolder);
        List<string> command = ["dotnet", Path.Combine(AppContext.BaseDirectory, "zonkle.dll"), .. _arguments];
        // Without a screen the window goes to a virtual one.
        if (OperatingSystem.IsLinux() && _screen is null) command.InsertRange(0, ["xvfb-run", "-a", "-s", "-screen 0 1440x2560x24"]);

        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardError = true, RedirectStandardOutput = true, WorkingDirectory = Folder };
        // In English, whatever the system speaks: a language without texts of its own is reported as an error.
        start.Environment["LC_ALL"] = "en_US.UTF-8";
        if (_screen is not null) start.Environment["DISPLAY"] = _screen.Name;
        if (_soundServer is not null) start.Environment["PULSE_SERVER"] = _soundServer.Address;
        _program = Process.Start(start)!;
        Task<string> errors = _program.StandardError.ReadToEndAsync();
        Output = _program.StandardOutput.ReadToEnd() + errors.Result;
        _program.WaitForExit();
        Assert.True(_program.ExitCode == 0, $"The program ended with {_program.ExitCode}: {Output}");
        return [.. Enumerable.Range(0, _pictures).Select(number => new Picture(PictureFile(number)))];
    }

    /// <summary>Asks the running program to end, as the system does when the player logs out.</summary>
    public void End() => Process.Start("kill", $"{_program!.Id}").WaitForExit();

    /// <summary>Tells the running program that the terminal is closed from which it was started.</summary>
    public void CloseTerminal() => Process.Start("kill", $"-HUP {_program!.Id}").WaitForExit();

    public void Dispose()
    {
        // A test that fails doesn't wait for the program's end.
        _program?.Kill(entireProcessTree: true);
        _program?.WaitForExit();
        _program?.Dispose();
        _folder.Delete(true);
    }

    private string PictureFile(int number) => Path.Combine(_folder.FullName, $"{number}.png");
}
