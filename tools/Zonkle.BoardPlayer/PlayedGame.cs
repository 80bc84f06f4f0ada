namespace Zonkle.BoardPlayer;

/// <summary>How one game went. All shares are of the shots before the finale.</summary>
public sealed record PlayedGame
{
    /// <summary>Those before the finale.</summary>
    public int Shots { get; init; } = 1;

    /// <summary>0 if the game was lost.</summary>
    public int Stars { get; init; }

    public int Score { get; init; }

    /// <summary>When the last orange peg was touched.</summary>
    public int ScoreAtFever { get; init; }

    /// <summary>What the boats of the finale paid.</summary>
    public int BoatPoints { get; init; }

    /// <summary>When the last orange peg was touched.</summary>
    public int BallsLeft { get; init; }

    /// <summary>From a shot to the ball's end, on average.</summary>
    public float ShotSeconds { get; init; }

    /// <summary>The share that took over 12 seconds.</summary>
    public float LongShots { get; init; }

    /// <summary>In seconds.</summary>
    public float LongestShot { get; init; }

    /// <summary>The share that lit two pegs or fewer.</summary>
    public float WeakShots { get; init; }

    /// <summary>The share that flew out at the top of the window.</summary>
    public float HighShots { get; init; }

    /// <summary>Those that a shot lit, on average.</summary>
    public float PegsPerShot { get; init; }

    /// <summary>From the last target to the verdict.</summary>
    public float FinaleSeconds { get; init; }

    /// <summary>The pegs that no ball touched, by their names in the level.</summary>
    public string[] Unhit { get; init; } = [];

    /// <summary>What was missing of the board's aim: orange pegs, eggs, treasures or skilful shots.</summary>
    public int TargetsLeft { get; init; }

    /// <summary>The orange pegs that were left.</summary>
    public string[] LeftOver { get; init; } = [];
}
