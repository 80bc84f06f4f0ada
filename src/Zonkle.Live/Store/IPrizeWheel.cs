using Zonkle.Engine.Content;
using Zonkle.Progress.Ui;

using static Zonkle.Live.Store.AdsMissionControl;

namespace Zonkle.Live.Store;

/// <summary>The lists of prizes; the tunables know them by these names.</summary>
public enum WheelId { PreGame = 0, MoreLives = 1, MoreBalls = 2, MoreBomb = 3, MoreEggNet = 4, DailyChallengeFirst = 5, DailyChallengeSecond = 6 }

/// <summary>The prize wheel, as its callers see it.</summary>
public interface IPrizeWheel
{
    /// <summary>The player has seen what he has won.</summary>
    event Action<AdsRewardType, int>? OnClose;

    void SetWheelId(WheelId wheelId);

    /// <summary>Draws the prize on which the wheel is going to stop.</summary>
    (AdsRewardType Reward, int Quantity) Draw();

    /// <summary>Opens a wheel in front of everything.</summary>
    /// <param name="give">
    /// Gives the prize and takes the turn. Both are saved before the wheel is seen: whoever closes the game meanwhile
    /// neither loses the prize nor turns for another one.
    /// </param>
    /// <param name="shown">Runs when the player has seen the prize.</param>
    static void Open(Template template, WheelId wheelId, Action<AdsRewardType, int> give, Action<AdsRewardType, int> shown)
    {
        var wheel = DialogManager.SpawnDialog(template).Require<IPrizeWheel>();
        wheel.OnClose += shown;
        wheel.SetWheelId(wheelId);
        (AdsRewardType reward, int quantity) = wheel.Draw();
        PersistedDataManager.instance.ChangeTogether(() => give(reward, quantity));
    }
}
