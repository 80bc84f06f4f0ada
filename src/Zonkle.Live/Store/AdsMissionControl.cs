using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;

namespace Zonkle.Live.Store;

/// <summary>Which rewarded videos may be offered, how often, and what they can win.</summary>
public sealed partial class AdsMissionControl : Component, ABTestable
{
    public enum AdsServingLocation { PointOfLose = 0, PreLevelStart = 1, LifeBankDialog = 2 }

    /// <summary>What can be won on the prize wheel; the tunables name them like this.</summary>
    public enum AdsRewardType
    {
        ExtraBalls = 0,
        ExtraGreenPegs = 1,
        SuperGuide = 2,
        RingOfFire = 3,
        ExtraPurplePegs = 4,
        RainbowBall = 5,
        ExtraLives = 6,
        TimeBombExtender = 7,
        EggNet = 8,

        // Plays with Masters, under the names by which the save file keeps them.
        CreditOrvik = 9,
        CreditKasso = 10,
        CreditMirel = 11,
        CreditZuffet = 12,
        CreditTavela = 13,
        CreditGumbrel = 14,
        CreditFizzet = 15,
        CreditRuckel = 16,
        CreditHummo = 17,
        CreditOriel = 18,

        RockIt = 19,
        ExtraBallsBoost = 20,
    }

    public event Action<VideoNews>? OnVideoNews;

    public void Tell(VideoNews news) => OnVideoNews.Raise(news);

    /// <summary>Gives the prize of a video in a level.</summary>
    public static void GrantReward(AdsRewardType type, int amount)
    {
        if (!Managers.InstanceInitialized())
        {
            ZDebug.LogError("GrantReward can only be used within levels");
            return;
        }
        if (type != AdsRewardType.ExtraBalls)
        {
            GrantToInventory(type, amount);
            return;
        }
        Managers.boardManager.AlterBallCount(amount);
        for (int i = 0; i < amount; i++) Managers.objectRegistry.primaryShooter.IncrementRemainingBalls();
    }

    /// <summary>Gives what can be won anywhere. Balls for the board become a boost for the next one.</summary>
    public static void GrantToInventory(AdsRewardType type, int amount)
    {
        switch (type)
        {
            case AdsRewardType.ExtraLives:
                LifeManager.instance.AddLives(amount);
                break;
            case AdsRewardType.ExtraBallsBoost:
                Give(Boost.BoostType.ExtraBalls, amount);
                break;
            case var _ when FindMaster(type) is not null:
                TryAwardMasterCredit(type, amount);
                break;
            default:
                Give(Enum.Parse<Boost.BoostType>(type.ToString()), amount);
                break;
        }
    }

    /// <summary>Gives plays with a Master; nothing for other rewards.</summary>
    public static void TryAwardMasterCredit(AdsRewardType type, int amount)
    {
        if (FindMaster(type) is null) return;
        PersistedDataManager.instance.ModifyInventoryItemCount(MasterPowersManager.MasterCreditInventoryCategory, type.ToString(), amount);
        PersistedDataManager.instance.Save();
    }

    /// <summary>The name of the Master whose plays a reward gives; null for other rewards.</summary>
    public static string? TryGetMasterNameFromRewardType(AdsRewardType type) => FindMaster(type)?.GetLocalizedName();

    /// <summary>The Master whose plays a reward gives; null for other rewards. Reward and saved item have the same name.</summary>
    public static MasterPower? FindMaster(AdsRewardType type) =>
        KnownMasters.All.FirstOrDefault(master => master.creditsStoreItemID != StoreItemID.Unknown && master.creditsStoreItemID.ToString() == type.ToString());

    private static void Give(Boost.BoostType boostType, int amount) =>
        SharedManagers.boostManager.GrantBoosts(boostType, amount, isSeeded: false, isFree: true);
}
