using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save;

/// <summary>
/// Everything the player owns and has done. Only <see cref="PersistedDataManager"/> changes the live one. Fields bear
/// the names under which save files and the cloud know them.
/// </summary>
public sealed partial class PersistedData
{
    /// <summary>A player id that stands for none; loading replaces it.</summary>
    public const string UnknownPlayerID = "Unknown";

    /// <summary>What a new player has.</summary>
    public const int FirstLifeCount = 5;

    public int schemaVersion;
    public int lifeCount = FirstLifeCount;
    public long coinBalance = 10;
    public string? nextLifeTime;
    public bool isMonetizer;
    public bool boughtLifePacks;
    public bool boughtPOLExtraBalls;
    public bool hasSentFBRequest;
    public string? playerID = ZonkleUtil.Instance.EncryptedPlayerId;
    public string? playerFBID;
    public string? playerFBToken;

    /// <summary>Held for this run only; neither saved nor sent.</summary>
    public string? appleID;

    /// <summary>Running number that telemetry events carry.</summary>
    public int roundID;

    /// <summary>One more than the position in the level list of the furthest level started.</summary>
    public int maxLevelPlayed;

    public string crewGateName = "";
    public string crewGateTimerEndTime = "";
    public bool crewGateIsCompleted;
    public bool localNotificationEnabled = true;
    public bool extraBallBoostEnabled;
    public string lastReturnFlowTime = "";

    /// <summary>Boosts switched on minus boosts switched off again.</summary>
    public int boostsUsedCount;

    /// <summary>The life reward that a social login already gave.</summary>
    public int lifeReward;

    public bool unlimitedLivesActive;
    public int bossBattleCurrentSeriesIndex;

    /// <summary>The number of the Master whom the player has hired for that series; 0 for nobody.</summary>
    public int masterHiredForSeries;

    public bool hasCompletedAllAvailableContent;
    public string dailyChallengeConfiguration = "";
    public string lastChallengeResetDate = "";
    public bool hasSeenChallengeTutorial;
    public int challengeSpinsToday;
    public List<AchievementsTrackingData> challengeTrackingData = [];
    public List<PersistedLevelData> levels = [];
    public List<PersistedPreferenceData> preferences = [];
    public List<InventoryItemData> inventory = [];

    /// <summary>Friends who helped to open the current gate.</summary>
    public List<string> crewGateFacebookIDs = [];

    /// <summary>Receipts of rewards already granted.</summary>
    public List<string> acceptedRewards = [];

    public List<PersistedLifeData> lifeData = [];
    public List<AchievementsTrackingData> achievementsTrackingData = [];
    public List<string> completedEvents = [];
    public bool participatedEvents;
    public string? lastEventName = "";
    public string activeEvent = "";
    public string eventOptInDate = "";
    public string installDate = "";
    public int lifetimePurchaseCount;
    public string lastPurchaseDate = "";
    public int eventBoostAvailability;
    public bool hasShownMasterCreditTutorial;

    /// <summary>The save file as it was read. What only a later version of the game knows of it is written back.</summary>
    internal JsonMap? file;

    /// <summary>Brings this player's entry among the lives of all players up to date.</summary>
    public void SyncPersistedLifeData()
    {
        PersistedLifeData? own = lifeData.Find(life => life.playerID == playerID);
        if (own is null) lifeData.Add(own = new PersistedLifeData { playerID = playerID });
        own.lifeCount = lifeCount;
    }

    public void SetLifeCount(int lifeCount, DateTime nextLifeTime)
    {
        this.lifeCount = lifeCount;
        this.nextLifeTime = SavedTime.ToText(nextLifeTime);
        SyncPersistedLifeData();
    }
}
