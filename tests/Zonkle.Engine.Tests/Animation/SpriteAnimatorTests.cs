/*
 * Plays clips of named sprites from a small JSON file and checks which sprite the renderer shows
 * at a given time. Both clips run at 10 sprites a second, so each sprite stays for 0.1 s. Play and
 * SetFrame act at once, while everything else happens as _content.Run lets the host's clock go on.
 */
using Zonkle.Engine.Animation;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tests.Animation;

public sealed class SpriteAnimatorTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly SpriteAnimator _animator;
    private readonly SpriteRenderer _sprite;

    public SpriteAnimatorTests()
    {
        Directory.CreateDirectory(Path.Combine(_content.Folder, "clips"));
        _content.Write("clips/frog.json", """
            { "jump": { "frames": ["a", "b", "c"], "rate": 10 },
              "idle": { "frames": ["x", "y", "z"], "rate": 10, "loop": "PingPong" } }
            """);
        Node node = _content.Host.Scenes.Create("Frog");
        _sprite = node.Add<SpriteRenderer>();
        // Names the file without folder or ending, and the clip that Play() starts when it gets no
        // name.
        _animator = node.Add<SpriteAnimator>(a => (a.Clips, a.DefaultClip) = ("frog", "jump"));
    }

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_clip_that_plays_once_reports_its_end_and_leaves_its_last_sprite()
    {
        var reports = new List<string>();
        _animator.Completed += (_, clip) =>
        {
            // Noted before idle starts: at the report the clip has already stopped, but its last
            // sprite is still there. The count keeps a later report from starting idle again.
            reports.Add($"{clip.Name} {_sprite.Sprite} {_animator.IsPlaying}");
            if (reports.Count == 1) _animator.Play("idle");
        };
        _animator.Play();
        Assert.Equal("a", _sprite.Sprite);
        _content.Run(0.25f);
        Assert.Equal("c", _sprite.Sprite);
        // Now 0.33 s have passed, and jump ended at 0.3.
        _content.Run(0.08f);
        Assert.Equal(["jump c False"], reports);

        var seen = new List<string>();
        for (int i = 0; i < 6; i++)
        {
            seen.Add(_sprite.Sprite);
            _content.Run(0.1f);
        }
        // The turning points z and x come once each, not twice.
        Assert.Equal(["x", "y", "z", "y", "x", "y"], seen);

        _animator.Play();
        _animator.Stop();
        _content.Run(1f);
        // Play() has gone back to jump and its first sprite. Stop leaves that sprite and doesn't
        // count as an end, so there is still one report.
        Assert.Equal("a", _sprite.Sprite);
        Assert.Single(reports);
    }

    [Fact]
    public void It_follows_slow_motion_rests_while_paused_and_shows_any_frame()
    {
        _animator.Play();
        _content.Host.Clock.TimeScale = 0.5f;
        _content.Run(0.25f);
        // Half speed makes 0.125 s of the 0.25 s, which is the second sprite.
        Assert.Equal("b", _sprite.Sprite);
        _animator.Pause();
        _content.Run(1f);
        _animator.SetFrame(2);
        // Still playing although paused. Had the clip gone on, the 0.5 s at half speed would have
        // ended it.
        Assert.Equal((2, true, "c"), (_animator.CurrentFrame, _animator.IsPlaying, _sprite.Sprite));
        _animator.StopAndResetFrame();
        Assert.Equal((0, false, "a"), (_animator.CurrentFrame, _animator.IsPlaying, _sprite.Sprite));
    }

    [Fact]
    public void A_clip_file_is_refused_by_field()
    {
        // The misspelt field is reported when the clip is played, not when Clips is set, and the
        // message has to name it.
        _content.Write("clips/bad.json", """{ "jump": { "frams": ["a"] } }""");
        _animator.Clips = "bad";
        Assert.Contains("frams", Assert.Throws<ContentException>(() => _animator.Play("jump")).Message);
    }
}
