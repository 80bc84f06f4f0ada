/*
 * Lists the keys of the save file once, so that reading and writing can't drift apart. Visit hands
 * each field by reference to an abstract method for its kind; the subclass either copies the field
 * into the JSON or overwrites it from there. Text builds on TextOrNull for the fields that must
 * not stay null.
 */
using System.Diagnostics.CodeAnalysis;

namespace Zonkle.Progress.Save;

/// <summary>
/// The fields of the save file, each in one line for both directions: a <see cref="SaveFileWriter"/> takes them from
/// the data, a <see cref="SaveFileReader"/> puts them there. The last argument is what an absent key means, where
/// that isn't 0, false, "" or an empty list.
/// </summary>
internal abstract class SavedFields
{
    /// <summary>
    /// A field of PersistedData reaches the file only through a line here. The keys are the file's
    /// format and needn't match the field names, as with "boughtLifePack" and
    /// "participatedEventsBefore": changing a key makes the value in existing files count as
    /// absent.
    /// </summary>
    public void Visit(PersistedData data)
    {
        // A file without this key gives 5 lives; the writer ignores that argument and stores the
        // actual count.
        Number("lifeCount", ref data.lifeCount, 5);
        Number("coinBalance", ref data.coinBalance, 10);
        TextOrNull("nextLifeTime", ref data.nextLifeTime);
        Flag("isMonetizer", ref data.isMonetizer);
        Flag("boughtLifePack", ref data.boughtLifePacks);
        Flag("boughtPOLExtraBalls", ref data.boughtPOLExtraBalls);
        Flag("hasSentFBRequest", ref data.hasSentFBRequest);
        TextOrNull("playerID", ref data.playerID);
        TextOrNull("playerFBID", ref data.playerFBID);
        Number("roundID", ref data.roundID);
        Number("maxLevelPlayed", ref data.maxLevelPlayed);
        Text("crewGateName", ref data.crewGateName);
        Text("crewGateTimerEndTime", ref data.crewGateTimerEndTime);
        Flag("crewGateIsCompleted", ref data.crewGateIsCompleted);
        // Absent means true here, so a file without the key leaves notifications on.
        Flag("localNotificationEnabled", ref data.localNotificationEnabled, true);
        Flag("extraBallBoostEnabled", ref data.extraBallBoostEnabled);
        Text("lastReturnFlowTime", ref data.lastReturnFlowTime);
        // New data starts at 0: only files from before this key mean 5.
        Number("boostsUsedCount", ref data.boostsUsedCount, 5);
        Flag("unlimitedLivesActive", ref data.unlimitedLivesActive);
        Number("bossBattleCurrentSeriesIndex", ref data.bossBattleCurrentSeriesIndex);
        Number("masterHiredForSeries", ref data.masterHiredForSeries);
        Flag("hasCompletedAllAvailableContent", ref data.hasCompletedAllAvailableContent);
        Text("activeEvent", ref data.activeEvent);
        Text("eventOptInDate", ref data.eventOptInDate);
        Text("installDate", ref data.installDate);
        Number("lifetimePurchaseCount", ref data.lifetimePurchaseCount);
        Text("lastPurchaseDate", ref data.lastPurchaseDate);
        Records("levels", ref data.levels);
        Records("preferences", ref data.preferences);
        Records("inventory", ref data.inventory);
        Texts("crewGateFacebookIDs", ref data.crewGateFacebookIDs);
        Texts("acceptedRewards", ref data.acceptedRewards);
        Number("lifeReward", ref data.lifeReward);
        Records("lifeData", ref data.lifeData);
        Records("achievementsTrackingData", ref data.achievementsTrackingData);
        Records("challengeTrackingData", ref data.challengeTrackingData);
        Text("lastChallengeResetDate", ref data.lastChallengeResetDate);
        Number("challengeSpinsToday", ref data.challengeSpinsToday);
        Flag("hasSeenChallengeTutorial", ref data.hasSeenChallengeTutorial);
        Text("dailyChallengeConfiguration", ref data.dailyChallengeConfiguration);
        Texts("completedEvents", ref data.completedEvents);
        Flag("participatedEventsBefore", ref data.participatedEvents);
        // The field may be null and is written as such, but the reader treats null as absent, so
        // it comes back as "".
        TextOrNull("lastEventName", ref data.lastEventName, "");
        Number("EventBoostAvailability", ref data.eventBoostAvailability);
        Flag("hasShownMasterCreditTutorial", ref data.hasShownMasterCreditTutorial);
    }

    protected abstract void Number(string key, ref int field, int absent = 0);

    /// <summary>
    /// This overload has no default for absent, so a call with a long field must state one.
    /// </summary>
    protected abstract void Number(string key, ref long field, long absent);

    protected abstract void Flag(string key, ref bool field, bool absent = false);

    protected abstract void TextOrNull(string key, ref string? field, string? absent = null);

    protected abstract void Texts(string key, ref List<string> field);

    /// <summary>
    /// The new() constraint lets the reader create an empty record before filling it from its line.
    /// </summary>
    protected abstract void Records<T>(string key, ref List<T> field) where T : StringConstructable, new();

    /// <summary>
    /// Runs in both directions: on reading, an absent key gives ""; on writing, a null field goes
    /// out as null and is then set to "" in the data itself. The attribute tells the compiler that
    /// the field isn't null afterwards, so fields declared non-null can be passed.
    /// </summary>
    private void Text(string key, [NotNull] ref string? field)
    {
        TextOrNull(key, ref field, "");
        field ??= "";
    }
}
