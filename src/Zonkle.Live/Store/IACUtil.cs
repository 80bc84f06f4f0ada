/*
 * Translates in two steps that can be chained: IACSKUToIdentifier turns a store SKU into a product
 * identifier, and GetItemAsBoost turns that into a boost. Both are plain lookups without state. A
 * SKU that isn't listed passes through the first step unchanged and ends as Unknown in the second,
 * unless the text is itself an identifier known there.
 */
using Zonkle.Game.Boosts;

namespace Zonkle.Live.Store;

/// <summary>What older receipts call things: store SKUs in both of their written forms, and the boosts behind products.</summary>
public static class IACUtil
{
    /// <summary>
    /// Goes only before the second column of the table: "com.qz.mtx.868283" is found, while
    /// "868283" alone or "com.qz.mtx.869112" is not.
    /// </summary>
    private const string Prefix = "com.qz.mtx.";

    /// <summary>
    /// The search takes the first entry that fits. When none does, it yields an entry whose
    /// ProductIdentifier is null, which is how the lookup knows to give the SKU back.
    /// </summary>
    private static readonly (string Bare, string Prefixed, string ProductIdentifier)[] Skus =
    [
        ("869112", "868283", "MoreLives_Single"),
        ("869655", "869656", "MoreBalls_Single"),
        ("869113", "868284", "MoreBallsPOL_Single"),
        ("869711", "869704", "MoreBallsPOL_Tier1"),
        ("869712", "869689", "MoreBallsPOL_Tier2"),
        ("869114", "868258", "ExtraPurplePeg_Single"),
        ("869115", "868259", "ExtraGreenPeg_Single"),
        ("869099", "868446", "TimeBombExtender_Single"),
        ("869713", "869690", "TimeBombExtender_Tier1"),
        ("869696", "869691", "TimeBombExtender_Tier2"),
        ("869101", "869092", "RingOfFire_Single"),
        ("869100", "869091", "SuperGuide_Single"),
        ("869116", "869082", "SuperMaster_Single"),
        ("869102", "869083", "RainbowBall_Single"),
        ("869117", "869093", "CrewGateA_Single"),
        ("869642", "869094", "CrewGateB_Single"),
        ("869643", "869664", "BossRebattle_Single"),
        ("869710", "869688", "EggNet_Single"),
        ("869697", "869705", "EggNet_Tier1"),
        ("869716", "869694", "EggNet_Tier2"),
    ];

    /// <summary>The product of a SKU like "869112" or "com.qz.mtx.868283"; a text that is neither comes back as it is.</summary>
    public static string IACSKUToIdentifier(string sku) =>
        Array.Find(Skus, entry => sku == entry.Bare || sku == Prefix + entry.Prefixed).ProductIdentifier ?? sku;

    /// <summary>
    /// Identifiers must match exactly. The tiers from the table have no case here, so
    /// "MoreBallsPOL_Tier1" gives Unknown; "UnlimitedLives_Single" and "Coins_Single" have no SKU
    /// in the table and match only when passed in as identifiers.
    /// </summary>
    public static Boost.BoostType GetItemAsBoost(string productIdentifier) => productIdentifier switch
    {
        "ExtraGreenPeg_Single" => Boost.BoostType.ExtraGreenPegs,
        "ExtraPurplePeg_Single" => Boost.BoostType.ExtraPurplePegs,
        "SuperMaster_Single" => Boost.BoostType.SuperMaster,
        "RainbowBall_Single" => Boost.BoostType.RainbowBall,
        "TimeBombExtender_Single" => Boost.BoostType.TimeBombExtender,
        "RingOfFire_Single" => Boost.BoostType.RingOfFire,
        "MoreBalls_Single" => Boost.BoostType.ExtraBalls,
        "SuperGuide_Single" => Boost.BoostType.SuperGuide,
        "MoreBallsPOL_Single" => Boost.BoostType.ExtraBallsPointOfLoss,
        "MoreLives_Single" => Boost.BoostType.ExtraLivesDeferred,
        "CrewGateA_Single" or "CrewGateB_Single" => Boost.BoostType.CrewGateDeferred,
        "EggNet_Single" => Boost.BoostType.EggNet,
        "UnlimitedLives_Single" => Boost.BoostType.UnlimitedLives,
        "Coins_Single" => Boost.BoostType.CoinsDeferred,
        _ => Boost.BoostType.Unknown,
    };
}
