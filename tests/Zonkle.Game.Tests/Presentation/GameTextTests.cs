using System.Numerics;
using System.Reflection;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;
using Zonkle.Game.Tests.Board;
using Zonkle.Physics;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Tests.Presentation;

public sealed class GameTextTests : IDisposable
{
    private readonly ShootingRange _range = new();

    public void Dispose() => _range.Dispose();

    [Theory]
    [InlineData(5.5f)]
    [InlineData(-5.5f)]
    public void A_text_at_the_edge_is_pushed_between_the_posts_and_rises_straight_up(float x)
    {
        GameTextController text = Show("Free ball!", x);
        text.SetPositionTween(new Vector3(x, 0f, 0f), new Vector3(x, 1f, 0f), 2f);
        float place = text.Node.Position.X;
        Assert.True(Shown(text).Max.X <= 5.001f && Shown(text).Min.X >= -5.001f);
        _range.Game.Run(0.6f);
        Assert.Equal(place, text.Node.Position.X, 0.001f);
        Assert.Equal(1f, text.Node.Position.Y, 0.01f);
    }

    [Fact]
    public void Words_that_come_together_stand_apart()
    {
        _range.Fire();
        GameTextController first = Show("Point boost!", 0f), second = Show("SPYGLASS 3 shots", 0.3f);
        _range.Game.Run(0.3f);
        Assert.False(Shown(first).Overlaps(Shown(second)));
    }

    [Fact]
    public void A_word_leaves_room_for_one_that_is_sinking()
    {
        var peg = new Vector3(0f, -5.5f, 0f);
        GameTextController sinking = Managers.gameTextManager.ActivateGameText("Point boost!", peg, 1f, ObjectPoolManager.PoolType.GameText_PurplePeg);
        sinking.SetPositionTween(peg, peg - 1.4f * Vector3.UnitY, 1f);
        _range.Game.Run(0.1f);
        GameTextController below = Managers.gameTextManager.ActivateGameText("Free ball!", peg + new Vector3(1f, -1.5f, 0f), 1f, ObjectPoolManager.PoolType.GameText_FreeBall);
        _range.Game.Run(0.8f);
        Assert.False(Shown(sinking).Overlaps(Shown(below)));
    }

    [Fact]
    public void Words_leave_the_numbers_of_pegs_and_the_cannon_free()
    {
        GameTextController number = Managers.gameTextManager.ActivateGameText("1,000", Vector3.Zero, 1f, ObjectPoolManager.PoolType.GameText_Score);
        Vector3 muzzle = _range.Cannon.firePoint.Position, pivot = _range.Cannon.rotationPoint.Position;
        GameTextController beside = Show("Point boost!", 0.5f),
            above = Managers.gameTextManager.ActivateGameText("SPYGLASS", muzzle + 0.6f * Vector3.UnitY, 1f, ObjectPoolManager.PoolType.GameText_GreenPeg);
        _range.Game.Run(0.3f);
        Assert.False(Shown(number).Overlaps(Shown(beside)));
        Assert.False(Shown(above).Overlaps(Bounds.Around(muzzle.AsVector2(), Vector2.Zero).Including(pivot.AsVector2())));
    }

    [Fact]
    public void The_name_of_a_power_steps_aside_instead_of_rising_across_its_peg()
    {
        Managers.gameTextManager.ActivateGameText("100", new Vector3(0f, 1.5f, 0f), 1f, ObjectPoolManager.PoolType.GameText_Score);
        GameTextController name = Managers.gameTextManager.ActivateGameText("SPYGLASS", Vector3.Zero, 1f, ObjectPoolManager.PoolType.GameText_GreenPeg);
        name.SetPositionTween(Vector3.Zero, Vector3.UnitY, 1f);
        _range.Game.Run(0.05f);
        Assert.InRange(Shown(name).Min.Y, 0f, 1f);
    }

    [Fact]
    public void A_word_stays_at_its_peg_when_numbers_stand_to_one_side_of_it()
    {
        GameTextController[] numbers = [.. Enumerable.Range(-4, 9).Select(static i =>
            Managers.gameTextManager.ActivateGameText("100", new Vector3(-0.9f, i * 0.6f, 0f), 1f, ObjectPoolManager.PoolType.GameText_Score))];
        GameTextController word = Show("Point boost!", 0f);
        _range.Game.Run(0.3f);
        Assert.DoesNotContain(numbers, number => Shown(number).Overlaps(Shown(word)));
        Assert.True(Shown(word).Overlaps(Bounds.Around(Vector2.Zero, new Vector2(0.4f))));
    }

    [Fact]
    public void A_word_stands_at_its_peg_when_the_numbers_there_are_all_but_gone()
    {
        Managers.gameTextManager.ActivateGameText("1,000", Vector3.Zero, 1f, ObjectPoolManager.PoolType.GameText_Score);
        _range.Game.Run(0.95f);
        GameTextController word = Show("Point boost!", 0.5f);
        _range.Game.Run(0.3f);
        Assert.Equal(0.5f, word.Node.Position.X, 0.001f);
        Assert.Equal(0f, word.Node.Position.Y, 0.001f);
    }

    [Fact]
    public void Scores_of_pegs_that_are_hit_at_once_stand_apart()
    {
        GameTextController[] scores = [.. new[] { 0f, 0.5f, 0.9f, 0.2f, 0.6f, 0.4f, 0.7f }.Select(static x =>
            Managers.gameTextManager.ActivateGameText("200", new Vector3(x, 0f, 0f), 1f, ObjectPoolManager.PoolType.GameText_Score))];
        _range.Game.Run(0.3f);
        Assert.Contains(scores, static score => score.Node.Position.Y == 0f);
        Assert.All(scores, score => Assert.DoesNotContain(scores, other => other != score && Shown(other).Overlaps(Shown(score))));
    }

    [Fact]
    public void A_number_stays_at_its_peg_when_words_come_with_it_and_keeps_off_words_that_stand_there_already()
    {
        GameTextController word = Show("Point boost!", 0f);
        GameTextController together = Managers.gameTextManager.ActivateGameText("100", Vector3.Zero, 1f, ObjectPoolManager.PoolType.GameText_Score);
        _range.Game.Run(0.3f);
        GameTextController later = Managers.gameTextManager.ActivateGameText("100", word.Node.Position, 1f, ObjectPoolManager.PoolType.GameText_Score);
        _range.Game.Run(0.3f);
        Assert.Equal(Vector3.Zero, together.Node.Position);
        Assert.DoesNotContain([together, later], number => Shown(number).Overlaps(Shown(word)));
    }

    [Fact]
    public void In_a_close_up_scores_stay_at_pegs_that_lie_apart_there()
    {
        _range.Game.Host.Service<Painter>().MainCamera!.Size *= 0.5f;
        GameTextController[] scores = [.. new[] { 0f, 0.5f, 1f }.Select(static x =>
            Managers.gameTextManager.ActivateGameText("200", new Vector3(x, 0f, 0f), 1f, ObjectPoolManager.PoolType.GameText_Score))];
        _range.Game.Run(0.3f);
        Assert.All(scores, static score => Assert.Equal(0f, score.Node.Position.Y));
    }

    [Fact]
    public void A_delayed_text_shows_for_its_whole_time_and_comes_back_opaque()
    {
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
        _range.Game.Run(0.4f);
        Assert.Equal(1f, text.Node.Require<TextRenderer>().Alpha);
    }

    [Fact]
    public void Words_beside_a_high_peg_keep_off_the_meters()
    {
        GameTextController text = Managers.gameTextManager.ActivateGameText("SPYGLASS", new Vector3(-3f, 6.8f, 0f), 5f, ObjectPoolManager.PoolType.GameText_GreenPeg);
        _range.Game.Run(0.5f);
        Assert.InRange(Shown(text).Max.Y, 4f, 7.2f);
    }

    [Fact]
    public void A_number_makes_way_for_a_ball_that_lies_on_its_peg()
    {
        Ball ball = _range.Fire();
        _range.Game.Run(0.2f);
        ball.GetPhysShape()!.SetVelocity(0f, 0f);
        Managers.physLibManager.gravityStrength = 0f;
        GameTextController number = Managers.gameTextManager.ActivateGameText("100", ball.Node.Position, 1f, ObjectPoolManager.PoolType.GameText_Score);
        _range.Game.Run(0.3f);
        Assert.InRange(Shown(number).Min.Y - ball.Node.Position.Y, 0.2f, 0.5f);
    }

    [Fact]
    public void A_number_makes_way_for_a_ball_that_stands_still_and_stays_near_it()
    {
        Ball ball = _range.Fire();
        _range.Game.Run(0.2f);
        Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        GameTextController number = Managers.gameTextManager.ActivateGameText("100", ball.Node.Position, 1f, ObjectPoolManager.PoolType.GameText_Score);
        _range.Game.Run(0.3f);
        Assert.InRange(Shown(number).Min.Y - ball.Node.Position.Y, 0.2f, 0.5f);

        Vector3 place = ball.Node.Position;
        GameTextController later = Managers.gameTextManager.ActivateGameText("200", place - new Vector3(0.3f, 0.1f, 0f), 1f, ObjectPoolManager.PoolType.GameText_Score);
        _range.Game.Run(0.3f);
        Assert.False(Shown(later).Overlaps(Shown(number)) || Shown(later).Contains(new Vector2(place.X, place.Y)));
        Assert.InRange(Vector3.Distance(later.Node.Position, place), 0.2f, 1f);
    }

    [Fact]
    public void A_number_beside_a_ball_does_not_cross_it_when_it_rolls_on()
    {
        Ball ball = _range.Fire();
        _range.Game.Run(0.2f);
        Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        Vector3 place = ball.Node.Position;
        GameTextController number = Managers.gameTextManager.ActivateGameText("100", place - new Vector3(0f, 0.3f, 0f), 2f, ObjectPoolManager.PoolType.GameText_Score);
        _range.Game.Run(0.3f);
        float side = MathF.Sign(number.Node.Position.X - place.X);
        Assert.NotEqual(0f, side);
        ball.GetPhysShape()!.SetPos(place.X + side * 0.3f, place.Y);
        _range.Game.Run(0.3f);
        Assert.Equal(side, MathF.Sign(number.Node.Position.X - ball.Node.Position.X));
    }

    [Fact]
    public void A_pause_leaves_the_numbers_in_their_places()
    {
        Ball ball = _range.Fire();
        _range.Game.Run(0.2f);
        GameTextController number = Managers.gameTextManager.ActivateGameText("100", ball.Node.Position, 1f, ObjectPoolManager.PoolType.GameText_Score);
        Vector3 place = number.Node.Position;
        Managers.boardManager.PauseLevel();
        _range.Game.Run(0.1f);
        Assert.Equal(place, number.Node.Position);
    }

    [Fact]
    public void A_word_stands_beside_the_ball_and_goes_when_the_ball_comes()
    {
        Ball ball = _range.Fire();
        _range.Game.Run(0.2f);
        Vector3 place = ball.Node.Position;
        GameTextController text = Managers.gameTextManager.ActivateGameText("SPYGLASS", place, 5f, ObjectPoolManager.PoolType.GameText_GreenPeg);
        _range.Game.Run(0.1f);
        Assert.True(text.Node.ActiveInTree);
        for (int i = 0; i < 240 && text.Node.ActiveInTree; i++)
        {
            Vector2 middle = Shown(text).Center;
            // The ball flies straight at the word, wherever that goes.
            if (i > 10) ball.GetPhysShape()!.SetVelocity((middle.X - ball.Node.Position.X) * 4f, (middle.Y - ball.Node.Position.Y) * 4f);
            _range.Game.Run(1f / 60f);
            if (text.Node.ActiveInTree && text.Node.Require<TextRenderer>().Alpha == 1f)
                Assert.False(Shown(text).Contains(new Vector2(ball.Node.Position.X, ball.Node.Position.Y)), "The word hides the ball.");
        }
        Assert.False(text.Node.ActiveInTree);
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(1f)]
    [InlineData(-6f)]
    [InlineData(-11f)]
    public void A_word_stands_clear_of_the_way_that_the_ball_takes(float sideways)
    {
        Ball ball = _range.Fire();
        ball.GetPhysShape()!.SetPos(0f, 0f);
        ball.GetPhysShape()!.SetVelocity(sideways, 14f);
        _range.Game.Run(1f / 60f);
        GameTextController text = Managers.gameTextManager.ActivateGameText("SPYGLASS", Vector3.Zero, 1f, ObjectPoolManager.PoolType.GameText_GreenPeg);
        _range.Game.Run(0.3f);
        Assert.True(text.Node.ActiveInTree);
    }

    [Fact]
    public void A_word_rather_hides_orange_pegs_than_stays_away_for_a_ball_that_is_leaving()
    {
        (float X, float Y)[] pegs = [(0f, 1.2f), (0f, -1.3f), (0f, 2.2f), (0f, -2.4f), (0f, 3.4f), (3f, 0.9f), (-3.4f, 0.9f), (3f, -1.1f), (-3.4f, -1.1f), (3f, 0.4f), (-3.4f, 0.4f)];
        string places = string.Join(", ", pegs.SelectMany(peg => (string[])[$"[{peg.X / 0.85f}, {peg.Y / 0.85f}]", $"[{(peg.X + 0.4f) / 0.85f}, {peg.Y / 0.85f}]"]));
        using var level = new TestLevel($$"""{ "orange": 22, "purple": 0, "green": 0, "layout": [ { "id": "around", "points": { "at": [{{places}}] } } ] }""");
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Ball ball = Managers.objectRegistry.primaryShooter.SpawnBall(Vector3.Zero, Managers.objectRegistry.levelObjects).Require<Ball>();
        level.Game.Run(1f / 60f);
        Managers.physLibManager.SetupWorld(true);
        ball.GetPhysShape()!.SetPos(-0.5f, 0f);
        ball.GetPhysShape()!.SetVelocity(40f, 0f);
        GameTextController text = Show("Point boost!", 0f);
        level.Game.Run(1f / 60f);
        Assert.True(text.Node.ActiveInTree);
    }

    [Fact]
    public void The_word_for_a_found_secret_comes_back_when_the_balls_have_passed()
    {
        _range.Fire();
        for (int x = -5; x <= 5; x++)
            for (int y = -4; y <= 5; y++) _range.Cannon.SpawnBall(new Vector3(x, y, 0f), Managers.objectRegistry.levelObjects);
        _range.Game.Run(1f / 60f);
        Managers.pegManager.ShowSecretPegAnimation(Vector3.Zero);
        _range.Game.Run(0.3f);
        string secret = LocalizationManager.GetInstance().GetLocalizedString("SecretPegFound");
        TextRenderer word = Assert.Single(_range.Game.Host.Scenes.FindComponents<TextRenderer>(), text => text.Text == secret);
        Assert.Equal(0f, word.Alpha);
        Managers.boardManager.DestroyActiveBalls();
        _range.Game.Run(0.3f);
        Assert.Equal(1f, word.Alpha);
        _range.Game.Run(2.5f);
        Assert.False(word.Node.ActiveInTree);
    }

    [Fact]
    public void A_word_without_room_does_not_even_begin()
    {
        _range.Fire();
        for (int x = -5; x <= 5; x++)
            for (int y = -4; y <= 5; y++) _range.Cannon.SpawnBall(new Vector3(x, y, 0f), Managers.objectRegistry.levelObjects);
        _range.Game.Run(1f / 60f);
        GameTextController text = Show("Point boost!", 0f);
        _range.Game.Run(1f / 60f);
        Assert.False(text.Node.ActiveInTree);
    }

    [Fact]
    public void A_lasting_word_comes_back_when_the_ball_has_gone()
    {
        Ball ball = _range.Fire();
        Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        GameTextController text = Show("Tap to bloom!", 0f);
        text.isLasting = true;
        _range.Game.Run(0.3f);
        foreach (bool isHidden in (ReadOnlySpan<bool>)[true, false])
        {
            Vector2 place = isHidden ? Shown(text).Center : new Vector2(0f, -9f);
            ball.GetPhysShape()!.SetPos(new DromVector2(place.X, place.Y));
            _range.Game.Run(0.3f);
            Assert.Equal(isHidden ? 0f : 1f, text.Node.Require<TextRenderer>().Alpha);
        }
    }

    [Fact]
    public void In_a_close_up_words_are_silent_and_numbers_keep_their_size_inside_the_view()
    {
        Camera camera = _range.Game.Host.Service<Painter>().MainCamera!;
        GameTextController word = Show("Free ball!", 0f);
        GameTextController number = Managers.gameTextManager.ActivateGameText("1,000", new Vector3(2.6f, 0f, 0f), 2f, ObjectPoolManager.PoolType.GameText_Score);
        _range.Game.Run(0.4f);
        float width = Shown(number).Size.X / camera.VisibleBounds.Size.X;
        camera.Size *= 0.5f;
        _range.Game.Run(0.1f);
        Assert.False(word.Node.ActiveInTree);
        Assert.Equal(width, Shown(number).Size.X / camera.VisibleBounds.Size.X, 0.001f);
        Assert.True(Shown(number).Max.X <= camera.VisibleBounds.Max.X + 0.001f);
        GameTextController unseen = Managers.gameTextManager.ActivateGameText("100", new Vector3(0f, -9f, 0f), 2f, ObjectPoolManager.PoolType.GameText_Score);
        _range.Game.Run(0.1f);
        Assert.False(camera.VisibleBounds.Overlaps(Shown(unseen)));
    }

    /// <summary>The longest thing said in any language shrinks to fit between the walls.</summary>
    [Fact]
    public void The_widest_text_fits_the_screen()
    {
        string longest = LocalizationManager.Locales.SelectMany(locale => LocalizationManager.ProcessCSVText(_range.Game.Host.Content.ReadText($"texts/{locale}.csv")!))
            .Where(entry => entry.Key is "TotalMissID" or "SecretPegFound" or "BossBattleCoinFlipLoss" or "PointBoostID" or "LastBallID").MaxBy(entry => entry.Value.Length).Value;
        foreach (FieldInfo kind in typeof(ObjectPoolManager.PoolType).GetFields().Where(kind => kind.Name.StartsWith("GameText_")))
            Assert.InRange(Shown(Managers.gameTextManager.ActivateGameText(longest + longest, Vector3.Zero, 1f, (string)kind.GetRawConstantValue()!)).Size.X, 1f, 10f);
    }

    private GameTextController Show(string text, float x) =>
        Managers.gameTextManager.ActivateGameText(text, new Vector3(x, 0f, 0f), 1f, ObjectPoolManager.PoolType.GameText_FreeBall);

    private static Bounds Shown(GameTextController text) => text.Node.Require<TextRenderer>().DrawnBounds.Transformed(text.Node.ToWorld);
}
