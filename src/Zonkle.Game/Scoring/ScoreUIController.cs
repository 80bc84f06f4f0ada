namespace Zonkle.Game.Scoring;

/// <summary>A score display.</summary>
public sealed class ScoreUIController : Component
{
    /// <summary>Seconds that a floating score text stays.</summary>
    public float scoreDisplayTime = 1f;

    public string FormatScoreString(int score) => score.ToString("N0", System.Globalization.CultureInfo.InvariantCulture);
}
