using System.Globalization;

namespace Zonkle.Progress.Save;

/// <summary>
/// Brings older save data to the current layout, one version at a time. Each step starts from new data and takes over
/// what it names; the rest starts afresh.
/// </summary>
public static class PersistedDataMigrator
{
    /// <summary>The layout of the game's first saves.</summary>
    public const int OldestVersion = 2;

    private const int ExpectedSaveDataVersion = JSONDataPersistor.CurrentSchemaVersion;

    /// <summary>The two levels that held a crew gate in version 2, and the last level there was.</summary>
    private const string EarlierGate = "level016", LaterGate = "level031";
    private const int LastLevelOfV2 = 31, LevelOfEarlierGate = 16;

    private const string LastLevelOfV4 = "level090c";

    /// <exception cref="InvalidDataException">The data has a version that never was.</exception>
    public static PersistedData Migrate(PersistedData data)
    {
        while (data.schemaVersion < ExpectedSaveDataVersion)
        {
            data = data.schemaVersion switch
            {
                2 => MigrateFromV2ToV3(data),
                3 => MigrateFromV3ToV4(data),
                4 => MigrateFromV4ToV5(data),
                _ => throw new InvalidDataException("Unknown save data version: " + data.schemaVersion),
            };
        }
        return data;
    }

    /// <summary>The way that data of a version has gone to the current layout.</summary>
    public static PersistedDataManager.MIGRATION_STATUS GetStatus(int version) => version >= ExpectedSaveDataVersion
        ? PersistedDataManager.MIGRATION_STATUS.ExistingUser
        : Enum.Parse<PersistedDataManager.MIGRATION_STATUS>($"V{version}ToV{ExpectedSaveDataVersion}User");

    private static PersistedData MigrateFromV2ToV3(PersistedData old)
    {
        PersistedData data = TakeOver(old, 3);
        data.levels = Copy(old.levels.FindAll(WasInV2), level => level.Clone());
        if (old.maxLevelPlayed < LevelOfEarlierGate) return data;

        // Whoever had come past a gate finds it open.
        data.crewGateName = old.maxLevelPlayed > LastLevelOfV2 ? LaterGate : EarlierGate;
        data.crewGateIsCompleted = true;
        data.maxLevelPlayed = Math.Min(old.maxLevelPlayed, LastLevelOfV2);
        return data;
    }

    private static PersistedData MigrateFromV3ToV4(PersistedData old)
    {
        PersistedData data = TakeOver(old, 4);
        TakeOverGateAndPurchases(data, old);
        return data;
    }

    private static PersistedData MigrateFromV4ToV5(PersistedData old)
    {
        PersistedData data = TakeOver(old, 5);
        TakeOverGateAndPurchases(data, old);
        data.hasCompletedAllAvailableContent = old.levels.Exists(level => level is { name: LastLevelOfV4, maxScore: > 0 });
        return data;
    }

    private static PersistedData TakeOver(PersistedData old, int version)
    {
        var data = new PersistedData
        {
            schemaVersion = version,
            lifeCount = old.lifeCount,
            coinBalance = old.coinBalance,
            isMonetizer = old.isMonetizer,
            hasSentFBRequest = old.hasSentFBRequest,
            playerID = old.playerID,
            playerFBID = old.playerFBID,
            roundID = old.roundID,
            maxLevelPlayed = old.maxLevelPlayed,
            localNotificationEnabled = old.localNotificationEnabled,
            extraBallBoostEnabled = old.extraBallBoostEnabled,
            lastReturnFlowTime = old.lastReturnFlowTime,
            boostsUsedCount = old.boostsUsedCount,
            levels = Copy(old.levels, level => level.Clone()),
            preferences = Copy(old.preferences, preference => preference.Clone()),
            inventory = Copy(old.inventory, item => item.Clone()),
        };
        if (string.IsNullOrEmpty(data.playerID) || data.playerID == PersistedData.UnknownPlayerID)
            data.playerID = ZonkleUtil.Instance.EncryptedPlayerId;
        return data;
    }

    private static void TakeOverGateAndPurchases(PersistedData data, PersistedData old)
    {
        data.boughtLifePacks = old.boughtLifePacks;
        data.boughtPOLExtraBalls = old.boughtPOLExtraBalls;
        data.crewGateName = old.crewGateName;
        data.crewGateIsCompleted = old.crewGateIsCompleted;
        data.crewGateTimerEndTime = old.crewGateTimerEndTime;
    }

    /// <summary>Names were "level" and three digits, with letters behind them for parts of a level.</summary>
    private static bool WasInV2(PersistedLevelData level) =>
        level.name is { Length: >= 8 } name
        && int.TryParse(name.AsSpan(5, 3), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number)
        && number is >= 1 and <= LastLevelOfV2;

    private static List<T> Copy<T>(List<T> records, Converter<T, T> clone) => records.ConvertAll(clone);
}
