using System.Reflection;
using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Tests;

/// <summary>A host on a folder of content that a test writes by hand, on a clock that the test moves.</summary>
public sealed class TestContent : IDisposable
{
    private readonly List<LogEntry> _log = [];

    public TestContent()
    {
        Folder = Directory.CreateTempSubdirectory("zonkle-test-").FullName;
        foreach (string name in (string[])["scenes", "levels", "templates"]) Directory.CreateDirectory(Path.Combine(Folder, name));
        Host = new EngineHost(new HostSettings { ContentFolder = Folder, DataFolder = Path.Combine(Folder, "data"), Seed = 1 });
        Host.Content.RegisterComponents(Assembly.GetExecutingAssembly());
        Log.Written += _log.Add;
    }

    public string Folder { get; }

    public EngineHost Host { get; }

    /// <summary>Everything logged since the start of the test.</summary>
    public IReadOnlyList<LogEntry> Written => _log;

    public void Write(string relativePath, string text) => File.WriteAllText(Path.Combine(Folder, relativePath), text);

    public void Run(float seconds)
    {
        for (int frames = (int)MathF.Round(seconds * 60f); frames > 0; frames--)
        {
            Host.RunFrame(1f / 60f);
            Host.Draw();
        }
    }

    public void Dispose()
    {
        Log.Written -= _log.Add;
        Directory.Delete(Folder, true);
    }
}
