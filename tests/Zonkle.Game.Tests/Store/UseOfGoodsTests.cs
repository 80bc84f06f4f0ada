/*
 * Compares what the game gives away, sells and puts into its levels with what a player can use or
 * meet there. The first test gathers two sets of boosts, given and used, from the tunables,
 * wheels, store, level files and loaded boards, and wants them equal. The others match the known
 * masters with the level files, and the capsules of the slot machine with its masters. The private
 * methods at the end collect the data; LevelsOnTheWay also changes the scene, so a board to be
 * looked at must be loaded after it.
 */
using Zonkle.Engine.Content;
using Zonkle.Engine.Json;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Screens.Boosts;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Shop;
using BoostType = Zonkle.Game.Boosts.Boost.BoostType;

namespace Zonkle.Game.Tests.Store;

/// <summary>Nobody wins or buys what he can't use, and nothing is built that nobody meets.</summary>
public sealed class UseOfGoodsTests
{
    /// <summary>These begin by themselves, or where they are bought.</summary>
    private static readonly BoostType[] NeedNoButton =
        [BoostType.PyroBall, BoostType.UnlimitedLives, BoostType.ExtraLivesDeferred, BoostType.CrewGateDeferred, BoostType.CoinsDeferred, BoostType.BossBattleRetry];

    /// <summary>The goods of the last offer, each with what a level must have for it.</summary>
    private static readonly Dictionary<BoostType, string> Rescues =
        new() { [BoostType.ExtraBallsPointOfLoss] = "\"balls\"", [BoostType.TimeBombExtender] = "elements/puffer", [BoostType.EggNet] = "elements/egg" };

    [Fact]
    public void Whatever_is_given_has_a_use_and_whatever_has_a_use_is_given()
    {
        using var game = new TestGame();
        string levels = string.Concat(LevelsOnTheWay(game).Select(static level => File.ReadAllText(Path.Combine(ContentFolder.Find(), "levels", level + ".json"))));
        // A rescue counts as used only if its text occurs in some level file. Without
        // "elements/egg" in any of them, EggNet stays out of the set, and giving or selling it
        // fails below.
        HashSet<BoostType> used = [.. NeedNoButton, .. Rescues.Where(rescue => levels.Contains(rescue.Value)).Select(static rescue => rescue.Key)];
        TestGame.WinLevels(33);
        // He has run out of balls before.
        PersistedDataManager.instance.EnableExtraBallBoost();
        foreach (string board in (string[])["level016", "duel"])
        {
            // The intro has to be shown because its tiles count as uses too, besides the buttons
            // offered on the board. It is enough that one of the two boards shows a boost.
            game.Load(board, withIntro: true);
            game.Run(1f);
            used.UnionWith(game.Host.Scenes.FindComponents<BoostButton>().Where(static button => button.isOffered).Select(static button => button.boostType));
            used.UnionWith(game.Host.Scenes.FindComponents<IntroDialogBoost>().Select(static tile => tile.boostType));
        }
        used.Remove(BoostType.Unknown);

        HashSet<BoostType> given = [.. Prizes().Select(static item => item.GetItemAsBoost())];
        foreach (AdsMissionControl.AdsRewardType prize in WheelPrizes())
        {
            if (AdsMissionControl.FindMaster(prize) is not null) continue;
            // Takes 99 off each boost before the next prize, so that what the won levels or an
            // earlier prize left behind isn't taken for a gift of this one.
            foreach (BoostType held in Enum.GetValues<BoostType>()) PersistedDataManager.instance.ModifyInventoryItemCount(BoostManager.BoostInventoryCategory, $"{held}", -99);
            AdsMissionControl.GrantToInventory(prize, 1);
            given.UnionWith(Enum.GetValues<BoostType>().Where(static type => BoostManager.GetBoostInventoryCount(type) > 0));
        }
        // Checked before the goods on sale are added: Unknown is no longer in used, so a prize
        // that turns out as Unknown fails here. Among the goods on sale it is allowed, and is
        // removed before the next check.
        Assert.Empty(given.Except(used));
        given.UnionWith(GameDataTunables.GetBundleSKUDefinitions()!.SelectMany(static bundle => bundle.bonusOffers.Append(bundle.primaryOffer)).Select(static item => item.GetItemAsBoost()));
        // What is sold is given where it is used; nobody can buy a burning ball, nor a boost that the game doesn't have.
        given.UnionWith(Enum.GetValues<StoreItemID>().Where(static item => item != StoreItemID.PyroBall).Select(static item => new MTXBundleItem(item, 1).GetItemAsBoost())
            .Where(static boost => SharedManagers.boostManager.GetBoost(boost) is not null));
        given.Remove(BoostType.Unknown);
        Assert.Empty(given.Except(used));
        // With the line before, this makes the two sets equal: a boost that has a use but comes
        // from no prize, wheel or sale fails here.
        Assert.Empty(used.Except(given));
    }

    [Fact]
    public void Every_master_can_be_met()
    {
        using var game = new TestGame();
        game.Load("level016");
        var met = new HashSet<string>();
        // A level without a master adds an empty text, which matches no power. The names are
        // compared as text, so a level file must spell its master exactly like the enum value.
        foreach (string level in LevelsOnTheWay(game)) met.Add((string?)ContentFile.Read("", Path.Combine(ContentFolder.Find(), "levels", level + ".json")).Json["master"] ?? "");
        Assert.Empty(KnownMasters.All.Where(static master => !master.isBossPower && master.masterPowerID != MasterPowersManager.MasterPowerID.NONE)
            .Select(static master => $"{master.masterPowerID}").Except(met));
    }

    [Fact]
    public void The_slot_machine_has_the_capsule_of_each_of_its_masters_in_the_same_order()
    {
        using var game = new TestGame();
        StageRemixSpinDialog machine = game.Host.Content.GetTemplate("dialogs/remix").Instantiate(active: false).Require<StageRemixSpinDialog>();
        // Position counts: the first child of the third slot must show the capsule of the third
        // master. The sprite is named after the last part of the master's template, so a template
        // "a/b" needs "capsule-b".
        Assert.Equal(
            machine.stageRemixMasters.Select(static master => $"capsule-{Path.GetFileName(KnownMasters.Find(master)?.Node.Template?.Name)}"),
            machine.masterSlots.Select(static slot => slot.Children[0].Require<SpriteWidget>().Sprite));
    }

    /// <summary>
    /// Loads the metamap scene and runs it briefly before reading the levels, then those of the
    /// event puzzles. The list is complete on return, so going through it again doesn't load the
    /// scene again.
    /// </summary>
    private static IEnumerable<string> LevelsOnTheWay(TestGame game)
    {
        game.Load("metamap");
        game.Run(0.1f);
        return [.. SharedManagers.levelManager.levelNames.Select(static level => level.sceneName), .. Events().SelectMany(static one => one.GetList("puzzles")!.OfType<JsonMap>()).Select(static puzzle => puzzle.GetText("scene")!)];
    }

    private static IEnumerable<JsonMap> Events() => GameDataTunables.GetEventsData()!.Values.OfType<JsonMap>();

    /// <summary>
    /// Takes the reward of each puzzle and then the event's own maxRewardContents, and splits them
    /// at commas, so "a,b" makes two items. A puzzle or event without such a text throws, and so
    /// fails the test.
    /// </summary>
    private static IEnumerable<MTXBundleItem> Prizes() =>
        from one in Events()
        from text in one.GetList("puzzles")!.OfType<JsonMap>().Select(static puzzle => puzzle.GetText("rewardContents")).Append(one.GetText("maxRewardContents"))
        from item in text!.Split(',')
        select MTXBundleItem.Read(item)!;

    /// <summary>
    /// Drops duplicates between the wheels before parsing, so a prize is granted once; a name that
    /// the enum lacks throws.
    /// </summary>
    private static IEnumerable<AdsMissionControl.AdsRewardType> WheelPrizes() =>
        // Balls for the board that is being played are no goods.
        Enum.GetValues<WheelId>().SelectMany(AdsSpinnerDialog.GetPrizes).Distinct().Select(Enum.Parse<AdsMissionControl.AdsRewardType>).Where(static prize => prize != AdsMissionControl.AdsRewardType.ExtraBalls);
}
