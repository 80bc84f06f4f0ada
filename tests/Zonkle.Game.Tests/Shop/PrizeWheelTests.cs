/*
 * Plays the prize wheel dialog with lists of weighted slices that the tests choose themselves.
 * Start writes such a list into the data folder of a new game as tunable data and loads a scene
 * with the wheel; SetWheelId then makes the dialog take up the list. From there the tests look at
 * the pick, the resting place, the hand-over of the prize, the fallback for bad lists and the
 * labels. The last test needs no game: it reads the default weights from the content folder.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Zonkle.Engine.Content;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Widgets;
using Zonkle.Live.Store;
using Zonkle.Screens.Shop;

namespace Zonkle.Game.Tests.Shop;

public sealed class PrizeWheelTests
{
    private const string Peg = """{ "item_name": "ExtraGreenPegs", "quantity": 1, "weight": 1 }""";
    private const string Net = """{ "item_name": "EggNet", "quantity": 3, "weight": 3 }""";
    /// <summary>
    /// A weight of 0 is accepted, unlike a quantity of 0, but gives the slice no share in the pick.
    /// </summary>
    private const string Blank = """{ "item_name": "EggNet", "quantity": 3, "weight": 0 }""";

    [Fact]
    public void The_picked_slice_stops_below_the_pointer_and_its_prize_is_handed_over()
    {
        using TestGame game = Start([Peg, Blank, Blank, Blank, Blank, Blank, Blank, Net]);
        AdsSpinnerDialog wheel = game.Host.Scenes.FindComponent<AdsSpinnerDialog>()!;
        wheel.SetWheelId(WheelId.MoreEggNet);
        // The weights add up to 4: slice 0 covers 0 to 1, the blanks cover nothing, slice 7 covers
        // 1 to 4. A value on a border belongs to the next slice with a weight, so 1 gives 7, and
        // the upper end 4 must still give the last slice.
        Assert.Equal([0, 7, 7], new[] { 0.5f, 1f, 4f }.Select(wheel.Pick));

        (AdsMissionControl.AdsRewardType, int)? prize = null;
        wheel.OnClose += (reward, quantity) => prize = (reward, quantity);
        // Spin is told the slice, so the weight of 0 that slice 2 has doesn't matter here.
        wheel.Spin(2);
        // A release while the wheel still turns must not hand over the prize, which is checked
        // after the stop.
        wheel.OnSpinButtonRelease();
        game.Run(6f);
        // Two whole turns and two and a half slices: 832.5 degrees.
        Assert.Equal(112.5f, wheel.wheelPivot.LocalAngle, 0.01f);
        // The icon must lie straight along positive Y from the pivot, and keep upright although
        // the wheel rests at 112.5 degrees.
        Vector3 icon = wheel.sliceIcons[2].Node.Position - wheel.wheelPivot.Position;
        Assert.Equal(0f, icon.X, 0.01f);
        Assert.True(icon.Y > 0f);
        Assert.Equal(0f, wheel.sliceIcons[2].Node.Angle, 0.01f);

        Assert.Null(prize);
        // No time runs between the releases and the check, so the prize has to be handed over
        // within the call.
        wheel.OnSpinButtonRelease();
        wheel.OnSpinButtonRelease();
        Assert.Equal((AdsMissionControl.AdsRewardType.EggNet, 3), prize);
    }

    [Theory]
    [InlineData(7, "", "Loot weights don't match number of slices available (expected 8, actual 7! Falling back to defaults")]
    [InlineData(8, """{ "item_name": "EggNet", "quantity": 1 }""", "Loot weight 0 is missing keys, will use defaults")]
    [InlineData(8, """{ "item_name": "EggNet", "quantity": 0, "weight": 1 }""", "Loot weight 0 can't be won (EggNet, 0, 1), will use defaults")]
    [InlineData(8, """{ "item_name": "Anchor", "quantity": 1, "weight": 1 }""", "Loot weight 0 can't be won (Anchor, 1, 1), will use defaults")]
    public void A_bad_list_makes_every_slice_a_green_peg(int count, string first, string message)
    {
        using TestGame game = Start([.. Enumerable.Repeat(Net, count).Select((slice, i) => i == 0 && first != "" ? first : slice)]);
        AdsSpinnerDialog wheel = game.Host.Scenes.FindComponent<AdsSpinnerDialog>()!;
        wheel.SetWheelId(WheelId.MoreEggNet);
        // The "or" is part of the pattern after "is", so the text must match for warnings as well
        // as for errors.
        Assert.Contains(game.Written, entry => entry.Text == message && entry.Kind is LogKind.Error or LogKind.Warning);
        // One bad slice is enough: the seven good ones beside it are given up too, and nothing of
        // the list is mixed with the defaults.
        Assert.All(wheel.loot, slice => Assert.Equal((AdsMissionControl.AdsRewardType.ExtraGreenPegs, 1), (slice.reward, slice.quantity)));
    }

    [Theory]
    [InlineData("ExtraBalls", 2, "boost-extra-ball", "+2")]
    [InlineData("ExtraLives", 1, "boost-extra-heart", "+1")]
    [InlineData("ExtraBallsBoost", 1, "boost-extra-balls", null)]
    public void The_number_beside_a_prize_counts_what_its_picture_shows(string item, int quantity, string sprite, string? number)
    {
        string slice = $$"""{ "item_name": "{{item}}", "quantity": {{quantity}}, "weight": 1 }""";
        using TestGame game = Start([.. Enumerable.Repeat(slice, 8)]);
        AdsSpinnerDialog wheel = game.Host.Scenes.FindComponent<AdsSpinnerDialog>()!;
        wheel.SetWheelId(WheelId.MoreEggNet);
        // The label is searched for among inactive nodes too, because a prize without a number has
        // its label switched off. Such a label is compared as null, whatever text it holds.
        Label label = wheel.sliceIcons[0].Node.GetBelow<Label>(includeInactive: true)!;
        Assert.Equal((sprite, number), (wheel.sliceIcons[0].Sprite, label.Node.ActiveSelf ? label.Text : null));
    }

    /// <summary>All slices are equally wide. If some were rarer, the wheel would mostly stop beside the big prizes, and look rigged.</summary>
    [Fact]
    public void Each_slice_comes_as_often_as_it_looks()
    {
        string tunables = File.ReadAllText(Path.Combine(ContentFolder.Find(), "tunables", "defaultTunableData.json"));
        JsonObject wheels = JsonNode.Parse(tunables)!["gameData"]!["lootWheelWeights"]!["data"]!.AsObject();
        // Weights are compared within a wheel, not between wheels. Single also fails for a wheel
        // without slices.
        Assert.All(wheels, static wheel => Assert.Single(wheel.Value!.AsArray().Select(static slice => (float)slice!["weight"]!).Distinct()));
    }

    /// <summary>
    /// The data folder belongs to the game, so the two files are written after the game is created
    /// and before the scene is loaded. Both name version 7. The caller has to dispose the game.
    /// </summary>
    private static TestGame Start(string[] slices)
    {
        var game = new TestGame(("wheel", """
            [ { "name": "Main Camera", "tag": "MainCamera", "components": { "Camera": { "size": 10 } } }, { "name": "Monitor", "components": { "LevelMonitor": {} } }, { "template": "dialogs/prize-wheel" } ]
            """));
        File.WriteAllText(Path.Combine(game.DataFolder, "latestTunableDataVersion.txt"), "7");
        File.WriteAllText(Path.Combine(game.DataFolder, "latestTunableData.json"), $$"""
            { "version": "7", "gameDataEnabled": true, "gameData": { "abtests": { "populationThrottle": 0 }, "lootWheelWeights": { "data": { "MoreEggNet": [{{string.Join(", ", slices)}}] } } } }
            """);
        game.Load("wheel");
        game.Run(0.1f);
        return game;
    }
}
