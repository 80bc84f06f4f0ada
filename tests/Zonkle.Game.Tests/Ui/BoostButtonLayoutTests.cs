/*
 * Unlocks eleven levels, opens level003 and then samples the board once a second for 24 seconds,
 * as pegs may move, to check that none lies under an active boost button.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Save;

namespace Zonkle.Game.Tests.Ui;

public sealed class BoostButtonLayoutTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Boosts_on_the_rim_hide_no_peg_even_where_some_swim_by()
    {
        _game.Load("metamap");
        for (int level = 0; level <= 10; level++) PersistedDataManager.instance.UnlockLevel($"level{level:D3}");
        _game.Load("level003");
        _game.RunUntilReady();
        _game.Run(1f);
        List<Node> buttons = [.. Managers.objectRegistry.boostButtons.Where(static button => button.ActiveInTree)];
        // Without a button the loop below would pass and prove nothing.
        Assert.NotEmpty(buttons);
        for (int i = 0; i < 24; i++)
        {
            _game.Run(1f);
            Assert.DoesNotContain(Managers.pegManager.pegs, peg => buttons.Exists(button => Covers(button, peg.Node)));
        }

        // Compares centres: a peg 0.5 aside and 0.7 above is covered, one 0.7 aside is not.
        static bool Covers(Node button, Node peg) =>
            MathF.Abs(button.Position.X - peg.Position.X) < 0.6f && MathF.Abs(button.Position.Y - peg.Position.Y) < 0.75f;
    }
}
