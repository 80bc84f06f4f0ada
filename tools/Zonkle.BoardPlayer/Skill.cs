namespace Zonkle.BoardPlayer;

/// <summary>How somebody plays: looks at some aims, follows each flight so far, and fires the best with a small error.</summary>
/// <param name="Aims">Aims that are thought about before each shot.</param>
/// <param name="Touches">How many touches of a flight are foreseen: one is what the guide shows everybody.</param>
/// <param name="ErrorDegrees">The shot leaves at most so far beside the aim.</param>
public sealed record Skill(string Name, int Aims, int Touches, float ErrorDegrees)
{
    public static readonly Skill[] All =
    [
        new("weak", 24, 1, 1.5f),
        new("fair", 24, 3, 0.8f),
        new("good", 40, 12, 0.2f),
    ];
}
