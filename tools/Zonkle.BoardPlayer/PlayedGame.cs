namespace Zonkle.BoardPlayer;

/// <summary>How one game went.</summary>
/// <param name="Hits">For each peg in the order of the level, whether a ball touched it.</param>
public sealed record PlayedGame(bool IsWon, int BallsLeft, int Shots, int Score, float Seconds, bool[] Hits);
