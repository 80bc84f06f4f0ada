namespace Zonkle.BoardPlayer;

/// <summary>How somebody plays: looks at some aims, follows each flight so far, and fires the best with a small error.</summary>
/// <param name="Aims">Aims that are thought about before each shot.</param>
/// <param name="Touches">How many touches of a flight are foreseen: one is what the guide shows everybody.</param>
/// <param name="ErrorDegrees">The shot leaves at most so far beside the aim.</param>
public sealed record Skill(string Name, int Aims, int Touches, float ErrorDegrees)
{
    public static readonly Skill[] All =
    [
        new("weak", 8, 1, 1.5f),
        new("fair", 16, 3, 0.6f),
        new("good", 30, 12, 0.1f),
    ];
}
