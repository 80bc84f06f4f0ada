namespace Zonkle.Game.Elements;

/// <summary>How a puffer looks and breathes at one number of turns left.</summary>
public sealed class PufferMood
{
    /// <summary>The file in clips/ that shows it.</summary>
    public string clips = "";

    [Within(0, 0.5)]
    public float breath = 0.03f;

    [Within(0.05, 20)]
    public float breathSeconds = 1.8f;
}
