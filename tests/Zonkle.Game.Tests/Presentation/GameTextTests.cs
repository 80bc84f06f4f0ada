/*
 * Tests the texts that pop up over the board: they stay on the screen, keep clear of each other,
 * show for their time and come back from their pool as good as new. Texts are activated through
 * the game text manager, moved or faded through their controller, and then measured by the bounds
 * they are drawn with, turned into world measures. The camera's visible bounds are the screen they
 * must fit in.
 */
using System.Numerics;
using System.Reflection;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;
using Zonkle.Game.Tests.Board;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Tests.Presentation;

public sealed class GameTextTests : IDisposable
{
    private readonly ShootingRange _range = new();

    public void Dispose() => _range.Dispose();

    [Theory]
    [InlineData(5.5f)]
    [InlineData(-5.5f)]
    public void A_text_at_the_edge_is_pushed_inside_and_rises_straight_up(float x)
    {
        GameTextController text = Show("Free ball!", x);
        text.SetPositionTween(new Vector3(x, 0f, 0f), new Vector3(x, 1f, 0f), 2f);
        // Read before any frame has run, so the push inside has to happen as soon as the movement
        // is set.
        float place = text.Node.Position.X;
        Bounds screen = _range.Game.Host.Service<Painter>().MainCamera!.VisibleBounds;
        Assert.True(screen.Contains(Shown(text).Min) && screen.Contains(Shown(text).Max));
        _range.Game.Run(0.6f);
        // The push holds for the whole way: X stays where it was put, though the movement was
        // asked for at the edge, while Y reaches its goal.
        Assert.Equal(place, text.Node.Position.X, 0.001f);
        Assert.Equal(1f, text.Node.Position.Y, 0.01f);
    }

    [Fact]
    public void A_text_that_moves_with_the_bucket_stays_on_the_screen()
    {
        Node bucket = _range.Game.Host.Scenes.Create("Bucket");
        GameTextController text = Show("Free ball!", 0f);
        text.SetPositionTween(Vector3.Zero, Vector3.UnitY, 1f);
        text.followTransform = bucket;
        Bounds screen = _range.Game.Host.Service<Painter>().MainCamera!.VisibleBounds;
        // The bucket leaps from one edge to the other, so the text must be held back on both sides
        // in turn.
        foreach (float x in new[] { 5.5f, -5.5f })
        {
            bucket.Position = new Vector3(x, 0f, 0f);
            _range.Game.Run(0.3f);
            Assert.True(screen.Contains(Shown(text).Min) && screen.Contains(Shown(text).Max));
        }
    }

    [Fact]
    public void Texts_that_come_together_stand_apart()
    {
        // Two kinds of text are mixed, all within 0.9 units of each other at the same height, so
        // they would cover one another if nothing moved them apart.
        GameTextController[] texts = [Show("Free ball!", 0f), Show("Point boost!", 0.3f), .. new[] { 0f, 0.5f, 0.9f, 0.2f }.Select(static x =>
            Managers.gameTextManager.ActivateGameText("200", new Vector3(x, 0f, 0f), 1f, ObjectPoolManager.PoolType.GameText_Score))];
        // Each one rises from where its activation has put it, not from the place that was asked
        // for.
        foreach (GameTextController text in texts) text.SetPositionTween(text.Node.Position, text.Node.Position + Vector3.UnitY, 1f);
        // 50 frames are about 0.83 s, so all texts are still within their second of showing.
        for (int frame = 0; frame < 50; frame++)
        {
            _range.Game.Run(1f / 60f);
            Assert.All(texts, text => Assert.DoesNotContain(texts, other => other != text && Shown(other).Overlaps(Shown(text))));
        }
    }

    [Fact]
    public void A_delayed_text_shows_for_its_whole_time_and_comes_back_opaque()
    {
        // Waits 1 s and then shows for 2 s: hidden at 0.9 s, still there at 2.8 s and gone at 3.2
        // s. The delay must not be taken from the time it shows.
        GameTextController text = Managers.gameTextManager.ActivateGameTextAsync(1f, "Later", Vector3.Zero, 2f, ObjectPoolManager.PoolType.GameText_Minecart);
        text.SetFadeOut(0.5f);
        _range.Game.Run(0.9f);
        Assert.False(text.Node.ActiveInTree);
        _range.Game.Run(1.9f);
        Assert.True(text.Node.ActiveInTree);
        _range.Game.Run(0.4f);
        Assert.False(text.Node.ActiveInTree);
        GameTextController again = Managers.gameTextManager.ActivateGameText("Again", Vector3.Zero, 1f, ObjectPoolManager.PoolType.GameText_Minecart);
        Assert.Same(text, again);
        // The same controller was faded out at the end of its first use, so its opacity has to be
        // restored when it is activated again.
        Assert.Equal(1f, again.Node.Require<TextRenderer>().Alpha);
    }

    [Fact]
    public void A_text_taken_back_while_it_fades_is_not_faded_for_its_next_user()
    {
        GameTextController text = Show("Fading", 0f);
        text.SetFadeOut(1f);
        _range.Game.Run(0.5f);
        text.Deactivate();
        Assert.Same(text, Show("Clear", 0f));
        // 0.5 s and 0.4 s together are still within the old fade of 1 s. A fade that went on after
        // the text was taken back would be seen in the new one.
        _range.Game.Run(0.4f);
        Assert.Equal(1f, text.Node.Require<TextRenderer>().Alpha);
    }

    [Fact]
    public void Words_about_a_ball_that_got_stuck_at_a_wall_stay_on_the_screen()
    {
        Managers.objectRegistry.ballReturnedPrompt.Activate(new Vector3(5.6f, 0f, 0f));
        _range.Game.Run(0.5f);
        // Single also makes sure that the words are there exactly once.
        Bounds words = Managers.objectRegistry.levelObjects.GetAllBelow<TextRenderer>().Single(static text => text.Text == "Ball back!").WorldBounds!.Value;
        Bounds view = _range.Game.Host.Service<Painter>().MainCamera!.VisibleBounds;
        Assert.True(view.Contains(words.Min) && view.Contains(words.Max));
    }

    /// <summary>The longest thing said in any language shrinks to fit the screen.</summary>
    [Fact]
    public void The_widest_text_fits_the_screen()
    {
        // Picks the longest by its number of characters, over all locales and only among these
        // keys. It is doubled below to be longer than anything really said.
        string longest = LocalizationManager.Locales.SelectMany(locale => LocalizationManager.ProcessCSVText(_range.Game.Host.Content.ReadText($"texts/{locale}.csv")!))
            .Where(entry => entry.Key is "TotalMissID" or "SecretPegFound" or "BossBattleCoinFlipLoss" or "PointBoostID" or "LastBallID").MaxBy(entry => entry.Value.Length).Value;
        // Finds the kinds by the start of their names, so a new one is tested without a change
        // here. They have to be string constants, as GetRawConstantValue works for nothing else.
        foreach (FieldInfo kind in typeof(ObjectPoolManager.PoolType).GetFields().Where(kind => kind.Name.StartsWith("GameText_")))
            Assert.InRange(Shown(Managers.gameTextManager.ActivateGameText(longest + longest, Vector3.Zero, 1f, (string)kind.GetRawConstantValue()!)).Size.X, 1f, 10f);
    }

    private GameTextController Show(string text, float x) =>
        Managers.gameTextManager.ActivateGameText(text, new Vector3(x, 0f, 0f), 1f, ObjectPoolManager.PoolType.GameText_FreeBall);

    /// <summary>
    /// The drawn bounds are in the node's own measures and must be transformed before they can be
    /// compared with the screen or with other texts.
    /// </summary>
    private static Bounds Shown(GameTextController text) => text.Node.Require<TextRenderer>().DrawnBounds.Transformed(text.Node.ToWorld);
}
