using Zonkle.Engine.Audio;
using Zonkle.Engine.Content;
using Zonkle.Engine.Files;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Randomness;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Tasks;
using Zonkle.Engine.Time;
using Zonkle.Engine.Widgets;

namespace Zonkle.Engine;

/// <summary>
/// Everything that runs: clocks, tasks, scenes and the services a component reaches. The desktop program drives one
/// with a window behind it, tests and tools drive one with <see cref="SilentDisplay"/>, as fast as they like.
/// </summary>
public sealed class EngineHost
{
    /// <summary>More game time than this in one frame is dropped, so that a hitch doesn't become a jump.</summary>
    private const float LongestFrame = 0.1f;

    private static readonly AsyncLocal<EngineHost> RunningHost = new();
    private static int _placesTaken;

    private readonly List<IFrameService> _services = [];
    private readonly Queue<Action> _inbox = new();
    private readonly List<Func<bool>> _lastWords = [];
    private readonly Lock _inboxGate = new();
    private readonly List<object> _doomed = [];
    private float _fixedRest;
    private long _lastSerial;
    private bool _isLeft;
    private object?[] _valuesOfStatics = [];

    public EngineHost(HostSettings settings)
    {
        Current = this;
        Settings = settings;
        Display = settings.Display ?? new SilentDisplay();
        Random = new RandomSource(settings.Seed);
        DecorRandom = new RandomSource(settings.Seed + 1);
        Tasks = new TaskRunner(Clock);
        Data = new DataFolder(settings.DataFolder);
        Content = new ContentLibrary(this, settings.ContentFolder ?? ContentFolder.Find());
        Scenes = new SceneManager(this);
        // Made here, since it must run even if no component asks for it: it sends the touches to those that wait for them.
        Service<TouchRouter>();
    }

    /// <summary>
    /// The host that runs now, for the few statics that no scene carries: the one last made or run by this thread, or
    /// by the thread that started it.
    /// </summary>
    public static EngineHost Current
    {
        get => RunningHost.Value!;
        private set => RunningHost.Value = value;
    }

    public HostSettings Settings { get; }

    public Clock Clock { get; } = new();

    /// <summary>Every draw that decides a rule of play.</summary>
    public RandomSource Random { get; }

    /// <summary>Every draw for decoration.</summary>
    public RandomSource DecorRandom { get; }

    public TaskRunner Tasks { get; }

    public SceneManager Scenes { get; }

    public ContentLibrary Content { get; }

    /// <summary>Where saves and caches lie.</summary>
    public DataFolder Data { get; }

    public IDisplay Display { get; }

    /// <summary>Silent until <see cref="OpenSound"/> has found the sounds.</summary>
    public ISoundEngine Sound { get; private set; } = new SilentSound();

    internal StepLists Steps { get; } = new();

    /// <summary>Finds the text of a key in the player's language; the game brings the tables.</summary>
    public Func<string, string> FindText { get; set; } = static key => key;

    /// <summary>While it returns true, no web request leaves this computer. The game sets it.</summary>
    public Func<bool> IsOffline { get; set; } = static () => false;

    /// <summary>True once the program was asked to end.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>Raised last of all: nothing else runs or writes a file any more.</summary>
    public event Action? Ended;

    /// <summary>Plays the sounds of a folder from now on. Without them the game stays silent.</summary>
    public void OpenSound(string folder)
    {
        try
        {
            if (Settings.OpenSound is { } open) Sound = open(folder);
        }
        catch (Exception exception) when (exception is IOException or ContentException)
        {
            Log.Warning($"The game plays without sound: {exception.Message}");
        }
    }

    /// <summary>A service of the engine that is there once for each host: made when first asked for.</summary>
    public T Service<T>() where T : class, IFrameService, new()
    {
        foreach (IFrameService service in _services)
            if (service is T found) return found;
        var made = new T();
        made.Attach(this);
        // Within a stage in the order of their making, so that a service runs after those that it asked for.
        int place = _services.Count;
        while (place > 0 && _services[place - 1].Stage > made.Stage) place--;
        _services.Insert(place, made);
        return made;
    }

    /// <summary>
    /// One frame of logic: fixed steps, input, updates, deferred tasks, tweens, clips and particles, late updates,
    /// messages from other threads, destruction. Drawing is a call of its own.
    /// </summary>
    public void RunFrame(float realDelta)
    {
        Current = this;
        Clock.Advance(MathF.Min(realDelta, LongestFrame));
        Scenes.ContinueLoading();

        _fixedRest += Clock.Delta;
        // The tolerance absorbs the rounding of frame times that should add up to a whole step.
        while (_fixedRest >= Clock.FixedDelta - 1e-6f)
        {
            _fixedRest -= Clock.FixedDelta;
            Steps.RunFixed();
        }
        Clock.StepProgress = MathF.Max(_fixedRest / Clock.FixedDelta, 0f);

        RunServices(FrameStage.Input);
        Steps.RunUpdates();
        Tasks.RunFrame();
        RunServices(FrameStage.Tweens);
        RunServices(FrameStage.Effects);
        Steps.RunLates();
        DeliverInbox();
        DestroyDoomed();
        Sound.RunFrame(Clock.RealDelta);
    }

    /// <summary>Gathers what the cameras see and hands it to the display.</summary>
    public void Draw()
    {
        Service<PanelStack>().ArrangeChanges();
        Steps.RunBeforeDraws();
        RunServices(FrameStage.Layout);
        RunServices(FrameStage.Draw);
    }

    /// <summary>Runs an action on the main thread, at the end of this frame or the next. May be called from any thread.</summary>
    public void Post(Action action)
    {
        lock (_inboxGate) _inbox.Enqueue(action);
    }

    /// <summary>Takes a node, with all below it, or a component out of the game at the end of this frame.</summary>
    public void Destroy(Node? node)
    {
        if (node is null || node.IsDestroyed) return;
        if (node.IsRoot) throw new InvalidOperationException("The top of a scene can't be destroyed: load another scene.");
        MarkDestroyed(node);
        _doomed.Add(node);
    }

    /// <inheritdoc cref="Destroy(Node?)"/>
    public void Destroy(Component? component)
    {
        if (component is null || component.IsDestroyed) return;
        component.IsDestroyed = true;
        _doomed.Add(component);
    }

    /// <summary>Like Destroy, but within this call, for the few that must be gone on the next line.</summary>
    public void DestroyNow(Component component)
    {
        if (component.IsGone) return;
        component.IsDestroyed = true;
        Remove(component);
        component.Node.Remove(component);
        Steps.Prune();
    }

    /// <inheritdoc cref="DestroyNow(Component)"/>
    public void DestroyNow(Node node)
    {
        MarkDestroyed(node);
        Remove(node);
        Steps.Prune();
    }

    /// <summary>The window was minimised, or came back. If it came back behind other windows, the player is still elsewhere.</summary>
    public void NotifyPause(bool paused)
    {
        Steps.Notify(c => c.OnPause(paused));
        if (!paused && _isLeft) NotifyFocus(false);
    }

    /// <summary>The player went to another window, or came back.</summary>
    public void NotifyFocus(bool focused)
    {
        _isLeft = !focused;
        Steps.Notify(c => c.OnFocus(focused));
    }

    public void Quit()
    {
        if (IsQuitting) return;
        IsQuitting = true;
        Steps.Notify(static c => c.OnQuit());
    }

    /// <summary>
    /// Called in OnQuit by whoever waits for one more answer: before the program ends, it waits a moment for the
    /// condition to come true.
    /// </summary>
    public void EndAfter(Func<bool> isDone) => _lastWords.Add(isDone);

    /// <summary>What the program does between its last frame and its end.</summary>
    public void Finish(TimeSpan patience)
    {
        long end = Environment.TickCount64 + (long)patience.TotalMilliseconds;
        while (_lastWords.Exists(static isDone => !isDone()) && Environment.TickCount64 < end)
        {
            Thread.Sleep(5);
            DeliverInbox();
        }
        Ended.Raise();
    }

    internal long NextSerial() => ++_lastSerial;

    // The values of PerHost

    internal static int TakePlace() => Interlocked.Increment(ref _placesTaken) - 1;

    internal object? ValueAt(int place) => place < _valuesOfStatics.Length ? _valuesOfStatics[place] : null;

    internal void SetValueAt(int place, object value)
    {
        if (place >= _valuesOfStatics.Length) Array.Resize(ref _valuesOfStatics, _placesTaken);
        _valuesOfStatics[place] = value;
    }

    private void RunServices(FrameStage stage)
    {
        for (int i = 0; i < _services.Count; i++)
        {
            IFrameService service = _services[i];
            if (service.Stage != stage) continue;
            try
            {
                service.RunFrame();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, service);
            }
            // The service may have made others, which now stand before it.
            i = _services.IndexOf(service, i);
        }
    }

    private void DeliverInbox()
    {
        int count;
        lock (_inboxGate) count = _inbox.Count;
        for (; count > 0; count--)
        {
            Action action;
            lock (_inboxGate) action = _inbox.Dequeue();
            try
            {
                action();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    private void DestroyDoomed()
    {
        if (_doomed.Count == 0) return;
        for (int i = 0; i < _doomed.Count; i++)
        {
            if (_doomed[i] is Node node) Remove(node);
            else if (_doomed[i] is Component { IsGone: false } component)
            {
                Remove(component);
                component.Node.Remove(component);
            }
        }
        _doomed.Clear();
        Steps.Prune();
    }

    private static void MarkDestroyed(Node node)
    {
        node.IsDestroyed = true;
        foreach (Component component in node.Components) component.IsDestroyed = true;
        foreach (Node child in node.Children) MarkDestroyed(child);
    }

    private void Remove(Node node)
    {
        foreach (Node child in node.Children.ToArray()) Remove(child);
        foreach (Component component in node.Components.ToArray())
            if (!component.IsGone) Remove(component);
        node.Detach();
    }

    private void Remove(Component component)
    {
        Tasks.StopAllOf(component);
        component.IsGone = true;
        if (!component.Created) return;
        if (component.EnabledInTree)
        {
            component.EnabledInTree = false;
            Lifecycle.Run(component, static c => c.OnDisable());
        }
        Lifecycle.Run(component, static c => c.OnDestroy());
    }
}
