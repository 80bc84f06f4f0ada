using System.Diagnostics;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Presentation;

/// <summary>Measures how many frames a second are drawn, while the preference for it is on.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class FramerateManager : Component
{
    /// <summary>Seconds over which the rate is averaged.</summary>
    [Within(0.01, 60)] public float windowLength = 1f;

    private bool _measures;
    private long _lastFrame;
    private int _accumulatedFrames;
    private double _accumulatedTime;
    private double _accumulatedFramerate;

    public event Action? OnAverageFramerateUpdated;

    public float averageFramerate { get; private set; }

    /// <summary>The machine's clock, in ticks of the stopwatch. On the game's own clock all frames are equally long.</summary>
    public Func<long> Watch { get; set; } = Stopwatch.GetTimestamp;

    public override void OnStart()
    {
        Preferences.OnPreferenceSet += PreferenceSet;
        _measures = Preferences.Should(Preferences.showFramerate);
        Reset();
    }

    public override void OnBeforeDraw()
    {
        if (!_measures) return;
        long now = Watch();
        double delta = (double)(now - _lastFrame) / Stopwatch.Frequency;
        bool isFirst = _lastFrame == 0;
        _lastFrame = now;
        if (isFirst || delta <= 0) return;

        _accumulatedFrames++;
        _accumulatedTime += delta;
        _accumulatedFramerate += 1 / delta;
        if (_accumulatedTime < windowLength) return;
        averageFramerate = (float)(_accumulatedFramerate / _accumulatedFrames);
        _accumulatedFrames = 0;
        _accumulatedTime = _accumulatedFramerate = 0;
        OnAverageFramerateUpdated.Raise();
    }

    public override void OnDestroy() => Preferences.OnPreferenceSet -= PreferenceSet;

    public void Reset()
    {
        _lastFrame = _accumulatedFrames = 0;
        _accumulatedTime = _accumulatedFramerate = 0;
    }

    private void PreferenceSet(string preference, bool value)
    {
        if (preference != Preferences.showFramerate || value == _measures) return;
        _measures = value;
        Reset();
    }
}
