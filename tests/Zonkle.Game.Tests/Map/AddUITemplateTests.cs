/*
 * Tests AddUITemplate, which puts a copy of a template below a parent node if the scene and the
 * player's way of paying fit its flags. The helper Add builds a fresh parent with the component,
 * lets a test change its settings, runs one frame and returns the child or null. The second test
 * uses the map's own display on a board and checks that it follows the save and reacts to a press.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Map;

namespace Zonkle.Game.Tests.Map;

public sealed class AddUITemplateTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("metamap", true)]
    [InlineData("board-test", false)]
    public void Something_is_added_only_where_and_for_whom_it_is_meant(string scene, bool isMap)
    {
        TestGame.WinLevels(1);
        _game.Load(scene);
        // The parent stands at x = 1. By default the position is in world space and x stays 2; as
        // a local position it is added to the parent's and gives 3.
        Assert.Equal(new Vector3(2f, 0f, 0f), Add(static _ => { })!.Position);
        Assert.Equal(new Vector3(3f, 0f, 0f), Add(static made => made.positionIsLocal = true)!.Position);
        foreach (bool paysWithCoins in (ReadOnlySpan<bool>)[true, false])
        {
            SharedManagers.transactionDecider.SetCoinPreference(paysWithCoins);
            Assert.Equal(isMap, Add(static made => made.metaMapOnly = true) is not null);
            Assert.Equal(!isMap, Add(static made => made.nonMetaMapOnly = true) is not null);
            Assert.Equal(paysWithCoins, Add(static made => made.coinUsersOnly = true) is not null);
            Assert.Equal(!paysWithCoins, Add(static made => made.nonCoinUsersOnly = true) is not null);
            // With both flags set the two do not shut each other out: the template is added for
            // either kind of player.
            Assert.NotNull(Add(static made => made.coinUsersOnly = made.nonCoinUsersOnly = true));
        }
    }

    [Fact]
    public void A_board_can_show_lives_and_coins_like_the_map()
    {
        TestGame.WinLevels(1);
        _game.Load("board-test");
        _game.Host.Content.GetTemplate("map/hud").Instantiate();
        _game.Run(0.1f);
        // Changed after the display was built, so the 3 can appear only if the label keeps up with
        // the save.
        PersistedDataManager.instance.RecordLifeData(3, _game.Now.AddMinutes(20));
        _game.Run(1f);
        var lives = _game.Host.Scenes.FindComponent<MetaMapLifeUI>()!;
        Assert.Equal("3", lives.lifeCountText!.Text);
        Assert.Equal("10", _game.Host.Scenes.FindComponent<MetaMapCoinUI>()!.coinBalance.Text);
        _game.Press(lives.Node);
        Assert.NotNull(_game.Host.Scenes.FindComponent<GUILifeBankDialog>());
        Assert.Empty(_game.Problems);
    }

    private Node? Add(Action<AddUITemplate> setUp)
    {
        Node parent = _game.Host.Scenes.Create("parent");
        parent.Position = new Vector3(1f, 0f, 0f);
        parent.Add<AddUITemplate>(made =>
        {
            (made.templateToAdd, made.parentObject, made.position) = (_game.Host.Content.GetTemplate("map/drift"), parent, new Vector3(2f, 0f, 0f));
            // Runs after the defaults are set, so a test can override any of them, and before the
            // frame in which the component does its work.
            setUp(made);
        });
        _game.Run(1f / 60f);
        // Null means that nothing was added. SingleOrDefault throws on more than one child, so a
        // template added twice fails as well.
        return parent.Children.SingleOrDefault();
    }
}
