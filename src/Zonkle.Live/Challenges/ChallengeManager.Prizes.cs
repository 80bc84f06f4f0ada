using Zonkle.Live.Store;

namespace Zonkle.Live.Challenges;

/// <summary>The turns of the prize wheel that challenges earn.</summary>
public sealed partial class ChallengeManager
{
    /// <summary>How many challenges earn the first turn, and how many the second. The text "ChallengeTutorialTextID" names the first number.</summary>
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
        IPrizeWheel.Open(lootSpinnerTemplate, wheel, (reward, amount) =>
        {
            OnPrizeWon.Raise();
            Saved.ChangeTogether(() =>
            {
                AdsMissionControl.GrantToInventory(reward, amount);
                // If a new day has begun meanwhile, a turn that was earned the day before costs none of the new ones.
                if (day == _cachedResetTime) Saved.RecordChallengeSpin();
            });
        }, (_, _) => OnChallengeSpin.Raise());
    }
}
