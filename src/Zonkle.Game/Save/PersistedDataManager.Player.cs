namespace Zonkle.Game.Save;

/// <summary>Lives, coins, purchases, ids and small flags. Where a summary says so, callers must call Save themselves.</summary>
public sealed partial class PersistedDataManager
{
    // Lives and coins

    public int GetLifeCount() => data.lifeCount;

    /// <summary>When the next life is due while some are missing, in UTC.</summary>
    public DateTime GetNextLifeTime() => parsedNextLifeTime;

    public void RecordLifeData(int lifeCount, DateTime nextLifeTime)
    {
        data.SetLifeCount(lifeCount, nextLifeTime);
        parsedNextLifeTime = nextLifeTime;
        Save();
    }

    public long GetCoinBalance() => data.coinBalance;

    public void RecordCoinData(long amount)
    {
        data.coinBalance = amount;
        Save();
    }

    public bool GetUnlimitedLivesActive() => data.unlimitedLivesActive;

    public void SetUnlimitedLivesActive(bool active)
    {
        data.unlimitedLivesActive = active;
        Save();
    }

    /// <summary>The life reward that a social login already gave; 0 for none.</summary>
    public int GetLifeReward() => data.lifeReward;

    public void SetLifeReward(int lifeReward)
    {
        data.lifeReward = lifeReward;
        Save();
    }

    // Small flags

    public int GetBossBattleCurrentSeriesIndex() => data.bossBattleCurrentSeriesIndex;

    public void IncrementBossBattleCurrentSeriesIndex()
    {
        data.bossBattleCurrentSeriesIndex++;
        Save();
    }

    public void ClearBossBattleCurrentSeriesIndex()
    {
        data.bossBattleCurrentSeriesIndex = 0;
        Save();
    }

    public bool IsLocalNotificationEnabled() => data.localNotificationEnabled;

    public void SetLocalNotificationEnabled(bool enabled)
    {
        data.localNotificationEnabled = enabled;
        Save();
    }

    public string GetLastReturnFlowTime() => data.lastReturnFlowTime;

    public void SetLastReturnFlowTime(string time)
    {
        data.lastReturnFlowTime = time;
        Save();
    }

    public bool GetExtraBallBoostEnabled() => data.extraBallBoostEnabled;

    public void EnableExtraBallBoost()
    {
        data.extraBallBoostEnabled = true;
        Save();
    }

    public int GetBoostsUsedCount() => data.boostsUsedCount;

    /// <summary>Doesn't save.</summary>
    public void IncrementBoostsUsedCount() => data.boostsUsedCount++;

    /// <summary>Doesn't save.</summary>
    public void DecrementBoostsUsedCount() => data.boostsUsedCount--;

    public bool HasShownMasterCreditTutorial() => data.hasShownMasterCreditTutorial;

    /// <summary>Doesn't save.</summary>
    public void SetHasShownMasterCreditTutorial(bool val) => data.hasShownMasterCreditTutorial = val;

    public bool HasCompletedAllAvailableContent() => data.hasCompletedAllAvailableContent;

    /// <summary>Doesn't save.</summary>
    public void SetHasCompletedAllAvailableContent(bool val) => data.hasCompletedAllAvailableContent = val;

    // Ids and rewards

    public string GetPlayerID() => data.playerID ?? "";

    /// <summary>The social network's id of the player; null or "" for none.</summary>
    public string? GetFBID() => data.playerFBID;

    /// <summary>The id that the player goes by: that of the social network, if he has one.</summary>
    public string GetKnownID() => GetFBID() is { Length: > 0 } id ? id : GetPlayerID();

    public int IncrementRoundIDAndSave()
    {
        data.roundID++;
        Save();
        return data.roundID;
    }

    public bool IsRewardAccepted(string receipt) => data.acceptedRewards.Contains(receipt);

    public void MarkRewardAccepted(string receipt)
    {
        if (IsRewardAccepted(receipt)) return;
        data.acceptedRewards.Add(receipt);
        Save();
    }

    // Purchases and the first day

    public bool GetIsMonetizer() => data.isMonetizer;

    /// <summary>Doesn't save.</summary>
    public void RecordUserHasMonetized() => data.isMonetizer = true;

    public bool GetBoughtLifePacks() => data.boughtLifePacks;

    /// <summary>Doesn't save.</summary>
    public void RecordLifePacksPurchase() => data.boughtLifePacks = true;

    public bool GetBoughtPOLPurchase() => data.boughtPOLExtraBalls;

    /// <summary>Doesn't save.</summary>
    public void RecordPOLPurchase() => data.boughtPOLExtraBalls = true;

    public void RecordPurchase()
    {
        data.lifetimePurchaseCount++;
        data.lastPurchaseDate = SavedTime.ToText(Clock.UtcNow);
        Save();
    }

    public int GetLifetimePurchaseCount() => data.lifetimePurchaseCount;

    /// <summary>Whole days; -1 when nothing was bought.</summary>
    public int GetDaysSinceLastPurchase()
    {
        if (string.IsNullOrEmpty(data.lastPurchaseDate)) return -1;
        if (SavedTime.TryReadUtc(data.lastPurchaseDate, out DateTime date)) return (int)(Clock.UtcNow - date).TotalDays;
        data.lastPurchaseDate = "";
        Save();
        return -1;
    }

    /// <summary>Whole days; -1 when the date was not known, which sets it to now.</summary>
    public int GetDaysSinceInstall()
    {
        if (string.IsNullOrEmpty(data.installDate))
        {
            data.installDate = SavedTime.ToText(Clock.UtcNow);
            Save();
            return -1;
        }
        if (SavedTime.TryReadUtc(data.installDate, out DateTime date)) return (int)(Clock.UtcNow - date).TotalDays;
        ZDebug.LogError("Could not parse install date string " + data.installDate);
        data.installDate = "";
        Save();
        return -1;
    }

    public string GetInstallDateString() => data.installDate;

    public bool GetHasSentFBRequest() => data.hasSentFBRequest;

    /// <summary>Doesn't save.</summary>
    public void RecordUserHasSentFBRequest()
    {
        data.hasSentFBRequest = true;
        MetricsManager.Player.telemetry_fbs = true;
    }
}
