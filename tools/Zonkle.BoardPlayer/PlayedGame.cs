namespace Zonkle.BoardPlayer;

/// <summary>How one game went.</summary>
/// <param name="ShotSeconds">From a shot to the ball's end, on average.</param>
/// <param name="LongShots">The part of the shots that took over 12 seconds.</param>
/// <param name="FinaleSeconds">From the last target to the verdict.</param>
/// <param name="Unhit">The pegs that no ball touched, by their names in the level.</param>
/// <param name="LeftOver">The orange pegs that were left.</param>
public sealed record PlayedGame(bool IsWon, int BallsLeft, int Shots, int Score, float ShotSeconds, float LongShots, float FinaleSeconds, string[] Unhit, string[] LeftOver);
