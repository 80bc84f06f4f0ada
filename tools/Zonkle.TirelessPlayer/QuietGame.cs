using System.Numerics;
using Zonkle.Engine;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Widgets;
using Zonkle.Screens;
using Zonkle.Screens.Lessons;
using Zonkle.Services;

namespace Zonkle.TirelessPlayer;

/// <summary>
/// The real game without a window, on a data folder and a clock of its own, and a diary of what was done in it. A seed
/// decides everything that happens here by chance.
/// </summary>
public sealed class QuietGame : IDisposable
{
    /// <summary>Seconds.</summary>
    public const float Frame = 1f / 60f;

    /// <summary>How many of the diary's last lines are told with a find.</summary>
    private const int LinesOfStory = 30;

    private readonly string _dataFolder = Directory.CreateTempSubdirectory("zonkle-tireless-").FullName;
    private readonly List<string> _diary = [];
    private readonly List<string> _finds = [];
    // Local, since the player's own clock colours the boards: a number plays the same game in every time zone.
    private DateTime _day = new DateTime(2026, 5, 4, 10, 0, 0, DateTimeKind.Local).ToUniversalTime();

    public QuietGame(int seed)
    {
        Seed = seed;
        Chance = new Random(seed);
        Log.Written += OnWritten;
        // By a player's id, one in 256 waits for test data at each level. An id by chance would lead the same number elsewhere.
        File.WriteAllText(Path.Combine(_dataFolder, "device.id"), $"player-{seed}");
        Start();
    }

    public int Seed { get; }

    /// <summary>The player's choices.</summary>
    public Random Chance { get; }

    public EngineHost Host { get; private set; } = null!;

    public Loops Loops { get; private set; } = null!;

    /// <summary>Game time since the first start, in seconds.</summary>
    public float Seconds { get; private set; }

    /// <summary>What must not be, each with the story that led to it.</summary>
    public IReadOnlyList<string> Finds => _finds;

    /// <summary>Everything that was done, for whoever plays a seed again.</summary>
    public IReadOnlyList<string> Diary => _diary;

    /// <summary>Errors in the log that are no faults: somebody was told to fail.</summary>
    public Func<string, bool> IsExpected { get; set; } = static _ => false;

    /// <summary>Called after each frame.</summary>
    public Action? OnFrame { get; set; }

    public string Scene => Host.Scenes.CurrentName;

    public bool IsInLesson => Host.Scenes.FindComponents<TutorialHandler>().Exists(static lesson => lesson.IsTutorialActive());

    /// <summary>Begins another run of the program on the same data. The last one hears nothing of its end, as after a crash, unless it was told to quit.</summary>
    public void Start()
    {
        var sound = new SilentSound();
        Loops = new Loops(sound);
        Host = new EngineHost(new HostSettings { DataFolder = _dataFolder, Seed = Seed, OpenSound = _ => sound });
        Host.Clock.Calendar = () => _day.AddSeconds(Seconds);
        GameProgram.TeachContent(Host);
        Host.OpenSound("");
        if (PlayerConsent.Current.YearOfBirth is null) PlayerConsent.Current.Answer(1990, wantsFittingAds: true);
    }

    /// <summary>The clock on the wall goes on, or back, while the game stands still.</summary>
    public void LetPass(TimeSpan time) => _day += time;

    public void RunFrame()
    {
        Host.RunFrame(Frame);
        Seconds += Frame;
        OnFrame?.Invoke();
    }

    public void Run(float seconds)
    {
        for (int frames = Math.Max(1, (int)MathF.Round(seconds * 60f)); frames > 0; frames--) RunFrame();
    }

    public T? Find<T>() where T : Component => Host.Scenes.FindComponent<T>();

    // The player's hand

    /// <summary>Taps on a point of the world.</summary>
    public void Tap(Vector3 place)
    {
        Touch(place, isDown: true);
        Touch(place, isDown: false);
    }

    /// <summary>Moves a finger from one point to another, in half a second.</summary>
    public void Swipe(Vector3 from, Vector3 to)
    {
        for (int frame = 0; frame <= 30; frame++) Touch(Vector3.Lerp(from, to, frame / 30f), isDown: true);
        Touch(to, isDown: false);
    }

    public void PressBack()
    {
        Host.Service<InputState>().PressBack();
        RunFrame();
    }

    /// <summary>Taps on the middle of a button.</summary>
    public void Press(Node button) => Tap(MiddleOf(button));

    /// <summary>The buttons that a tap would reach now.</summary>
    public List<Node> FindReachableButtons()
    {
        // Nothing is drawn here, which would tell what lies above what.
        Host.Service<PanelStack>().RunFrame();
        TouchRouter router = Host.Service<TouchRouter>();
        return [.. Host.Scenes.FindComponents<TouchItem>().Where(static item => item.Enabled && item.Node.ActiveInTree).Select(static item => item.Node)
            .Where(button => ReferenceEquals(router.FindTarget(MiddleOf(button)), button))];
    }

    private void Touch(Vector3 place, bool isDown)
    {
        Host.Service<InputState>().SetPointer(0, Host.Service<Painter>().MainCamera!.WorldToScreen(place), isDown);
        RunFrame();
    }

    private static Vector3 MiddleOf(Node button)
    {
        Bounds? bounds = button.Get<Collider>()?.WorldBounds ?? button.Get<SpriteRenderer>()?.DrawnBounds;
        return bounds is { } found ? new Vector3(found.Center, 0f) : button.Position with { Z = 0f };
    }

    // What happened

    /// <summary>Writes into the diary.</summary>
    public void Note(string what) => _diary.Add($"{Seconds:0.0} {what}");

    /// <summary>Notes a find when something doesn't hold that always must; each is told once a game.</summary>
    public void Expect(bool holds, string what, string details = "")
    {
        if (holds || _finds.Exists(find => find.StartsWith(what, StringComparison.Ordinal))) return;
        _finds.Add($"{what}{(details == "" ? "" : ": ")}{details}\n      in {Scene} at {Seconds:0.0} after {string.Join("; ", _diary.TakeLast(LinesOfStory))}");
    }

    public void Dispose()
    {
        Log.Written -= OnWritten;
        Directory.Delete(_dataFolder, true);
    }

    private void OnWritten(LogEntry entry)
    {
        if (entry.Kind is LogKind.Plain or LogKind.Warning || IsExpected(entry.Text)) return;
        Expect(false, "the log tells of an error", $"{entry.Text} {string.Join(" < ", entry.Stack.Split('\n').Take(6).Select(static line => line.Trim()))}");
    }
}
