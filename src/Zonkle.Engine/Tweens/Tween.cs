using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Time;

namespace Zonkle.Engine.Tweens;

/// <summary>
/// A change that spreads over time. It belongs to a node, dies with it, rests while the node is switched off, and
/// starts in the tween stage of the frame that made it: until then it can still be set up.
/// </summary>
public sealed class Tween
{
    private readonly Func<Tween, Action<float>> _begin;
    private Action<float>? _apply;
    private double _elapsed;
    private int _madeInFrame;

    internal Tween(Node node, TweenSettings settings, Func<Tween, Action<float>> begin)
    {
        Node = node;
        Settings = settings;
        _madeInFrame = node.Host.Clock.Frame;
        _begin = begin;
    }

    public event Action? Started;

    /// <summary>Every frame: the value of a value tween, else the share of the change that is done.</summary>
    public event Action<float>? Updated;

    /// <summary>After the exact end value was set and reported.</summary>
    public event Action? Completed;

    public Node Node { get; }

    public TweenSettings Settings { get; private set; }

    /// <summary>True once it ran to its end or was stopped.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Share of the time of the current round that has passed.</summary>
    internal float Progress { get; private set; }

    // Set-up, one call after the other

    public Tween Named(string name) => With(Settings with { Name = name });

    public Tween After(float delaySeconds) => With(Settings with { Delay = delaySeconds });

    public Tween Eased(Ease ease) => With(Settings with { Ease = ease });

    public Tween Looping(TweenLoop loop) => With(Settings with { Loop = loop });

    public Tween InWorld() => With(Settings with { InWorld = true });

    public Tween IgnoringTimeScale() => With(Settings with { IgnoreTimeScale = true });

    public Tween OnStart(Action action)
    {
        Started += action;
        return this;
    }

    public Tween OnUpdate(Action<float> action)
    {
        Updated += action;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        Completed += action;
        return this;
    }

    /// <summary>Ends it where it stands; no completion is reported.</summary>
    public void Stop() => IsDone = true;

    internal void Run(Clock clock)
    {
        if (IsDone) return;
        if (Node.Alive() is null)
        {
            Stop();
            return;
        }
        if (!Node.ActiveInTree) return;

        // A tween made in this very frame shows its start first, so that it ends together with a task of equal length.
        float delta = _madeInFrame == clock.Frame ? 0f : Settings.IgnoreTimeScale ? clock.RealDelta : clock.Delta;
        if (delta == 0f && _apply is not null) return;
        _elapsed += delta;
        _madeInFrame = -1;
        try
        {
            Advance();
        }
        catch (Exception exception)
        {
            Stop();
            Log.Exception(exception, Node);
        }
    }

    private void Advance()
    {
        // Frame times are rounded: a hair short of the end counts as the end.
        const double hair = 1e-4;
        if (_elapsed < Settings.Delay - hair) return;
        if (_apply is null)
        {
            _apply = _begin(this);
            Started?.Invoke();
            if (IsDone) return;
        }

        double rounds = Settings.Seconds <= 0f ? 1.0 : Math.Max(0.0, (_elapsed - Settings.Delay) / Settings.Seconds);
        bool ends = Settings.Loop == TweenLoop.Once && (rounds - 1.0) * Settings.Seconds >= -hair;
        Progress = ends ? 1f : Settings.Loop switch
        {
            TweenLoop.Repeat => (float)(rounds % 1.0),
            TweenLoop.PingPong => 1f - MathF.Abs(1f - (float)(rounds % 2.0)),
            _ => (float)rounds,
        };
        float share = Settings.Ease.At(Progress);
        _apply(share);
        Updated?.Invoke(Settings.Kind == TweenKind.Value ? Mix(Settings.From, Settings.To.X, share) : share);
        if (!ends || IsDone) return;
        IsDone = true;
        Completed?.Invoke();
    }

    private Tween With(TweenSettings settings)
    {
        if (_apply is not null) throw new InvalidOperationException($"A tween on '{Node.Path}' runs already: set it up in the frame that makes it.");
        Settings = settings;
        return this;
    }

    private static float Mix(float from, float to, float share) => share == 1f ? to : from + (to - from) * share;
}
