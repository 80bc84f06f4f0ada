namespace Zonkle.Engine.Tasks;

/// <summary>What a deferred task waits for before its next stretch.</summary>
public readonly struct Wait
{
    internal enum Kind : byte { Frame, Seconds, RealSeconds, Until }

    internal readonly Kind What;
    internal readonly float Length;
    internal readonly Func<bool>? Condition;

    private Wait(Kind what, float length, Func<bool>? condition)
    {
        What = what;
        Length = length;
        Condition = condition;
    }

    /// <summary>The next frame.</summary>
    public static Wait Frame => new(Kind.Frame, 0f, null);

    /// <summary>Seconds of game time; 0 or less goes on at once.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds, null);

    /// <summary>Seconds of real time: for what goes on while the game is paused.</summary>
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, seconds, null);

    /// <summary>A condition: tested at once, then every frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Until, 0f, condition);
}
