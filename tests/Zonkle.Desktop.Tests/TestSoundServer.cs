using System.Diagnostics;

namespace Zonkle.Desktop.Tests;

/// <summary>A sound server of its own that has no output at first.</summary>
public sealed class TestSoundServer : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("zonkle-sound-");
    private readonly Process _server;

    public TestSoundServer()
    {
        _server = Start("pulseaudio", "-n", "--exit-idle-time=-1", "-L", $"module-native-protocol-unix auth-anonymous=1 socket={Socket}");
        while (!_server.HasExited && Ask("info") == "") Thread.Sleep(20);
    }

    /// <summary>False on machines with another kind of server, which would have to go for this one.</summary>
    public static bool IsInstalled => File.Exists("/usr/bin/pulseaudio");

    /// <summary>Where programs find it, as they expect it in PULSE_SERVER.</summary>
    public string Address => $"unix:{Socket}";

    private string Socket => Path.Combine(_folder.FullName, "socket");

    /// <summary>Gives the server an order or question and returns the answer.</summary>
    public string Ask(params string[] order)
    {
        using Process asked = Start("pactl", order);
        string answer = asked.StandardOutput.ReadToEnd();
        asked.WaitForExit();
        return answer;
    }

    public void Dispose()
    {
        _server.Kill();
        _server.WaitForExit();
        _server.Dispose();
        _folder.Delete(true);
    }

    private Process Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["PULSE_SERVER"] = Address;
        // Nothing of the user's own server is read or written.
        foreach (string variable in (ReadOnlySpan<string>)["HOME", "XDG_RUNTIME_DIR", "PULSE_RUNTIME_PATH"]) start.Environment[variable] = _folder.FullName;
        return Process.Start(start)!;
    }
}
