/*
 * Reconciles the player's record with the service's in a three-way merge, where the last
 * successful save shows which side has changed a value. ResolveDataCallback runs the whole merge,
 * writes the result into attempted and returns that same object. Progress such as levels and
 * scores takes the better of both; values that may also go down, such as coins and lives, pass
 * through Choose or Newer, which need the last save. The helpers reuse records and lists of the
 * service's copy and change some of them, so neither copy is afterwards what it was.
 */
using Zonkle.Progress.Tunables;

namespace Zonkle.Progress.Save;

/// <summary>Makes one record of the copies of two computers: nobody loses what he has won on either.</summary>
public sealed partial class PrivatePersistedData
{
    /// <summary>
    /// The tunable is asked at each use. Only the exact text "server authoritative" lets the
    /// service's inventory, coins and unlimited lives replace the player's own; the default and
    /// other texts merge them.
    /// </summary>
    private static bool IsServerAuthoritative => ServerTunablesManager.QueryString("inventoryMergeMethod", "merge-max") == "server authoritative";

    /// <summary>
    /// Merges the service's copy into the player's own, which is the result. What only one side has changed since the
    /// last save from here is taken from that side, even if it has become less: something was spent.
    /// </summary>
    public static PrivatePersistedData ResolveDataCallback(PrivatePersistedData lastSuccessfulSave, PrivatePersistedData attempted, PrivatePersistedData onServer)
    {
        // Kept from before the merge, since maxLevelPlayed is overwritten below while TellMerge
        // and the check for completed content still need the player's own level.
        int localLevel = attempted.maxLevelPlayed;
        attempted.schemaVersion = Math.Max(attempted.schemaVersion, onServer.schemaVersion);
        attempted.isMonetizer |= onServer.isMonetizer;
        attempted.boughtLifePacks |= onServer.boughtLifePacks;
        attempted.boughtPOLExtraBalls |= onServer.boughtPOLExtraBalls;
        attempted.hasSentFBRequest |= onServer.hasSentFBRequest;
        attempted.roundID = Math.Max(attempted.roundID, onServer.roundID);
        attempted.maxLevelPlayed = Math.Max(localLevel, onServer.maxLevelPlayed);
        attempted.localNotificationEnabled |= onServer.localNotificationEnabled;
        attempted.hasShownMasterCreditTutorial |= onServer.hasShownMasterCreditTutorial;
        PersistedDataManager.instance.TellMerge(localLevel, onServer.maxLevelPlayed);

        MergeLevels(attempted, onServer);
        MergeLives(lastSuccessfulSave, attempted, onServer);
        // attempted is source and target at once here, so the method has to read an own value
        // before it writes over it.
        MergeCrewGateData(attempted, onServer, attempted);
        // The flag goes with the level reached: with 40 here and 60 on the service the service's
        // flag counts; at equal levels the own one stays.
        if (onServer.maxLevelPlayed > localLevel) attempted.hasCompletedAllAvailableContent = onServer.hasCompletedAllAvailableContent;

        bool isServers = IsServerAuthoritative;
        attempted.inventory = MergeInventoryItemData(attempted.inventory, onServer.inventory, lastSuccessfulSave.inventory);
        // With 100 coins at the last save, 70 here and 100 on the service, 70 remain. With 70 here
        // and 150 there both have changed, and the larger, 150, counts.
        attempted.coinBalance = isServers ? onServer.coinBalance : Choose(lastSuccessfulSave.coinBalance, attempted.coinBalance, onServer.coinBalance, Math.Max);
        attempted.unlimitedLivesActive = isServers
            ? onServer.unlimitedLivesActive
            : Newer(lastSuccessfulSave.unlimitedLivesActive, attempted.unlimitedLivesActive, onServer.unlimitedLivesActive);

        MergeAchievementsTrackingData(attempted, onServer, attempted);
        MergeChallengeData(attempted, onServer, attempted);
        attempted.acceptedRewards = MergeStringLists(attempted.acceptedRewards, onServer.acceptedRewards);
        attempted.completedEvents = MergeStringLists(attempted.completedEvents, onServer.completedEvents);
        attempted.participatedEvents |= onServer.participatedEvents;

        attempted.lastEventName = Newer(lastSuccessfulSave.lastEventName, attempted.lastEventName, onServer.lastEventName);
        attempted.preferences = MergePreferences(lastSuccessfulSave.preferences, attempted.preferences, onServer.preferences);
        // A count of 3 at the last save, 5 here and 4 on the service becomes 4: when both have
        // changed, Newer takes the service's, not the larger.
        attempted.boostsUsedCount = Newer(lastSuccessfulSave.boostsUsedCount, attempted.boostsUsedCount, onServer.boostsUsedCount);
        attempted.bossBattleCurrentSeriesIndex = Newer(lastSuccessfulSave.bossBattleCurrentSeriesIndex, attempted.bossBattleCurrentSeriesIndex, onServer.bossBattleCurrentSeriesIndex);
        attempted.masterHiredForSeries = Newer(lastSuccessfulSave.masterHiredForSeries, attempted.masterHiredForSeries, onServer.masterHiredForSeries);
        attempted.activeEvent = Newer(lastSuccessfulSave.activeEvent, attempted.activeEvent, onServer.activeEvent);
        attempted.eventOptInDate = Newer(lastSuccessfulSave.eventOptInDate, attempted.eventOptInDate, onServer.eventOptInDate);
        attempted.installDate = onServer.installDate;
        attempted.lifetimePurchaseCount = Newer(lastSuccessfulSave.lifetimePurchaseCount, attempted.lifetimePurchaseCount, onServer.lifetimePurchaseCount);
        attempted.lastPurchaseDate = Newer(lastSuccessfulSave.lastPurchaseDate, attempted.lastPurchaseDate, onServer.lastPurchaseDate);
        attempted.eventBoostAvailability = Newer(lastSuccessfulSave.eventBoostAvailability, attempted.eventBoostAvailability, onServer.eventBoostAvailability);
        return attempted;
    }

    /// <summary>The gate farther along the way counts; at the same one the better state of both.</summary>
    public static void MergeCrewGateData(PrivatePersistedData attempted, PrivatePersistedData onServer, PrivatePersistedData newSave)
    {
        LevelManager levels = SharedManagers.levelManager;
        int server = levels.GetCrewGateIndexForLevel(onServer.crewGateName), local = levels.GetCrewGateIndexForLevel(attempted.crewGateName);
        // An own index of -1 gives way even if the service's is -1 too. If the own gate is ahead,
        // neither branch writes, so newSave must hold that gate already, as attempted itself does.
        if (local < server || local == -1)
        {
            newSave.crewGateName = onServer.crewGateName;
            newSave.crewGateTimerEndTime = onServer.crewGateTimerEndTime;
            newSave.crewGateIsCompleted = onServer.crewGateIsCompleted;
            newSave.crewGateFacebookIDs = onServer.crewGateFacebookIDs;
        }
        else if (local == server)
        {
            newSave.crewGateIsCompleted = attempted.crewGateIsCompleted || onServer.crewGateIsCompleted;
            if (newSave.crewGateIsCompleted)
            {
                newSave.crewGateTimerEndTime = "";
                newSave.crewGateFacebookIDs = [];
                return;
            }
            SavedTime.TryReadUtc(onServer.crewGateTimerEndTime, out DateTime serverEnd);
            SavedTime.TryReadUtc(attempted.crewGateTimerEndTime, out DateTime localEnd);
            newSave.crewGateTimerEndTime = serverEnd < localEnd ? onServer.crewGateTimerEndTime : attempted.crewGateTimerEndTime;
            // The longer list is taken whole, the two aren't joined; at equal length the own one
            // stays.
            newSave.crewGateFacebookIDs = onServer.crewGateFacebookIDs.Count > attempted.crewGateFacebookIDs.Count ? onServer.crewGateFacebookIDs : attempted.crewGateFacebookIDs;
        }
    }

    /// <summary>The later day's tasks count; on the same day what was done on both.</summary>
    public static void MergeChallengeData(PrivatePersistedData attempted, PrivatePersistedData onServer, PrivatePersistedData newSave)
    {
        bool hasLocal = SavedTime.TryReadLocal(attempted.lastChallengeResetDate, out DateTime localDay);
        // An unreadable date on the service or a later own day leaves newSave untouched. If only
        // the own date is unreadable, the service's day wins.
        if (!SavedTime.TryReadLocal(onServer.lastChallengeResetDate, out DateTime serverDay) || (hasLocal && serverDay < localDay)) return;
        bool isSameDay = hasLocal && serverDay == localDay;
        newSave.challengeTrackingData = isSameDay ? MergeCounters(attempted.challengeTrackingData, onServer.challengeTrackingData) : onServer.challengeTrackingData;
        // On the same day 3 spins here and 5 there make 5; if the service's day is later, its
        // number counts alone, even if it is smaller.
        newSave.challengeSpinsToday = isSameDay ? Math.Max(attempted.challengeSpinsToday, onServer.challengeSpinsToday) : onServer.challengeSpinsToday;
        newSave.hasSeenChallengeTutorial = onServer.hasSeenChallengeTutorial || (isSameDay && attempted.hasSeenChallengeTutorial);
        newSave.dailyChallengeConfiguration = onServer.dailyChallengeConfiguration;
        newSave.lastChallengeResetDate = onServer.lastChallengeResetDate;
    }

    public static void MergeAchievementsTrackingData(PrivatePersistedData attempted, PrivatePersistedData onServer, PrivatePersistedData newSave) =>
        newSave.achievementsTrackingData = MergeCounters(attempted.achievementsTrackingData, onServer.achievementsTrackingData);

    /// <summary>What only this computer knows comes first, then everything that the service knows.</summary>
    public static List<InventoryItemData> MergeInventoryItemData(
        List<InventoryItemData> newSave, List<InventoryItemData> onServer, List<InventoryItemData> lastSuccessfulSave)
    {
        if (IsServerAuthoritative) return onServer;
        // The list is a copy, so that removing items below leaves the caller's list whole; the
        // items in it are shared.
        List<InventoryItemData> result = [.. newSave];
        foreach (InventoryItemData item in onServer)
        {
            InventoryItemData? own = result.Find(known => known.category == item.category && known.type == item.type);
            if (own is not null) result.Remove(own);
            InventoryItemData merged = own is null ? item : InventoryItemData.Merge(own, item);
            if (own is not null)
            {
                // An item missing from the last save counts as 0 there. With 5 then, 3 here and 5
                // on the service the count is 3; with 0, 2 and 4 it is 4.
                int last = lastSuccessfulSave.Find(known => known.category == item.category && known.type == item.type)?.count ?? 0;
                merged.count = Choose(last, own.count, item.count, Math.Max);
                foreach (string level in (own.extraSeeded ?? "").Split('_', StringSplitOptions.RemoveEmptyEntries)) merged.RecordExtraSeeded(level);
            }
            result.Add(merged);
        }
        return result;
    }

    /// <summary>The value of the side that has changed it; the service's if both have.</summary>
    private static T Newer<T>(T last, T own, T onServer) => Choose(last, own, onServer, static (_, theirs) => theirs);

    /// <summary>
    /// If neither side has changed, the first case returns the service's equal value. T needs
    /// equality by value: without it, a copy with the same content counts as changed.
    /// </summary>
    private static T Choose<T>(T last, T own, T onServer, Func<T, T, T> whenBothChanged) =>
        Equals(own, last) ? onServer : Equals(onServer, last) ? own : whenBothChanged(own, onServer);

    /// <summary>
    /// The service's list comes first and sets the order. Own preferences that it lacks are added
    /// only if they are on; one that is off is dropped, and reads false like a name never stored.
    /// </summary>
    private static List<PersistedPreferenceData> MergePreferences(
        List<PersistedPreferenceData> last, List<PersistedPreferenceData> own, List<PersistedPreferenceData> onServer)
    {
        List<PersistedPreferenceData> merged = onServer.FindAll(static preference => preference.key is not null).ConvertAll(theirs =>
        {
            PersistedPreferenceData? known = Find(last), mine = Find(own);
            // The own value counts only if the last save has the key and the service still holds
            // the value from then. With true then, false here and true there the result is false.
            return known is not null && mine is not null && known.value == theirs.value ? mine : theirs;

            PersistedPreferenceData? Find(List<PersistedPreferenceData> list) => list.Find(preference => preference.key == theirs.key);
        });
        // The service has never heard of preferences that were first switched on here.
        return [.. merged, .. own.FindAll(mine => mine.value && !merged.Exists(theirs => theirs.key == mine.key))];
    }

    /// <summary>
    /// Union drops duplicates and puts the own entries first; an entry removed on one side comes
    /// back if the other still has it.
    /// </summary>
    public static List<string> MergeStringLists(List<string> attempted, List<string> onServer) => [.. attempted.Union(onServer)];

    private static List<AchievementsTrackingData> MergeCounters(List<AchievementsTrackingData> attempted, List<AchievementsTrackingData> onServer)
    {
        // Clones are raised below, so that neither input's counters change.
        List<AchievementsTrackingData> merged = attempted.ConvertAll(static counter => counter.Clone());
        foreach (AchievementsTrackingData counter in onServer)
        {
            // The larger value counts, since a sum would count shared progress twice: 4 here and 7
            // there make 7.
            if (merged.Find(known => known.key == counter.key) is { } known) known.value = Math.Max(known.value, counter.value);
            else merged.Add(counter.Clone());
        }
        return merged;
    }

    private static void MergeLevels(PrivatePersistedData attempted, PrivatePersistedData onServer)
    {
        var levels = new Dictionary<string, PersistedLevelData>();
        foreach (PersistedLevelData level in attempted.levels) levels[level.name!] = level;
        foreach (PersistedLevelData level in onServer.levels)
        {
            // The service's record takes over what is better in the own one and replaces it: 9000
            // points and 2 stars here, 8000 and 3 there become 9000 and 3.
            if (levels.TryGetValue(level.name!, out PersistedLevelData? own)) level.Merge(own);
            levels[level.name!] = level;
        }
        attempted.levels = [.. levels.Values.OrderBy(static level => level.name, StringComparer.Ordinal)];
    }

    /// <summary>Each device has lives of its own; the service's list of all others counts.</summary>
    private static void MergeLives(PrivatePersistedData lastSuccessfulSave, PrivatePersistedData attempted, PrivatePersistedData onServer)
    {
        string device = PersistedDataManager.instance.GetPlayerID();
        List<PersistedLifeData> lives = [.. onServer.lifeData];
        if (FindOwn(attempted) is { } own)
        {
            // Without a record in the last save, FirstLifeCount stands in as the count to compare
            // with. With 5 lives then, 3 here and 5 on the service, 3 remain, so lost lives don't
            // come back through a merge.
            int last = FindOwn(lastSuccessfulSave)?.lifeCount ?? PersistedData.FirstLifeCount;
            if (FindOwn(onServer) is { } known) known.lifeCount = Choose(last, own.lifeCount, known.lifeCount, Math.Max);
            else lives.Add(own);
        }
        attempted.lifeData = lives;

        PersistedLifeData? FindOwn(PrivatePersistedData copy) => copy.lifeData.Find(life => life.playerID == device);
    }
}
