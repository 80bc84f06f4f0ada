namespace Zonkle.Progress.Save.Calden;

/// <summary>Tells whether something happened too short a time ago.</summary>
public interface IntervalChecker
{
    bool tooSoon(TimeSpan interval);

    void setLastEventTime();

    /// <summary>Nothing is too soon any more.</summary>
    void Clear();
}

/// <summary>Goes by the time since the program began, which stays right if the computer's date is changed.</summary>
public sealed class IntervalCheckerImpl(Clock clock) : IntervalChecker
{
    private double _lastEvent = double.NegativeInfinity;

    public bool tooSoon(TimeSpan interval) => clock.RealTime < _lastEvent + interval.TotalSeconds;

    public void setLastEventTime() => _lastEvent = clock.RealTime;

    public void Clear() => _lastEvent = double.NegativeInfinity;
}
