using Zonkle.Game.Masters;

namespace Zonkle.Game.Board;

// Friends, shop, live events and challenges live in projects above this one. These interfaces are all that the rules know
// of them; SharedManagers.Find finds whoever implements one.

/// <summary>Counts for the day's challenges.</summary>
public interface IChallengeCounter
{
    bool AreChallengesAvailable();

    /// <summary>A barrel burst.</summary>
    void RecordPinataExploded();

    /// <summary>A hopping puffer burst.</summary>
    void RecordFrogHit();

    /// <summary>A ball went into a whirl.</summary>
    void RecordWarpEntered();

    /// <summary>A crab was made dizzier.</summary>
    void RecordSpiderHit();

    /// <summary>A shot is over.</summary>
    void RecordShotStats();

    /// <summary>The outcome is certain; points may still be added.</summary>
    /// <param name="earnedStar">More stars than ever before in this level.</param>
    void OnLevelEnd(MasterPowersManager.MasterPowerID chosenMaster, bool outcome, bool earnedStar);

    /// <summary>The finale or a bonus game has won a new star, after <see cref="OnLevelEnd"/> was told of none.</summary>
    void OnStarEarned();
}

/// <summary>Counts for achievements.</summary>
public interface IAchievementCounter
{
    /// <summary>Counts what a finished level adds.</summary>
    void AwardLevelAchievements();

    /// <summary>Counts what can be reached in the middle of a level.</summary>
    void ProcessGenericAchievements();
}

/// <summary>The live event.</summary>
public interface ILiveEvents
{
    bool IsCurrentLevelAnEventLevel();

    /// <summary>Pays for the puzzle that was just won for the first time; the map tells of it.</summary>
    void MarkPuzzleCompletedAndApplyReward();

    /// <summary>Whether the player is to hear of the event when he comes to the map. From then on he has.</summary>
    bool IsNews();
}

/// <summary>The shop.</summary>
public interface IShop
{
    /// <summary>A purchase is open: nothing is fired meanwhile.</summary>
    bool transactionInProgress { get; }
}

/// <summary>The places of the game at which a house ad may appear.</summary>
public interface IPlacements
{
    /// <summary>Asks for the house ad of a place in the game.</summary>
    void Request(string location);
}

/// <summary>Keeps every touch away.</summary>
public interface IInputBlocker
{
    /// <summary>While active, no touch reaches anything. It ends with the scene at the latest.</summary>
    void SetFullscreenInputBlockerActive(bool isActive);
}
