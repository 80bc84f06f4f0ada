/*
 * Checks how touches become gestures and which node receives them. A Finger moves the pointer
 * frame by frame, the TouchRouter passes it on, and the gestures on the board made by AddBoard
 * write their name and state number into _heard. The tests then compare that list, or look for
 * single entries that they added themselves. Time matters too: some pause with Run so that the
 * next tap isn't taken for part of the previous one.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;

namespace Zonkle.Engine.Tests.Input;

public sealed class GestureTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly Finger _finger;
    private readonly List<string> _heard = [];

    public GestureTests()
    {
        _content.Host.Scenes.Create("Camera").Add<Camera>();
        // Asked for only so that the router exists before the first touch.
        _content.Host.Service<TouchRouter>();
        _finger = new Finger(_content);
    }

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_tap_is_a_press_a_tap_and_a_release()
    {
        AddBoard();
        _finger.Tap(1, 1);
        Assert.Equal(["press 4", "tap 4", "release 4"], _heard);
    }

    [Theory]
    [InlineData(1f, 0.5f, true)]
    [InlineData(1f, 0.7f, false)]
    [InlineData(3f, 0.5f, true)]
    [InlineData(3f, 0.7f, false)]
    public void A_finger_that_stays_is_no_tap_by_the_players_own_watch(float hurry, float seconds, bool isTap)
    {
        AddBoard();
        _content.Host.Clock.Hurry = hurry;
        _finger.Down(0, 0);
        // Frames pass in hurried time, so the loop runs longer by the same factor: 0.5 seconds at
        // a hurry of 3 are 1.5 seconds of frames. The limit must lie between 0.5 and 0.7 of the
        // player's seconds in both cases.
        for (float held = 0f; held < seconds * hurry; held += 1f / 60f) _finger.Move(0, 0);
        _finger.Up();
        Assert.Equal(isTap, _heard.Contains("tap 4"));
    }

    [Fact]
    public void A_drag_changes_from_where_it_touched_and_is_no_tap()
    {
        Node board = AddBoard();
        float way = 0f;
        board.Require<PanGesture>().StateChanged += (gesture, state) =>
        {
            if (state == GestureState.Changed) way += gesture.ScreenPosition.X - gesture.PreviousScreenPosition.X;
        };

        _finger.Down(0, 0);
        // Too short a way to begin a pan, so nothing is heard in this frame.
        _finger.Move(0.05f, 0);
        _finger.Move(1, 0);
        _finger.Move(2, 0);
        _finger.Up();

        // State 2 begins the pan, 3 is a change and 4 the end. The move to 1 brings both the
        // beginning and a first change.
        Assert.Equal(["press 4", "pan 2", "pan 3", "pan 3", "pan 4", "release 4"], _heard);
        // The two changes add up to the whole way from the touch, 2 units of 96 pixels, so the
        // short move before the pan began isn't lost.
        Assert.Equal(2f * 96f, way, 1);
    }

    [Fact]
    public void A_second_finger_makes_no_tap_and_no_second_press()
    {
        AddBoard();
        var other = new Finger(_content, 1);
        _finger.Down(0, 0);
        other.Tap(1, 0);
        _finger.Up();
        // The release is heard once, and the first finger's lift is no tap either, since another
        // one joined it.
        Assert.Equal(["press 4", "release 4"], _heard);
    }

    [Fact]
    public void A_fast_lift_is_a_flick_and_a_slow_one_is_not()
    {
        Node board = AddBoard();
        Vector2 velocity = default;
        board.Add<FlickGesture>().StateChanged += (gesture, _) => velocity = ((FlickGesture)gesture).Velocity;

        _finger.Down(0, 0);
        // At 96 pixels per unit and 60 frames a second, this is 0.02 * 96 * 60, about 115 pixels a
        // second; the second round makes 2880.
        for (int i = 1; i <= 5; i++) _finger.Move(0, i * 0.02f);
        _finger.Up();
        Assert.Equal(default, velocity);

        _finger.Down(0, 0);
        for (int i = 1; i <= 5; i++) _finger.Move(0, i * 0.5f);
        // The frame in which it lifts brings no way of its own, and doesn't count.
        _finger.Up();
        Assert.True(velocity.Y > 2000f && MathF.Abs(velocity.X) < 1f);
    }

    [Fact]
    public void A_gesture_that_is_off_hears_nothing_of_the_touch_it_missed()
    {
        Node board = AddBoard();
        board.Require<TapGesture>().Enabled = false;
        _finger.Down(0, 0);
        // Switched on again before the lift, so the gesture sees an end whose beginning it missed,
        // and must not make a tap of it.
        board.Require<TapGesture>().Enabled = true;
        _finger.Up();
        Assert.Equal(["press 4", "release 4"], _heard);
    }

    /// <summary>
    /// The smaller z is nearer. The front sphere wins at -1, loses behind the board at 1, and lets
    /// the touch through when its collider is disabled.
    /// </summary>
    [Theory]
    [InlineData(-1f, true, "front")]
    [InlineData(1f, true, "board")]
    [InlineData(-1f, false, "board")]
    public void The_nearest_enabled_area_takes_the_touch(float z, bool enabled, string expected)
    {
        AddBoard().Require<PressGesture>().StateChanged += (_, _) => _heard.Add("board");
        Node front = _content.Host.Scenes.Create("Front");
        front.Position = new Vector3(0, 0, z);
        front.Add<SphereCollider>(c => c.Enabled = enabled);
        front.Add<TouchItem>().Pressed += () => _heard.Add("front");

        _finger.Tap(0.2f, 0f);
        Assert.Contains(expected, _heard);
        Assert.DoesNotContain(expected == "front" ? "board" : "front", _heard);
    }

    [Fact]
    public void What_appears_during_a_touch_does_not_see_its_end()
    {
        // The dialog is created while the press is being handled and covers the board at once, so
        // the lift happens over it.
        AddBoard().Require<PressGesture>().StateChanged += (_, _) =>
        {
            Node dialog = _content.Host.Scenes.Create("Dialog");
            dialog.Position = new Vector3(0, 0, -5);
            dialog.Add<BoxCollider>(c => c.Size = new Vector2(10, 10));
            dialog.Add<ReleaseGesture>().StateChanged += (_, _) => _heard.Add("dialog");
            dialog.Add<TouchItem>().Clicked += () => _heard.Add("dialog");
        };
        _finger.Tap(0, 0);
        Assert.DoesNotContain("dialog", _heard);
        // Leaves enough time for the next tap to count as a new click. It meets the dialog from
        // the start, which gives two entries: one from the release and one from the click.
        _content.Run(1f);
        _finger.Tap(0, 0);
        Assert.Equal(2, _heard.Count(line => line == "dialog"));
    }

    [Fact]
    public void A_double_click_on_a_button_that_goes_away_does_not_reach_what_lay_beneath()
    {
        AddBoard();
        Node button = _content.Host.Scenes.Create("Button");
        button.Position = new Vector3(0, 0, -1);
        button.Add<SphereCollider>();
        button.Add<TouchItem>().Clicked += () => button.SetActive(false);

        _finger.Tap(0, 0);
        // Short enough for a double click. The button is gone by now, yet the board beneath must
        // hear neither press nor tap.
        _content.Run(0.15f);
        _finger.Tap(0, 0);
        Assert.Empty(_heard);

        // Elsewhere, or later, a click is a new one.
        _finger.Tap(2, 0);
        _content.Run(0.5f);
        _finger.Tap(0, 0);
        Assert.Equal(2, _heard.Count(line => line == "tap 4"));
    }

    [Fact]
    public void Quick_clicks_at_things_that_fly_past_count_however_many_have_missed()
    {
        AddBoard();
        _finger.Tap(0, 0);
        int hits = 0;
        Node bird = _content.Host.Scenes.Create("Bird");
        bird.Position = new Vector3(0, 0, -1);
        bird.Add<SphereCollider>();
        bird.Add<TouchItem>().Pressed += () => hits++;
        // It comes without a pause at the same place, as in a double click, but what the first tap
        // hit is still there, so the bird must be reached.
        _finger.Tap(0, 0);
        Assert.Equal(1, hits);
    }

    [Fact]
    public void What_has_no_size_is_hit_by_nothing()
    {
        AddBoard();
        Node waiting = _content.Host.Scenes.Create("Waiting");
        (waiting.Position, waiting.LocalScale) = (new Vector3(0, 0, -1), new Vector3(0, 0, 1));
        waiting.Add<BoxCollider>();
        waiting.Add<TouchItem>().Pressed += () => _heard.Add("waiting");
        _finger.Tap(0, 0);
        Assert.Equal(["press 4", "tap 4", "release 4"], _heard);
    }

    private Node AddBoard()
    {
        Node board = _content.Host.Scenes.Create("Board");
        board.Add<BoxCollider>(c => c.Size = new Vector2(8, 8));
        Listen(board.Add<PressGesture>(), "press");
        Listen(board.Add<PanGesture>(), "pan");
        Listen(board.Add<TapGesture>(), "tap");
        Listen(board.Add<ReleaseGesture>(), "release");
        return board;
    }

    /// <summary>
    /// The state is written as its number, as in "pan 2".
    /// </summary>
    private void Listen(Gesture gesture, string name) => gesture.StateChanged += (_, state) => _heard.Add($"{name} {(int)state}");
}
