namespace Zonkle.Services;

/// <summary>What a reminder outside the game is about.</summary>
public enum NotificationCategory
{
    LivesFull = 1,
    CrewGateReady = 2,
    EventAvailable = 3,
    EventPuzzleUnlocked = 4,
    EventExpiring = 5,
    Reactivation = 6,
    ChallengeReset = 7,
}
