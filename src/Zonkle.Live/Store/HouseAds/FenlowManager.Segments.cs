/*
 * Fills the parameters of an advertisement request with facts about the device, the session and,
 * if targeted ads are enabled, the player. AddSegmentationParams is the entry: it asks for that
 * setting once, lets DescribePlay add progress, purchases and boosts, and then adds what is sent
 * in any case. LevelPromo supplies one of the play values from the current board or the map. All
 * values end up as culture-independent text in the dictionary that the caller passes in.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Live.Social;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>What the server hears of the player, so that it can choose. A player who doesn't want ads that suit him is not described.</summary>
public sealed partial class FenlowManager
{
    private const string BoostCategory = "Boosts";

    /// <summary>
    /// Parameter names beside the boosts whose inventory counts they carry. The names are what the
    /// server receives, so renaming a boost type must leave them alone.
    /// </summary>
    private static readonly (string Key, Boost.BoostType Boost)[] Held =
    [
        ("RingOfFire", Boost.BoostType.RingOfFire), ("GreenPegs", Boost.BoostType.ExtraGreenPegs), ("PurplePegs", Boost.BoostType.ExtraPurplePegs),
        ("SuperGuide", Boost.BoostType.SuperGuide), ("MoreBalls", Boost.BoostType.ExtraBalls),
    ];

    private static readonly (string Key, Boost.BoostType Boost)[] Used =
    [
        ("RingOfFireUsed", Boost.BoostType.RingOfFire), ("GreenPegsUsed", Boost.BoostType.ExtraGreenPegs), ("PurplePegsUsed", Boost.BoostType.ExtraPurplePegs),
        ("SuperGuideUsed", Boost.BoostType.SuperGuide), ("MoreBallsUsed", Boost.BoostType.ExtraBalls), ("MoreBallsPOLUsed", Boost.BoostType.ExtraBalls),
        ("BombsPOLUsed", Boost.BoostType.TimeBombExtender), ("EggNetsPOLUsed", Boost.BoostType.EggNet), ("BossRetryUsed", Boost.BoostType.BossBattleRetry),
    ];

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private void AddSegmentationParams(IDictionary<string, string> paramDict)
    {
        // Guards both the description of play and the player's id further down; whatever tells of
        // the person belongs behind it.
        bool isDescribed = ZibRevSDKManager.Instance.GetInternalTargetedAdsEnabled();
        if (isDescribed) DescribePlay(paramDict);
        // True for everybody of whom the server hears: for children, and before the age is known, nothing is sent.
        Add("AgeVerified", true);
        Add("TestDeviceParameter", false);
        Add("build", Platform.GetBundleVersion());
        if (isDescribed)
        {
            Add("uuid", ZonkleUtil.Instance.EncryptedPlayerId);
            Add("idtype", "idfv");
        }
        Add("FormFactor", Hardware.Model);
        Add("OSVersion", RuntimeInformation.OSDescription);
        Add("SessionTime", (Clock.UtcNow - _timeSessionStarted).Minutes);
        Add("TimeSinceAd", (Clock.UtcNow - _timeLastAdShown).Minutes);
        Add("Country", Platform.GetCurrentLocale());

        // Writes through the indexer, so a key that is already there is replaced rather than
        // causing an exception. The invariant culture keeps numbers the same in every language; a
        // bool becomes "True" or "False".
        void Add(string key, object value) => paramDict[key] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
    }

    private static void DescribePlay(IDictionary<string, string> paramDict)
    {
        LevelManager levels = SharedManagers.levelManager;
        // A furthest level index below 0 is raised to 0, so that the first level is described
        // instead of looking up a negative index.
        string scene = levels.GetLevelSceneName(Math.Max(levels.furthestLevelIndex, 0));
        Add("monetized", Saved.GetIsMonetizer());
        // False only on a board that has been won; on the map, without level managers, it is True.
        // The check comes first because boardManager may be read only within a level.
        Add("FailLstGame", !(Managers.InstanceInitialized() && Managers.boardManager.hasWon));
        Add("ConsecutiveLosses", Saved.GetLivesLostOnLevel(scene));
        Add("TotPrch", Saved.GetLifetimePurchaseCount());
        Add("CrewGate", levels.GetCrewGateIndexForLevel(Saved.GetCrewGateName()));
        Add("LstPlayLvl", Saved.GetMaxLevelPlayed());
        Add("FBConn", FacebookManager.IsFBLoggedIn());
        // A scene without a first level in its series stands for itself. When no kind can be told,
        // the key is left out rather than sent empty.
        if (LevelPromo(levels.GetFirstLevelInSeries(scene) ?? scene) is { } promo) Add("LevelPromo", promo);
        foreach ((string key, Boost.BoostType boost) in Held) Add(key, BoostManager.GetBoostInventoryCount(boost));
        // Uses are counted under the enum's name, so renaming a boost type would lose touch with
        // the saved counts.
        foreach ((string key, Boost.BoostType boost) in Used) Add(key, Saved.GetItemUsedCount(BoostCategory, boost.ToString()));
        Add("EventActive", SharedManagers.eventManager.IsEventAvailable());
        Add("EventOptIn", Saved.GetActiveEvent() != "");
        Add("LstPrchDays", Saved.GetDaysSinceLastPurchase());
        Add("DaysSinceInstall", Saved.GetDaysSinceInstall());

        void Add(string key, object value) => paramDict[key] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
    }

    /// <summary>What kind of level the player is at; null where there is neither a board nor the map.</summary>
    private static string? LevelPromo(string nextLevel)
    {
        if (Managers.InstanceInitialized())
        {
            // Within a level the objective being played decides, and nextLevel is ignored. Any
            // objective not listed counts as OrangePeg.
            return Managers.objectivesManager.GetPrimaryObjective() switch
            {
                StyleShotObjective => "StyleShot",
                EggHatcherObjective => "EggHatcher",
                DropTheThingObjective => "GemDrop",
                _ => "OrangePeg",
            };
        }
        if (!LevelManager.IsMetamapActiveScene()) return null;
        LevelInfo? level = SharedManagers.levelManager.levelNames.FirstOrDefault(level => level.sceneName == nextLevel);
        // A level missing from the list and a boss level both count as OrangePeg, whatever node
        // type the boss level has. The enum's name is the text sent, so it must stay in step with
        // the literals used for the board.
        return (level is null or { isBossLevel: true } ? MetaMapNodeType.OrangePeg : level.nodeType).ToString();
    }
}
