using System.Diagnostics;

namespace Zonkle.Game.App;

/// <summary>Measures how many frames a second are drawn, while the preference for it is on.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class FramerateManager : Component
{
    /// <summary>Seconds over which the rate is averaged.</summary>
    [Within(0.01, 60)] public float windowLength = 1f;

    private bool measures;
    private long lastFrame;
    private int accumulatedFrames;
    private double accumulatedTime;
    private double accumulatedFramerate;

    public event Action? OnAverageFramerateUpdated;

    public float averageFramerate { get; private set; }

    /// <summary>The machine's own time in ticks of the stopwatch: the game's frames are always of the same length.</summary>
    public Func<long> Watch { get; set; } = Stopwatch.GetTimestamp;

    public override void OnStart()
    {
        Preferences.OnPreferenceSet += PreferenceSet;
        measures = Preferences.Should(Preferences.showFramerate);
        Reset();
    }

    public override void OnBeforeDraw()
    {
        if (!measures) return;
        long now = Watch();
        double delta = (double)(now - lastFrame) / Stopwatch.Frequency;
        bool isFirst = lastFrame == 0;
        lastFrame = now;
        if (isFirst || delta <= 0) return;

        accumulatedFrames++;
        accumulatedTime += delta;
        accumulatedFramerate += 1 / delta;
        if (accumulatedTime < windowLength) return;
        averageFramerate = (float)(accumulatedFramerate / accumulatedFrames);
        accumulatedFrames = 0;
        accumulatedTime = accumulatedFramerate = 0;
        OnAverageFramerateUpdated.Raise();
    }

    public override void OnDestroy() => Preferences.OnPreferenceSet -= PreferenceSet;

    public void Reset()
    {
        lastFrame = accumulatedFrames = 0;
        accumulatedTime = accumulatedFramerate = 0;
    }

    private void PreferenceSet(string preference, bool value)
    {
        if (preference != Preferences.showFramerate || value == measures) return;
        measures = value;
        Reset();
    }
}
