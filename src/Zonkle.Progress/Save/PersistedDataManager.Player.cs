namespace Zonkle.Progress.Save;

/// <summary>Lives, coins, purchases, ids and small flags. Where a summary says so, callers must call Save themselves.</summary>
public sealed partial class PersistedDataManager
{
    // Lives and coins

    public int GetLifeCount() => _data.lifeCount;

    /// <summary>When the next life is due while some are missing, in UTC.</summary>
    public DateTime GetNextLifeTime() => _parsedNextLifeTime;

    public void RecordLifeData(int lifeCount, DateTime nextLifeTime)
    {
        _data.SetLifeCount(lifeCount, nextLifeTime);
        _parsedNextLifeTime = nextLifeTime;
        Save();
    }

    public long GetCoinBalance() => _data.coinBalance;

    public void RecordCoinData(long amount)
    {
        _data.coinBalance = amount;
        Save();
    }

    public bool GetUnlimitedLivesActive() => _data.unlimitedLivesActive;

    public void SetUnlimitedLivesActive(bool active)
    {
        _data.unlimitedLivesActive = active;
        Save();
    }

    /// <summary>The life reward that a social login already gave; 0 for none.</summary>
    public int GetLifeReward() => _data.lifeReward;

    public void SetLifeReward(int lifeReward)
    {
        _data.lifeReward = lifeReward;
        Save();
    }

    // Small flags

    public int GetBossBattleCurrentSeriesIndex() => _data.bossBattleCurrentSeriesIndex;

    public void IncrementBossBattleCurrentSeriesIndex() => SetBossBattleCurrentSeriesIndex(GetBossBattleCurrentSeriesIndex() + 1);

    public void ClearBossBattleCurrentSeriesIndex() => SetBossBattleCurrentSeriesIndex(0);

    public void SetBossBattleCurrentSeriesIndex(int index)
    {
        _data.bossBattleCurrentSeriesIndex = index;
        Save();
    }

    /// <summary>The number of the Master whom the player has hired for the current series; 0 for nobody.</summary>
    public int GetMasterHiredForSeries() => _data.masterHiredForSeries;

    public void SetMasterHiredForSeries(int master)
    {
        _data.masterHiredForSeries = master;
        Save();
    }

    public bool IsLocalNotificationEnabled() => _data.localNotificationEnabled;

    public void SetLocalNotificationEnabled(bool enabled)
    {
        _data.localNotificationEnabled = enabled;
        Save();
    }

    public string GetLastReturnFlowTime() => _data.lastReturnFlowTime;

    public void SetLastReturnFlowTime(string time)
    {
        _data.lastReturnFlowTime = time;
        Save();
    }

    public bool GetExtraBallBoostEnabled() => _data.extraBallBoostEnabled;

    public void EnableExtraBallBoost()
    {
        _data.extraBallBoostEnabled = true;
        Save();
    }

    public int GetBoostsUsedCount() => _data.boostsUsedCount;

    /// <summary>Doesn't save.</summary>
    public void IncrementBoostsUsedCount() => _data.boostsUsedCount++;

    /// <summary>Doesn't save.</summary>
    public void DecrementBoostsUsedCount() => _data.boostsUsedCount--;

    public bool HasShownMasterCreditTutorial() => _data.hasShownMasterCreditTutorial;

    /// <summary>Doesn't save.</summary>
    public void SetHasShownMasterCreditTutorial(bool val) => _data.hasShownMasterCreditTutorial = val;

    public bool HasCompletedAllAvailableContent() => _data.hasCompletedAllAvailableContent;

    /// <summary>Doesn't save.</summary>
    public void SetHasCompletedAllAvailableContent(bool val) => _data.hasCompletedAllAvailableContent = val;

    // Ids and rewards

    public string GetPlayerID() => _data.playerID ?? "";

    /// <summary>The social network's id of the player; null or "" for none.</summary>
    public string? GetFBID() => _data.playerFBID;

    /// <summary>The id that the player goes by: that of the social network, if he has one.</summary>
    public string GetKnownID() => GetFBID() is { Length: > 0 } id ? id : GetPlayerID();

    public int IncrementRoundIDAndSave()
    {
        _data.roundID++;
        Save();
        return _data.roundID;
    }

    public bool IsRewardAccepted(string receipt) => _data.acceptedRewards.Contains(receipt);

    public void MarkRewardAccepted(string receipt)
    {
        if (IsRewardAccepted(receipt)) return;
        _data.acceptedRewards.Add(receipt);
        Save();
    }

    /// <summary>Forgets the receipt of a reward that nobody can ask for again.</summary>
    public void ForgetReward(string receipt)
    {
        if (_data.acceptedRewards.Remove(receipt)) Save();
    }

    // Purchases and the first day

    public bool GetIsMonetizer() => _data.isMonetizer;

    /// <summary>Doesn't save.</summary>
    public void RecordUserHasMonetized() => _data.isMonetizer = true;

    public bool GetBoughtLifePacks() => _data.boughtLifePacks;

    /// <summary>Doesn't save.</summary>
    public void RecordLifePacksPurchase() => _data.boughtLifePacks = true;

    public bool GetBoughtPOLPurchase() => _data.boughtPOLExtraBalls;

    /// <summary>Doesn't save.</summary>
    public void RecordPOLPurchase() => _data.boughtPOLExtraBalls = true;

    public void RecordPurchase()
    {
        _data.lifetimePurchaseCount++;
        _data.lastPurchaseDate = SavedTime.ToText(Clock.UtcNow);
        Save();
    }

    public int GetLifetimePurchaseCount() => _data.lifetimePurchaseCount;

    /// <summary>Whole days; -1 when nothing was bought.</summary>
    public int GetDaysSinceLastPurchase()
    {
        if (string.IsNullOrEmpty(_data.lastPurchaseDate)) return -1;
        if (SavedTime.TryReadUtc(_data.lastPurchaseDate, out DateTime date)) return (int)(Clock.UtcNow - date).TotalDays;
        _data.lastPurchaseDate = "";
        Save();
        return -1;
    }

    /// <summary>Whole days; -1 when the date was not known, which sets it to now.</summary>
    public int GetDaysSinceInstall()
    {
        if (string.IsNullOrEmpty(_data.installDate))
        {
            _data.installDate = SavedTime.ToText(Clock.UtcNow);
            Save();
            return -1;
        }
        if (SavedTime.TryReadUtc(_data.installDate, out DateTime date)) return (int)(Clock.UtcNow - date).TotalDays;
        ZDebug.LogError("Could not parse install date string " + _data.installDate);
        _data.installDate = "";
        Save();
        return -1;
    }

    public string GetInstallDateString() => _data.installDate;

    public bool GetHasSentFBRequest() => _data.hasSentFBRequest;

    /// <summary>Doesn't save.</summary>
    public void RecordUserHasSentFBRequest() => _data.hasSentFBRequest = true;
}
