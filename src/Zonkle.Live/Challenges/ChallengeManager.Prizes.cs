namespace Zonkle.Live.Challenges;

/// <summary>The turns of the prize wheel that challenges earn.</summary>
public sealed partial class ChallengeManager
{
    /// <summary>So many challenges earn the first turn, and the second.</summary>
    public const int ChallengesForFirstSpin = 4;
    public const int ChallengesForSecondSpin = 6;

    public int GetSpinsRemaining()
    {
        int complete = GetCompleteChallengesCount();
        int earned = complete >= ChallengesForSecondSpin ? 2 : complete >= ChallengesForFirstSpin ? 1 : 0;
        return earned - Saved.GetChallengeSpinsToday();
    }

    public void ShowLootSpinner()
    {
        if (GetSpinsRemaining() <= 0) return;
        DateTime day = _cachedResetTime;
        WheelId wheel = Saved.GetChallengeSpinsToday() == 0 ? WheelId.DailyChallengeFirst : WheelId.DailyChallengeSecond;
        IPrizeWheel.Open(lootSpinnerTemplate, wheel, (reward, amount) => OnLootSpinnerDialogResult(reward, amount, day));
    }

    /// <param name="day">When the turn was earned: past midnight it costs none of the new day's.</param>
    private void OnLootSpinnerDialogResult(AdsMissionControl.AdsRewardType reward, int amount, DateTime day)
    {
        OnPrizeWon.Raise();
        Saved.ChangeTogether(() =>
        {
            AdsMissionControl.GrantToInventory(reward, amount);
            if (day == _cachedResetTime) Saved.RecordChallengeSpin();
        });
        OnChallengeSpin.Raise();
    }
}
