namespace Zonkle.Engine.Time;

/// <summary>
/// The times a frame is told. Game time follows <see cref="TimeScale"/> and stands still while paused;
/// real time never does. The host moves both on; only the calendar is the machine's.
/// </summary>
public sealed class Clock
{
    /// <summary>The length of a fixed step in seconds of game time.</summary>
    public const float FixedDelta = 0.02f;

    /// <summary>Noon by the player's own clock, which colours the boards: so a seed plays the same board in every time zone.</summary>
    private static readonly DateTime SeededDay = new DateTime(2026, 1, 15, 12, 0, 0, DateTimeKind.Local).ToUniversalTime();

    private double _time;
    private double _realTime;

    /// <summary>Factor from real to game time; 0 pauses, and is set by one owner only.</summary>
    public float TimeScale { get; set; } = 1f;

    /// <summary>How many times as fast as the player's own watch real time runs. That is 1, but for whoever hurries the game while developing.</summary>
    public float Hurry { get; set; } = 1f;

    /// <summary>Seconds of game time since the last frame.</summary>
    public float Delta { get; private set; }

    /// <summary>Seconds of real time since the last frame.</summary>
    public float RealDelta { get; private set; }

    /// <summary>
    /// Seconds of game time since the program began. For something that swings, use <see cref="Phase"/>.
    /// </summary>
    public double Time => _time;

    /// <summary>Seconds of real time since the program began.</summary>
    public double RealTime => _realTime;

    public int Frame { get; private set; }

    /// <summary>How far a cycle of some seconds has come, from 0 to 1; as smooth after a month as at the start.</summary>
    public float Phase(float seconds) => (float)(_time / seconds % 1.0);

    /// <summary>How far game time has come from the last fixed step to the next, from 0 to 1; for drawing only.</summary>
    public float StepProgress { get; internal set; }

    /// <summary>Logic frames a second.</summary>
    public int TargetRate { get; set; } = 60;

    /// <summary>The calendar, in UTC. Tests put their own in place.</summary>
    public Func<DateTime> Calendar { get; set; } = () => DateTime.UtcNow;

    /// <summary>
    /// Takes the calendar from a seed instead of the machine, so that what depends on the date can be replayed too.
    /// </summary>
    public void FollowSeed(int seed) => Calendar = () => SeededDay.AddSeconds(seed + RealTime);

    public DateTime UtcNow => Calendar();

    /// <summary>Whole seconds since 1970 in UTC.</summary>
    public long UnixTime => (long)(UtcNow - DateTime.UnixEpoch).TotalSeconds;

    public DateTime LocalNow => Calendar().ToLocalTime();

    internal void Advance(float realDelta)
    {
        Frame++;
        RealDelta = realDelta;
        Delta = realDelta * TimeScale;
        _realTime += RealDelta;
        _time += Delta;
    }
}
