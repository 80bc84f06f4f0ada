/*
 * Plays short clips on a small tree, Body with Arm and Hand below it, and reads where the nodes
 * end up. Add makes a clip of one second and gives it to the player, Play starts it, and
 * _content.Run lets time pass, after which the local positions and angles show how the player has
 * mixed its clips. Events that the player reports are gathered in _events. xUnit makes a new
 * object for each case, so no clip or event is left over from another.
 */
using Zonkle.Engine.Animation;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tests.Animation;

public sealed class AnimationPlayerTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly AnimationPlayer _player;
    private readonly Node _arm;
    private readonly Node _hand;
    private readonly List<string> _events = [];

    public AnimationPlayerTests()
    {
        Node body = _content.Host.Scenes.Create("Body");
        _arm = _content.Host.Scenes.Create("Arm", body);
        _hand = _content.Host.Scenes.Create("Hand", _arm);
        _player = body.Add<AnimationPlayer>();
        // Written as "move 1". The theory splits at the space and takes the second word, so the
        // name of its clip must not have a space.
        _player.EventReached += (state, reached) => _events.Add($"{state.Name} {reached.Argument}");
    }

    public void Dispose() => _content.Dispose();

    [Theory]
    [InlineData(WrapMode.Once, 1f, "1 2")]
    [InlineData(WrapMode.ClampForever, 1f, "1 2")]
    [InlineData(WrapMode.Loop, 0.5f, "1 2 1 2 1")]
    [InlineData(WrapMode.PingPong, 0.5f, "1 2 2 1 1")]
    public void Each_wrap_mode_shows_its_place_after_two_and_a_half_rounds_and_reports_events_once_a_round(WrapMode wrap, float value, string reported)
    {
        // Events lie at 0 and 0.8 s. In 2.5 s Loop passes 0, 0.8, 1, 1.8 and 2: "1 2 1 2 1".
        // PingPong meets the second on its way back at 1.2, and the first at 2 both as the end of
        // that way and as the start of the next: "1 2 2 1 1".
        ClipState state = Add("move", wrap, 0f, 1f, new ClipEvent(0f, 1), new ClipEvent(0.8f, 2));
        _player.Play("move");
        _content.Run(2.5f);
        Assert.Equal(value, _arm.LocalPosition.X, 2);
        Assert.Equal(reported, string.Join(' ', _events.Select(static line => line.Split(' ')[1])));
        Assert.Equal(wrap != WrapMode.Once, _player.IsPlaying("move"));

        const float week = 7f * 24f * 3600f;
        // At 604,800 s a float only moves in steps of 0.0625 s, so short frames added to such a
        // time would be lost. The clip must still move on by 0.25. The week is an even number of
        // seconds, so PingPong keeps its direction.
        state.Time += week;
        _content.Run(0.25f);
        Assert.Equal(MathF.Min(value + 0.25f, 1f), _arm.LocalPosition.X, 2);
    }

    [Fact]
    public void Higher_layers_take_their_weight_first_and_additive_clips_come_on_top()
    {
        Add("low", WrapMode.Loop, 4f, 4f);
        ClipState high = Add("high", WrapMode.Loop, 8f, 8f);
        (high.Layer, high.Weight) = (1, 0.25f);
        ClipState extra = Add("extra", WrapMode.ClampForever, 10f, 12f);
        (extra.Layer, extra.Blend, extra.Weight) = (2, ClipBlend.Additive, 0.5f);

        _player.Play("low");
        _player.Play("high");
        _content.Run(0.1f);
        // The higher layer takes 0.25 * 8 = 2 and leaves three quarters to the lower one, 0.75 * 4
        // = 3.
        Assert.Equal(5f, _arm.LocalPosition.X, 3);
        _player.Play("extra");
        _content.Run(1.1f);
        // An additive clip counts by its change from its first value: (12 - 10) * 0.5 = 1 on top
        // of 5.
        Assert.Equal(6f, _arm.LocalPosition.X, 3);

        _player.Play("low", StopMode.All);
        _content.Run(0.1f);
        Assert.Equal(4f, _arm.LocalPosition.X, 3);
    }

    [Fact]
    public void Mixing_limits_a_clip_to_the_nodes_that_are_named()
    {
        ClipState state = Add("both", WrapMode.Loop, 3f, 3f);
        // The clip has tracks for both nodes, so without this line the arm would move to 3 as
        // well.
        state.AddMixingTransform(_hand, false);
        _player.Play("both");
        _content.Run(0.1f);
        Assert.Equal((0f, 3f), (_arm.LocalPosition.X, _hand.LocalPosition.X));
    }

    [Fact]
    public void A_queued_copy_waits_for_the_end_and_a_new_clip_takes_over_smoothly()
    {
        _player.SmoothSeconds = 0.2f;
        Add("first", WrapMode.Once, 0f, 1f);
        Add("second", WrapMode.Loop, 5f, 5f);
        _player.Play("first");
        _player.PlayQueued("second");
        _content.Run(0.95f);
        Assert.True(_player.IsPlaying("first"));
        _content.Run(0.1f);
        Assert.Contains(_player.States, static state => state is { Name: "second - Queued Clone", Enabled: true });
        // The change is about 0.05 s old and takes 0.2 s, so the arm must be on its way from 1 to
        // 5 and not there yet.
        Assert.InRange(_arm.LocalPosition.X, 1f, 4.5f);
        _content.Run(0.3f);
        Assert.Equal(5f, _arm.LocalPosition.X, 3);
    }

    [Fact]
    public void Who_has_turned_a_somersault_doesnt_turn_back_when_the_next_clip_takes_over()
    {
        _player.SmoothSeconds = 0.2f;
        foreach ((string name, float angle) in (ReadOnlySpan<(string, float)>)[("somersault", 360f), ("rest", 10f)])
        {
            var curve = new Curve(new CurveKey(0f, angle, 0f, 0f), new CurveKey(1f, angle, 0f, 0f));
            _player.AddClip(new TransformClip(name, 1f, WrapMode.Loop, [new TransformTrack("Arm", TransformProperty.Angle, curve)], []));
        }
        _player.Play("somersault");
        _content.Run(0.5f);
        _player.Play("rest");
        for (int frame = 0; frame < 20; frame++)
        {
            _content.Run(1f / 60f);
            // The remainder maps 360 to 0, so the short way goes from 0 to 10. Mixing the plain
            // numbers would pass 185, which is -175 here.
            Assert.InRange(MathF.IEEERemainder(_arm.LocalAngle, 360f), -1f, 12f);
        }
    }

    [Fact]
    public void A_smooth_curve_rests_at_its_turning_points()
    {
        Curve curve = Curve.Smooth([(0f, 0f), (1f, 10f), (2f, 0f), (3f, 1f), (4f, 5f)]);
        for (float time = 0f; time <= 4f; time += 0.05f) Assert.InRange(curve.Evaluate(time), 0f, 10f);
        // A straight line would be at 9 here; a curve that levels out before its turning point is
        // already higher.
        Assert.True(curve.Evaluate(0.9f) > 9.5f);
        Assert.Equal((0f, 5f), (curve.Evaluate(-1f), curve.Evaluate(9f)));
    }

    /// <summary>A clip of one second that moves both nodes along x.</summary>
    private ClipState Add(string name, WrapMode wrap, float from, float to, params ClipEvent[] events)
    {
        // Both slopes equal the change over the one second, so the curve is a straight line: from
        // 0 to 1 it gives 0.5 at half time. With equal ends it stays constant.
        var curve = new Curve(new CurveKey(0f, from, to - from, to - from), new CurveKey(1f, to, to - from, to - from));
        return _player.AddClip(new TransformClip(name, 1f, wrap,
            [new TransformTrack("Arm", TransformProperty.X, curve), new TransformTrack("Arm/Hand", TransformProperty.X, curve)], events));
    }
}
