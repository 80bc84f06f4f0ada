using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Meters;

/// <summary>A bar that fills towards thresholds, each with a marker that lights when it is reached.</summary>
public abstract class LinearMeter : Component
{
    private const string NudgeTween = "meterNudge";

    private int _lastValue;
    private IReadOnlyList<int>? _thresholds;

    // Settings

    /// <summary>One for each threshold after the first, along the bar.</summary>
    public Node[] markers = [];

    public SpriteRenderer? clippedFill;

    // State

    /// <summary>Thresholds reached.</summary>
    public int activeThresholds { get; private set; }

    /// <summary>The bar follows its value by itself.</summary>
    protected bool IsFollowing { get; private set; } = true;

    protected IReadOnlyList<int> Thresholds => _thresholds ??= GetThresholds();

    public override void OnStart() => Reset();

    public override void OnUpdate()
    {
        if (!IsFollowing || GetCurrentValue() is var value && value == _lastValue) return;
        if (value > _lastValue) Nudge();
        SetMeterForValue(value);
        _lastValue = value;
    }

    // Actions

    public void SetAutoUpdate(bool autoUpdate) => IsFollowing = autoUpdate;

    public virtual void Reset()
    {
        _lastValue = 0;
        activeThresholds = 0;
        for (int i = 0; i < markers.Length; i++) SetMarkerStateByIndex(i, false);
        SetClippedFillFraction(0f);
    }

    /// <summary>Fills the bar; a value that jumps over several thresholds fills up to each and lights their markers one after the other.</summary>
    public void SetMeterForValue(int value)
    {
        int reached = CountReached(value);
        if (reached < activeThresholds) Reset();
        while (activeThresholds < reached)
        {
            SetClippedFillFraction(EndOfSegment(activeThresholds));
            SetMarkerStateByIndex(activeThresholds, true);
            activeThresholds++;
        }
        SetClippedFillFraction(FractionAt(value));
    }

    protected abstract IReadOnlyList<int> GetThresholds();

    protected abstract int GetCurrentValue();

    protected virtual void SetMarkerStateByIndex(int index, bool active) { }

    protected virtual void SetClippedFillFraction(float fraction)
    {
        if (clippedFill is not null) clippedFill.Fill = fraction;
    }

    /// <summary>How full the bar is at a threshold; below 0 when every threshold has a bar of its own.</summary>
    protected virtual float GetClippedFillAmountForMarker(int index)
    {
        if (markers.Length == 0 || clippedFill is null) return -1f;
        if (index < 1) return 0f;
        if (index > markers.Length) return 1f;
        float way = markers[index - 1].LocalPosition.X - clippedFill.Node.LocalPosition.X - clippedFill.LocalBounds.Min.X;
        return MathF.Min(way / clippedFill.LocalBounds.Size.X, 1f);
    }

    private int CountReached(int value)
    {
        int reached = 0;
        while (reached + 1 < Thresholds.Count && value >= Thresholds[reached + 1]) reached++;
        return reached;
    }

    private float FractionAt(int value)
    {
        int segment = activeThresholds;
        if (segment + 1 >= Thresholds.Count) return 1f;
        int from = Thresholds[segment];
        int to = Thresholds[segment + 1];
        float part = to == from ? 0f : Math.Clamp((value - from) / (float)(to - from), 0f, 1f);
        return float.Lerp(MathF.Max(GetClippedFillAmountForMarker(segment), 0f), EndOfSegment(segment), part);
    }

    private float EndOfSegment(int segment) => GetClippedFillAmountForMarker(segment + 1) is var end and >= 0f ? end : 1f;

    /// <summary>The bar swells for a moment when its value rises.</summary>
    private void Nudge()
    {
        if (clippedFill is { } fill && !fill.Node.HasTween(NudgeTween)) fill.Node.TweenPunchScale(new Vector3(0f, 0.45f, 0f), 0.35f).Named(NudgeTween);
    }
}
