/*
 * Opens dialogs and scenes without a window and asks the TouchRouter which node a touch at a given
 * point would reach. Dialogs lists the templates with the lengths of their lists, DialogShow opens
 * each by itself, and AssertPressable probes several points of each button, where the node found
 * must be the button or something below it. The tests of the map and a level use the same router,
 * as other things there could cover the buttons and their badges.
 */
using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Boosts;
using Zonkle.Screens.Demo;

namespace Zonkle.Game.Tests.Demo;

public sealed class DialogShowTests
{
    /// <summary>The middle of a button, near its corners, and its ends.</summary>
    private static readonly Vector2[] PressedParts = [new(0.5f, 0.5f), new(0.15f, 0.15f), new(0.85f, 0.15f), new(0.15f, 0.85f), new(0.85f, 0.85f), new(0.02f, 0.5f), new(0.98f, 0.5f)];

    /// <summary>The dialogs, and how long their lists are.</summary>
    public static TheoryData<string, int> Dialogs
    {
        // Files in the dialogs folder are found by themselves, so a new template is tested without
        // a change here; those under global must be named. The two friend selectors come again
        // with 1 and with 25 rows, to cover a very short list and a long one.
        get
        {
            var dialogs = new TheoryData<string, int>();
            foreach (string file in Directory.GetFiles(Path.Combine(ContentFolder.Find(), "templates", "dialogs"))) dialogs.Add($"dialogs/{Path.GetFileNameWithoutExtension(file)}", 3);
            foreach (string sheet in (string[])["alert", "partner-ads", "pennants", "year-of-birth"]) dialogs.Add($"global/{sheet}", 0);
            foreach (string list in (string[])["dialogs/friend-selector", "dialogs/friend-selector-search"])
                foreach (int rows in (int[])[1, 25]) dialogs.Add(list, rows);
            return dialogs;
        }
    }

    [Theory]
    [MemberData(nameof(Dialogs))]
    public void Every_dialog_opens_alone_and_its_buttons_can_be_pressed(string name, int rows)
    {
        using var game = new TestGame();
        DialogShow.Open(game.Host, name, rows);
        var router = game.Host.Service<TouchRouter>();
        // While it opens, too: what isn't seen yet catches nothing.
        game.Run(0.5f);
        // No button lies a million units out, so whatever is hit there covers everything, which
        // only an InputBlocker may do.
        Assert.True(router.FindTarget(new Vector3(1e6f, 1e6f, 0f)) is not { } far || far.Get<InputBlocker>() is not null, "Something catches every touch.");
        // What the dialog needs is read by other threads.
        game.WaitFor(() => game.Host.Scenes.FindComponent<DialogShow>()!.dialog is not null);
        game.Run(1.5f);
        Node dialog = game.Host.Scenes.FindComponent<DialogShow>()!.dialog!;
        AssertPressable(game, dialog.GetAllBelow<Button>());
        // A list that fits its frame has a largest offset of 0 and nothing to scroll, so its bar
        // is left out.
        foreach (ScrollBar bar in dialog.GetAllBelow<ScrollBar>().Where(static bar => bar.List is { LargestOffset: > 0f }))
        {
            // Kept from before the drag, because the thumb moves along with the touch. Y grows
            // upwards, so one unit down must move the list on from its start.
            Vector3 thumb = bar.Thumb.Node.Position;
            game.Touch(thumb, isDown: true);
            game.Touch(thumb - Vector3.UnitY, isDown: true);
            game.Touch(thumb - Vector3.UnitY, isDown: false);
            Assert.True(bar.List!.Offset > 0f, $"{bar.Node.Path} moves its list by {bar.List.Offset}.");

            // Near the track's end.
            Vector3 end = bar.Node.Position with { Y = bar.Node.Require<SpriteRenderer>().DrawnBounds.Min.Y + 0.01f };
            // A press just above the lower edge of the track must take the list to its end, give
            // or take 1.
            game.Touch(end, isDown: true);
            game.Touch(end, isDown: false);
            Assert.Equal(bar.List.LargestOffset, bar.List.Offset, 1f);
        }

        // While it closes, whatever is seen behind it can be touched again.
        if (dialog.Get<DialogFrame>() is { } frame)
        {
            frame.Close(dialog.Require<UiRoot>());
            // One frame is enough: the dialog still exists while it closes, but its parts must
            // already let touches through.
            game.Run(1f / 60f);
            Assert.All(dialog.GetAllBelow<TouchReceiver>(), part => Assert.NotSame(part.Node, router.FindTarget(part.Node.Position)));
        }
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData("metamap")]
    [InlineData("level009")]
    public void Nothing_covers_the_buttons_around_the_map_and_a_board(string scene)
    {
        using var game = new TestGame();
        // Levels are won before the scene loads, so that it is built with that progress.
        TestGame.WinLevels(9);
        game.Load(scene);
        game.Run(6f);
        List<TouchItem> buttons = game.Host.Scenes.FindComponents<TouchItem>();
        // The map's levels may lie beneath the buttons that stand before them.
        buttons.RemoveAll(static button => button.Node.Path.StartsWith("/Map/", StringComparison.Ordinal));
        // Assert.All passes on an empty list, so without this a scene that has lost its buttons
        // would go unnoticed.
        Assert.True(buttons.Count >= 4);
        AssertPressable(game, buttons);
    }

    [Fact]
    public void A_boosts_badge_belongs_to_its_button()
    {
        using var game = new TestGame();
        TestGame.WinLevels(9);
        game.Load("level009");
        game.Run(6f);
        List<BoostButton> boosts = game.Host.Scenes.FindComponents<BoostButton>();
        Assert.NotEmpty(boosts);
        Assert.All(boosts, boost =>
        {
            // A badge is any visible sprite below the button. If nothing is hit, the word
            // "nothing" takes the place of the path and fails the test, as paths begin with a
            // slash.
            foreach (Node badge in boost.Node.GetAllBelow<SpriteRenderer>().Select(static part => part.Node).Where(static part => part.ActiveInTree))
                Assert.StartsWith(boost.Node.Path, game.Host.Service<TouchRouter>().FindTarget(badge.Position)?.Path ?? "nothing", StringComparison.Ordinal);
        });
    }

    private static void AssertPressable(TestGame game, IEnumerable<TouchItem> buttons) => Assert.All(buttons, button =>
    {
        // Only a Button that is switched off is left out; other touch items are probed whatever
        // their state.
        if (button is Button { Interactable: false }) return;
        foreach (Component face in button.Node.Components)
        {
            // Lists show a part of their rows only.
            Bounds? area = face switch { Collider collider => collider.LocalBounds, SpriteWidget { Clip: null } widget => widget.LocalBounds, _ => null };
            foreach (Vector2 part in area is null ? [] : PressedParts)
            {
                // Parts are fractions of the area, in the button's own coordinates: with a lowest
                // corner of (-100, -50) and a size of (200, 100), the part (0.15, 0.15) is the
                // point (-70, -35). Components that are neither a collider nor an unclipped widget
                // have no area and are not probed.
                Node? met = game.Host.Service<TouchRouter>().FindTarget(button.Node.ToWorldPoint(new Vector3(area!.Value.Min + part * area.Value.Size, 0f)));
                Assert.True(met?.Path.StartsWith(button.Node.Path, StringComparison.Ordinal) == true, $"{button.Node.Path} is covered by {met?.Path}.");
            }
        }
    });
}
