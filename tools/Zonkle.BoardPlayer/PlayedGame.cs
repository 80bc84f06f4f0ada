namespace Zonkle.BoardPlayer;

/// <summary>How one game went.</summary>
/// <param name="Stars">0 if the game was lost.</param>
/// <param name="BallsLeft">When the last orange peg was touched.</param>
/// <param name="ShotSeconds">From a shot to the ball's end, on average.</param>
/// <param name="LongShots">The part of the shots that took over 12 seconds.</param>
/// <param name="PegsPerShot">Those that a shot lit, on average.</param>
/// <param name="FinaleSeconds">From the last target to the verdict.</param>
/// <param name="Unhit">The pegs that no ball touched, by their names in the level.</param>
/// <param name="LeftOver">The orange pegs that were left.</param>
public sealed record PlayedGame(int Stars, int BallsLeft, int Score, float ShotSeconds, float LongShots, float PegsPerShot, float FinaleSeconds, string[] Unhit, string[] LeftOver);
