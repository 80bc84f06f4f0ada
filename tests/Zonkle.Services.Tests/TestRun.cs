using Zonkle.Engine;
using Zonkle.Engine.Logging;

namespace Zonkle.Services.Tests;

/// <summary>Runs of the program without a window, on one data folder and a clock of their own.</summary>
public abstract class TestRun : IDisposable
{
    private readonly List<LogEntry> _log = [];

    protected TestRun() => Log.Written += _log.Add;

    public string DataFolder { get; } = Directory.CreateTempSubdirectory("zonkle-test-").FullName;

    public EngineHost Host { get; private set; } = null!;

    /// <summary>
    /// The calendar, which stands still unless a test moves it. It begins at ten by the player's own clock, which seeds the
    /// boards: so a test plays the same board in every time zone.
    /// </summary>
    public DateTime Now { get; set; } = new DateTime(2026, 5, 4, 10, 0, 0, DateTimeKind.Local).ToUniversalTime();

    /// <summary>Everything logged since the start of the test.</summary>
    public IReadOnlyList<LogEntry> Written => _log;

    /// <summary>What went wrong so far.</summary>
    public IEnumerable<LogEntry> Problems => _log.Where(entry => entry.Kind is not (LogKind.Plain or LogKind.Warning));

    /// <summary>A folder of content that a test writes; null for the real one.</summary>
    protected string? OwnContent { get; init; }

    /// <summary>Begins a new run of the program on the same data, as after a crash: the last run is not told.</summary>
    public void Start() => Start(isNew: false);

    /// <summary>Begins the first run of all, with a player who will give this answer to its questions, or none.</summary>
    public void StartAnew(string answer = "")
    {
        foreach (string file in Directory.GetFiles(Path.Combine(DataFolder, "services"), "privacy.json*")) File.Delete(file);
        Start(isNew: true);
        ServiceSettings.Set("answers.privacy", answer);
    }

    public void Run(float seconds)
    {
        for (int frames = (int)MathF.Round(seconds * 60f); frames > 0; frames--)
        {
            Host.RunFrame(1f / 60f);
            Host.Draw();
        }
    }

    /// <summary>Runs frames while other threads work, until they have brought about what a test waits for.</summary>
    public void WaitFor(Func<bool> condition)
    {
        for (int i = 0; i < 20_000 && !condition(); i++, Thread.Sleep(1)) Run(1f / 60f);
        Assert.True(condition());
    }

    public void Dispose()
    {
        Log.Written -= _log.Add;
        for (int tries = 0; Directory.Exists(DataFolder); tries++)
        {
            try
            {
                Directory.Delete(DataFolder, true);
            }
            catch (IOException) when (tries < 100)
            {
                // Another thread still writes the last save.
                Thread.Sleep(20);
            }
        }
    }

    /// <summary>What each run begins with.</summary>
    protected abstract void SetUp();

    private void Start(bool isNew)
    {
        Host = new EngineHost(new HostSettings { ContentFolder = OwnContent, DataFolder = DataFolder, Seed = 1 });
        Host.Clock.Calendar = () => Now;
        SetUp();
        // The player is a grown-up who answered the questions long ago.
        if (!isNew && PlayerConsent.Current.YearOfBirth is null) PlayerConsent.Current.Answer(1990, wantsFittingAds: true);
    }
}
