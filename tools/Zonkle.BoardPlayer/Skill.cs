namespace Zonkle.BoardPlayer;

/// <summary>How somebody plays: looks at some aims, follows each flight so far, and fires the best with a small error.</summary>
/// <param name="Aims">Aims that are thought about before each shot.</param>
/// <param name="Touches">How many touches of a flight are foreseen: one is what the guide shows everybody.</param>
/// <param name="ErrorDegrees">The shot leaves at most so far beside the aim.</param>
/// <param name="Looks">How often each flight is followed, a little beside the aim too: who looks more than once prefers shots that forgive an error.</param>
public sealed record Skill(string Name, int Aims, int Touches, float ErrorDegrees, int Looks)
{
    public static readonly Skill[] All =
    [
        new("weak", 24, 1, 1.5f, 1),
        new("fair", 24, 3, 0.8f, 1),
        new("good", 60, 12, 0.2f, 5),
    ];
}
