/*
 * Holds the part of a player's progress that goes to the service, as plain public fields set to
 * what a new record starts with. The class checks nothing and derives nothing: whoever fills it
 * keeps the values in step with PersistedData. The one method gives the name of the bucket for
 * such a record.
 */
using Zonkle.Progress.Save.Calden;

namespace Zonkle.Progress.Save;

/// <summary>What the service keeps of a player: all but what belongs to one device. Its fields mean what they mean in <see cref="PersistedData"/>.</summary>
public sealed partial class PrivatePersistedData : PersistableData
{
    public const int CurrentSchemaVersion = 1;

    public int schemaVersion = CurrentSchemaVersion;
    public bool isMonetizer;
    public bool boughtLifePacks;
    public bool boughtPOLExtraBalls;
    public bool hasSentFBRequest;
    public string? playerFBID;
    public int roundID;
    public int maxLevelPlayed;
    public string crewGateName = "";
    public string crewGateTimerEndTime = "";
    public bool crewGateIsCompleted;
    public bool localNotificationEnabled = true;
    public bool extraBallBoostEnabled;
    public string lastReturnFlowTime = "";
    public int boostsUsedCount;
    public bool unlimitedLivesActive;
    public int bossBattleCurrentSeriesIndex;
    public int masterHiredForSeries;
    public bool hasCompletedAllAvailableContent;
    public List<PersistedLevelData> levels = [];
    public List<PersistedPreferenceData> preferences = [];
    public List<InventoryItemData> inventory = [];
    public List<string> crewGateFacebookIDs = [];
    public List<string> acceptedRewards = [];
    public List<PersistedLifeData> lifeData = [];
    public List<AchievementsTrackingData> achievementsTrackingData = [];
    public List<string> completedEvents = [];
    public bool participatedEvents;
    /// <summary>
    /// Unlike the other texts that start empty, this one may be null, so test it before use.
    /// </summary>
    public string? lastEventName = "";
    /// <summary>
    /// A new record starts with 10 coins, the same number SavedFields.Visit gives for an absent
    /// coinBalance key; change both together.
    /// </summary>
    public long coinBalance = 10;
    public string activeEvent = "";
    public string eventOptInDate = "";
    public string installDate = "";
    public int lifetimePurchaseCount;
    public string lastPurchaseDate = "";
    public string dailyChallengeConfiguration = "";
    public string lastChallengeResetDate = "";
    public bool hasSeenChallengeTutorial;
    public int challengeSpinsToday;
    public List<AchievementsTrackingData> challengeTrackingData = [];
    public int eventBoostAvailability;
    public bool hasShownMasterCreditTutorial;

    /// <summary>
    /// The name follows the class: renaming the class changes the bucket it asks for.
    /// </summary>
    public string getServerBucket() => nameof(PrivatePersistedData);
}
