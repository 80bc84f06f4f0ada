namespace Zonkle.Progress.Save.Calden;

/// <summary>Tells whether something happened too short a time ago, even if the computer's date was changed since.</summary>
public sealed class IntervalChecker(Clock clock)
{
    private double _lastEvent = double.NegativeInfinity;

    public bool tooSoon(TimeSpan interval) => clock.RealTime < _lastEvent + interval.TotalSeconds;

    public void setLastEventTime() => _lastEvent = clock.RealTime;

    public void Clear() => _lastEvent = double.NegativeInfinity;
}
