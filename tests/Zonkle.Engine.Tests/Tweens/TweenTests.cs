/*
 * Checks tweens from the easing curves up to tweens described in a template. Most tests start a
 * tween on a node, let TestContent run a known number of frames at 60 a second, and compare the
 * node with numbers worked out by hand. The shared node hangs under a parent, so local and world
 * space can differ. Three small components at the end start tweens from a template, hold a colour,
 * or run an action inside a frame.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Tweens;

namespace Zonkle.Engine.Tests.Tweens;

public sealed class TweenTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly Node _node;

    public TweenTests() => _node = _content.Host.Scenes.Create("Thing", _content.Host.Scenes.Create("Parent"));

    public void Dispose() => _content.Dispose();

    [Fact]
    public void Every_curve_starts_at_0_and_ends_at_1_without_a_jump()
    {
        foreach (Ease ease in Enum.GetValues<Ease>())
        {
            // A punch swings out and returns, so it ends at 0 where the other curves end at 1.
            float end = ease == Ease.Punch ? 0f : 1f;
            Assert.Equal(0f, ease.At(0f));
            Assert.Equal(end, ease.At(1f));
            float last = 0f;
            for (int i = 1; i <= 2000; i++)
            {
                float now = ease.At(i / 2000f);
                // With 2000 samples even a steep curve moves little from one to the next; a change
                // of 0.06 or more counts as a break between two pieces of the curve.
                Assert.True(MathF.Abs(now - last) < 0.06f, $"{ease} jumps at {i / 2000f}: {last} to {now}");
                last = now;
            }
        }
    }

    [Fact]
    public void A_value_reports_its_start_in_the_frame_that_made_it_and_its_exact_end_before_it_completes()
    {
        var steps = new List<string>();
        // The tween is made during a component's update, not between frames, so that the single
        // frame run below shows whether its first value still comes in that same frame. The format
        // "R" writes a float so that it reads back the same, which lets the texts prove exact
        // ends.
        _content.Host.Scenes.Create("Starter").Add<Once>(once => once.Action = () =>
            _node.TweenValue(0.1f, 0.7f, 0.5f, value => steps.Add(value.ToString("R"))).OnStart(() => steps.Add("start")).OnComplete(() => steps.Add("end")));

        _content.Run(1f / 60f);
        Assert.Equal(["start", "0.1"], steps);
        _content.Run(0.5f);
        Assert.Equal(["0.7", "end"], steps[^2..]);
        int count = steps.Count;
        _content.Run(0.5f);
        Assert.Equal(count, steps.Count);
    }

    [Theory]
    [InlineData(TweenKind.MoveTo, false, 3f, 4f)]
    [InlineData(TweenKind.MoveTo, true, 1.5f, -3f)]
    [InlineData(TweenKind.MoveBy, true, 2.5f, 3f)]
    [InlineData(TweenKind.MoveBy, false, -1f, 2.5f)]
    public void Moves_know_the_parents_space_from_the_worlds(TweenKind kind, bool inWorld, float x, float y)
    {
        // With the parent at (0, 10) and scaled by 2, the world point (3, 4) is locally (3 / 2, (4
        // - 10) / 2) = (1.5, -3). A world step of (3, 4) is half as long locally and leads from
        // (1, 1) to (2.5, 3). Out of world space the step follows the node's own axes: turned by
        // 90 degrees it is (-4, 3), halved (-2, 1.5), which ends at (-1, 2.5).
        _node.Parent!.LocalPosition = new Vector3(0f, 10f, 0f);
        _node.Parent.LocalScale = new Vector3(2f, 2f, 1f);
        _node.LocalPosition = new Vector3(1f, 1f, 0f);
        _node.LocalAngle = 90f;
        _node.Tween(new TweenSettings { Kind = kind, To = new Vector3(3f, 4f, 0f), Seconds = 0.2f, InWorld = inWorld });
        _content.Run(0.3f);
        Assert.Equal(x, _node.LocalPosition.X, 4);
        Assert.Equal(y, _node.LocalPosition.Y, 4);
    }

    [Fact]
    public void A_punch_starts_from_the_scale_found_when_its_delay_ends_and_comes_back_to_it()
    {
        _node.TweenPunchScale(new Vector3(0.5f, 0.5f, 0f), 0.3f).After(0.1f);
        // This comes after the punch was ordered but within its delay. A start scale taken too
        // early would bring the node back to 1 instead of 1.3.
        _node.LocalScale = new Vector3(1.3f, 1.3f, 1f);
        float largest = 0f;
        for (int i = 0; i < 30; i++)
        {
            _content.Run(1f / 60f);
            largest = MathF.Max(largest, _node.LocalScale.X);
        }
        // 1.3 plus the full punch of 0.5 gives the upper limit of 1.8. The 30 frames last 0.5 s,
        // longer than delay and punch together.
        Assert.InRange(largest, 1.5f, 1.8f);
        Assert.Equal(new Vector3(1.3f, 1.3f, 1f), _node.LocalScale);
    }

    [Fact]
    public void Names_count_for_each_node_and_a_hidden_node_rests()
    {
        Node other = _content.Host.Scenes.Create("Other");
        foreach (Node one in (Node[])[_node, other]) one.TweenMoveTo(Vector3.One, 1f).Named("same").Eased(Ease.Linear);
        // Both nodes have a tween of this name; the other one must run on, and being linear it is
        // halfway after 0.5 s.
        _node.StopTweens("same");
        _content.Run(0.5f);
        Assert.Equal(Vector3.Zero, _node.LocalPosition);
        Assert.Equal(0.5f, other.LocalPosition.X, 3);

        // The half second spent hidden must not count: the tween is still at 0.5 when the node
        // returns and needs the next 0.6 s to finish.
        other.SetActive(false);
        _content.Run(0.5f);
        other.SetActive(true);
        Assert.Equal(0.5f, other.LocalPosition.X, 3);
        _content.Run(0.6f);
        Assert.Equal(1f, other.LocalPosition.X);
        Assert.False(other.HasTween());
    }

    [Fact]
    public void Game_time_holds_tweens_unless_they_follow_real_time_and_a_dead_node_ends_them()
    {
        Node dialog = _content.Host.Scenes.Create("Dialog");
        Node doomed = _content.Host.Scenes.Create("Doomed");
        bool completed = false;
        _node.TweenRotateTo(350f, 0.4f);
        dialog.TweenRotateTo(350f, 0.4f).IgnoringTimeScale().Eased(Ease.Linear);
        doomed.TweenMoveTo(Vector3.One, 0.1f).OnComplete(() => completed = true);
        _content.Host.Clock.TimeScale = 0f;
        // The node dies before its tween has moved at all, and its completion must not be called
        // even when game time runs again.
        _content.Host.Destroy(doomed);
        _content.Run(0.2f);
        Assert.Equal(0f, _node.LocalAngle);
        // The turn takes the short way, from 0 down by 10 degrees to 350. Halfway that is -5,
        // which the node gives as 355.
        Assert.Equal(355f, dialog.LocalAngle, 2);
        _content.Host.Clock.TimeScale = 1f;
        _content.Run(0.5f);
        Assert.Equal(350f, _node.LocalAngle, 3);
        Assert.False(completed);
    }

    [Fact]
    public void A_fade_keeps_the_colour_and_ping_pong_goes_back_and_forth()
    {
        var paint = _node.Add<Paint>();
        paint.Color = new Color(10, 20, 30, 255);
        _node.TweenFadeTo(0f, 0.5f).Eased(Ease.Linear).Looping(TweenLoop.PingPong);
        _content.Run(0.5f);
        // Red is changed while the tween runs and must survive the way back, so the fade may write
        // nothing but alpha.
        paint.Color = paint.Color with { R = 99 };
        Assert.Equal(0, paint.Color.A);
        _content.Run(0.5f);
        Assert.Equal(new Color(99, 20, 30, 255), paint.Color);
    }

    [Fact]
    public void A_template_holds_a_tween_as_a_table()
    {
        _content.Write("templates/thing.json", """
            { "name": "Thing", "components": { "Mover": { "tween":
              { "kind": "ScaleTo", "to": [2, 3, 0], "seconds": 0.1, "ease": "OutBack", "name": "grow" } } } }
            """);
        // Instantiating creates the Mover, whose OnCreate starts the tween, so it can be found by
        // name before a frame has run.
        Node made = _content.Host.Content.GetTemplate("thing").Instantiate();
        Assert.True(made.HasTween("grow"));
        _content.Run(0.2f);
        // The table gives 0 for z, yet the scale in z stays 1.
        Assert.Equal(new Vector3(2f, 3f, 1f), made.LocalScale);
    }

    /// <summary>
    /// TestContent registers the components of this assembly, which lets the template name this
    /// class. The field's name is the key "tween" in the table.
    /// </summary>
    public sealed class Mover : Component
    {
        public TweenSettings tween = new();

        /// <summary>
        /// Relies on the field being filled from the template before OnCreate is called.
        /// </summary>
        public override void OnCreate() => Node.Tween(tween);
    }

    private sealed class Paint : Component, IColored
    {
        public Color Color { get; set; }
    }

    private sealed class Once : Component
    {
        public Action? Action;

        public override void OnUpdate()
        {
            Action?.Invoke();
            // Cleared after the call, so later updates do nothing; an action that set a new one
            // from within would lose it here.
            Action = null;
        }
    }
}
