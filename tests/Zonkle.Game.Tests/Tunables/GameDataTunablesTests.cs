/*
 * Checks how the static queries of GameDataTunables read shot counts, boosts, shares, message
 * limits, bundles and offers, and what they make of malformed values. Load wraps a piece of JSON
 * as the game data of the packaged document and adds a manager that takes it up; queries made
 * after that answer from it. The network is off, so no remote copy replaces the document.
 */
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Tests.Tunables;

public sealed class GameDataTunablesTests : IDisposable
{
    private readonly TestGame _game = new(hasOwnContent: true);

    public GameDataTunablesTests() => Platform.Use(new TestDevice { Network = EPlatform_Network_Status.Network_Status_None });

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Text is accepted if it holds a whole number, even with a space behind it, and 12.0 counts as
    /// whole. 12.5 is not rounded. 2000000000 would fit an int but is still refused, so there is an
    /// upper limit as well as a lower one of 1.
    /// </summary>
    [Theory]
    [InlineData("12", 12)]
    [InlineData("12.0", 12)]
    [InlineData("\"12 \"", 12)]
    [InlineData("\"twelve\"", null)]
    [InlineData("12.5", null)]
    [InlineData("1", 1)]
    [InlineData("0", null)]
    [InlineData("-3", null)]
    [InlineData("2000000000", null)]
    [InlineData("null", null)]
    [InlineData("{}", null)]
    public void A_count_is_a_whole_number_that_can_be_played_or_missing(string value, int? expected)
    {
        Load($$"""{ "shotCounts": { "data": { "level001": {{value}} } } }""");
        GameDataTunables.GetLevelShotCount("level001", out int? count);
        Assert.Equal(expected, count);
        // The variable may still hold 12 from the call before; a level without an entry must set
        // it to null.
        GameDataTunables.GetLevelShotCount("level002", out count);
        Assert.Null(count);
    }

    /// <summary>
    /// Stepping into a list or a number gives null instead of an exception, as does asking for a
    /// dictionary where a list stands, or the reverse. The slash in front is optional, whole
    /// numbers come back as long, and true reads as "True".
    /// </summary>
    [Fact]
    public void Paths_through_lists_and_values_lead_nowhere()
    {
        Load("""{ "a": [1], "b": 5, "c": { "d": [2], "e": { "f": true } } }""");
        Assert.Null(GameDataTunables.QueryJSONValueByPath("/gameData/a/x"));
        Assert.Null(GameDataTunables.QueryJSONValueByPath("/gameData/b/x"));
        Assert.Null(GameDataTunables.QueryDictionaryByPath("/gameData/c/d"));
        Assert.Null(GameDataTunables.QueryArrayByPath("/gameData"));
        Assert.Equal([2L], GameDataTunables.QueryArrayByPath("gameData/c/d")!);
        Assert.Equal("True", GameDataTunables.QueryJSONValueByPath("/gameData/c/e/f"));
    }

    /// <summary>
    /// The flag is pasted in front of "amount" and so brings its own comma. Without it the amount
    /// holds for a first attempt; with it a later attempt gets null, not zero.
    /// </summary>
    [Theory]
    [InlineData("", true, 3)]
    [InlineData("\"firstAttempt\": true,", true, 3)]
    [InlineData("\"firstAttempt\": true,", false, null)]
    public void Extra_boosts_may_be_for_first_attempts_only(string flag, bool firstAttempt, int? expected)
    {
        Load($$"""{ "boosts": { "data": { "SuperGuide": { "extraSeededAmount": { "level004": { {{flag}} "amount": 3 } } } } } }""");
        GameDataTunables.GetExtraBoostSeededAmmount("SuperGuide", "level004", firstAttempt, out int? amount);
        Assert.Equal(expected, amount);
    }

    /// <summary>
    /// Numbers outside 0 to 1 are cut to the nearer end: -0.2 gives 0 and 1.7 gives 1.
    /// </summary>
    [Theory]
    [InlineData("-0.2", 0f)]
    [InlineData("0.25", 0.25f)]
    [InlineData("1.7", 1f)]
    [InlineData("\"all\"", 1f)]
    public void The_share_of_tested_players_stays_between_none_and_all(string value, float expected)
    {
        Load($$"""{ "abtests": { "populationThrottle": {{value}} } }""");
        Assert.Equal(expected, GameDataTunables.GetABTestsPopulationThrottle());
    }

    [Fact]
    public void Message_limits_need_lists_of_one_length()
    {
        // Both documents below share these limits, with "x" and "many" as values that can't be
        // read.
        const string limits = """ "expiries": "24,48", "limitsPerFriend": "3,x", "maxMessagesShown": 40, "maxGrantsAcceptedPerDay": "many", "maxRequestsAcceptedPerDay": 7 """;
        Dictionary<string, int> caps = new() { ["Old"] = 1 }, expiries = [], perFriend = [];
        int shown = 1, grants = 2, requests = 3;

        // Two types against one cap: nothing is taken over, not even the 40 for maxMessagesShown,
        // which has no part in the lists.
        Load($$"""{ "messageCenter": { "data": { "msgTypes": "Life,Gate", "caps": "5", {{limits}} } } }""");
        GameDataTunables.GetMessageSettings(ref caps, ref expiries, ref perFriend, ref shown, ref grants, ref requests);
        Assert.Equal((1, 1), (caps.Count, shown));

        // With lists of one length, entries belong together by position: "Gate" is second and gets
        // 6, 48 and, for the unreadable "x", 0. "Old" survives because the dictionaries are added
        // to, not replaced. "many" leaves the number of grants at 2.
        Load($$"""{ "messageCenter": { "data": { "msgTypes": "Life,Gate", "caps": "5,6", {{limits}} } } }""");
        GameDataTunables.GetMessageSettings(ref caps, ref expiries, ref perFriend, ref shown, ref grants, ref requests);
        Assert.Equal((1, 6, 48, 0), (caps["Old"], caps["Gate"], expiries["Gate"], perFriend["Gate"]));
        Assert.Equal((40, 2, 7), (shown, grants, requests));
    }

    /// <summary>
    /// The first item of a bundle is its main offer and the rest are the bonus; spaces around names
    /// and amounts don't matter. An item may also be given by number, as in "2:3" for three
    /// MoreBalls. Bundles without a SKU or with unreadable contents are left out.
    /// </summary>
    [Fact]
    public void Bundles_are_read_and_bad_ones_named()
    {
        Load("""
            { "mtxBundles": {
              "none": { "contents": "Coins:1" },
              "wrong": { "sku_android": "1", "contents": "Coins=100" },
              "chest": { "sku_android": "2", "contents": "Coins:100, SuperGuide : 2" },
              "ball": { "sku_android": "3", "contents": "2:3" } } }
            """);
        List<MTXBundle> bundles = GameDataTunables.GetBundleSKUDefinitions()!;
        Assert.Equal(["chest", "ball"], bundles.Select(bundle => bundle.bundleID));
        Assert.Equal(new MTXBundleItem(StoreItemID.Coins, 100), bundles[0].primaryOffer);
        Assert.Equal([new MTXBundleItem(StoreItemID.SuperGuide, 2)], bundles[0].bonusOffers);
        Assert.Equal(new MTXBundleItem(StoreItemID.MoreBalls, 3), bundles[1].primaryOffer);
        Assert.Contains(_game.Written, entry => entry.Text == "Unparseable bundle def for bundleID wrong: Coins=100");
    }

    [Fact]
    public void Offers_go_by_the_place_of_the_level()
    {
        Load("""
            { "eggNetBundleOfferFlow": { "level003": "1:net", "level001": "x:net", "level002": "1:a,3:b" },
              "eggNetBundleOfferFlowAlternate": { "level009": "2:c" } }
            """);
        // The function passed in turns a level into its place, here by its last digit: "level003"
        // gives 3. Sorting by place puts level 2 first although the document begins with level 3.
        var offers = new SortedDictionary<int, List<MTXBundleOfferDefinition>>();
        GameDataTunables.GetBundleOffers(StoreItemID.EggNet, false, level => level[^1] - '0', offers);
        // Adds the alternate offers to the same dictionary, which is where place 9 comes from.
        GameDataTunables.GetBundleOffers(StoreItemID.EggNet, true, level => level[^1] - '0', offers);
        // Coins have no offers in this document; any that were added would show up below as place
        // 0.
        GameDataTunables.GetBundleOffers(StoreItemID.Coins, false, _ => 0, offers);
        Assert.Equal([2, 3, 9], offers.Keys);
        Assert.Equal([new(1, "a"), new(3, "b")], offers[2]);
        Assert.Contains(_game.Written, entry => entry.Text == "Unparseable bundle offer for level level001: x:net");
    }

    /// <summary>
    /// Both files must be written before the manager is added, since the tests query right
    /// afterwards without running a frame. The versions in the two files agree.
    /// </summary>
    private void Load(string gameData)
    {
        _game.Write("tunables/defaultTunableData.json", $$"""{ "version": "1", "gameData": {{gameData}} }""");
        _game.Write("tunables/defaultTunableDataVersion.txt", "1");
        _game.Host.Scenes.Create("Globals").Add<ServerTunablesManager>();
    }
}
