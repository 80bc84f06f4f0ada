/*
 * Checks that the boost buttons on the rim cover no peg, no treasure and not the height at which a
 * wall cannon rises. Each test opens its board through OpenBoard, which returns only the buttons
 * active in the scene tree, and compares node positions with them.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Elements;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Tests.Boosts;

public sealed class BoostButtonLayoutTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Boosts_on_the_rim_hide_no_peg_even_where_some_swim_by()
    {
        List<Node> buttons = OpenBoard("level003");
        for (int i = 0; i < 24; i++)
        {
            // Looks once a second for 24 seconds, because a moving peg may be clear of the buttons
            // at first and pass under one later.
            _game.Run(1f);
            Assert.DoesNotContain(Managers.pegManager.pegs, peg => buttons.Exists(button => Covers(button, peg.Node)));
        }
    }

    [Fact]
    public void Boosts_on_the_rim_hide_no_treasure()
    {
        List<Node> buttons = OpenBoard("level018");
        List<DroppableThing> treasures = _game.Host.Scenes.Root.GetAllBelow<DroppableThing>();
        Assert.NotEmpty(treasures);
        Assert.DoesNotContain(treasures, treasure => buttons.Exists(button => Covers(button, treasure.Node)));
    }

    [Fact]
    public void Boosts_on_the_rim_hide_no_cannon_that_will_rise_at_the_wall()
    {
        List<Node> buttons = OpenBoard("level005");
        float height = Managers.objectRegistry.spawnedShooterRoot!.Places.First().Position.Y;
        Assert.DoesNotContain(buttons, button => MathF.Abs(button.Position.Y - height) < 1.2f);
    }

    private List<Node> OpenBoard(string level)
    {
        _game.Load("metamap");
        for (int open = 0; open <= 18; open++) PersistedDataManager.instance.UnlockLevel($"level{open:D3}");
        _game.Load(level);
        _game.RunUntilReady();
        _game.Run(1f);
        List<Node> buttons = [.. Managers.objectRegistry.boostButtons.Where(static button => button.ActiveInTree)];
        // With no active button, the DoesNotContain checks would pass without testing anything.
        Assert.NotEmpty(buttons);
        return buttons;
    }

    /// <summary>
    /// Both distances must be below their limit: a thing 0.5 to the side and 0.8 above is not
    /// covered, one 0.5 to the side and 0.7 above is.
    /// </summary>
    private static bool Covers(Node button, Node thing) =>
        MathF.Abs(button.Position.X - thing.Position.X) < 0.6f && MathF.Abs(button.Position.Y - thing.Position.Y) < 0.75f;
}
