namespace Zonkle.Game.Presentation;

/// <summary>Plays the moods of a Master.</summary>
public sealed class CharacterAnimation : Component
{
    public enum State
    {
        Unknown = 0,
        ShooterIdle = 1,
        ShooterIdleVariation = 2,
        ShooterActivePower = 3,
        ShooterNervous = 4,
        ShooterExcited = 5,
        ShooterDisappointed = 6,
        FeverIdle = 7,
        FeverExcited = 8,
        FeverDisappointed = 9,
        FeverNervous = 10,
    }
}
