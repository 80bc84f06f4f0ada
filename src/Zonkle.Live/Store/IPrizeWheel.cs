using static Zonkle.Live.Store.AdsMissionControl;

namespace Zonkle.Live.Store;

/// <summary>Which list of prizes; the tunables know them by these names.</summary>
public enum WheelId { PreGame = 0, MoreLives = 1, MoreBalls = 2, MoreBomb = 3, MoreEggNet = 4, DailyChallengeFirst = 5, DailyChallengeSecond = 6 }

/// <summary>The prize wheel, as those know it who let the player turn it.</summary>
public interface IPrizeWheel
{
    /// <summary>The wheel closes with a prize and its number.</summary>
    event Action<AdsRewardType, int>? OnClose;

    void SetWheelId(WheelId wheelId);

    /// <summary>Opens a wheel in front of everything; whoever opens it gives the player what he has won.</summary>
    static void Open(Template template, WheelId wheelId, Action<AdsRewardType, int> won)
    {
        var wheel = DialogManager.SpawnDialog(template).Require<IPrizeWheel>();
        wheel.OnClose += won;
        wheel.SetWheelId(wheelId);
    }
}
