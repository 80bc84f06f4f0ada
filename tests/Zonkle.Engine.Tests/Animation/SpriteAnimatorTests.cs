using Zonkle.Engine.Animation;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tests.Animation;

public sealed class SpriteAnimatorTests : IDisposable
{
    private readonly TestContent content = new();
    private readonly SpriteAnimator animator;
    private readonly SpriteRenderer sprite;

    public SpriteAnimatorTests()
    {
        Directory.CreateDirectory(Path.Combine(content.Folder, "clips"));
        content.Write("clips/frog.json", """
            { "jump": { "frames": ["a", "b", "c"], "rate": 10 },
              "idle": { "frames": ["x", "y", "z"], "rate": 10, "loop": "PingPong" } }
            """);
        Node node = content.Host.Scenes.Create("Frog");
        sprite = node.Add<SpriteRenderer>();
        animator = node.Add<SpriteAnimator>(a => (a.Clips, a.DefaultClip) = ("frog", "jump"));
    }

    public void Dispose() => content.Dispose();

    [Fact]
    public void A_clip_that_plays_once_reports_its_end_and_leaves_its_last_sprite()
    {
        var reports = new List<string>();
        animator.Completed += (_, clip) =>
        {
            reports.Add($"{clip.Name} {sprite.Sprite} {animator.IsPlaying}");
            if (reports.Count == 1) animator.Play("idle");
        };
        animator.Play();
        Assert.Equal("a", sprite.Sprite);
        content.Run(0.25f);
        Assert.Equal("c", sprite.Sprite);
        content.Run(0.08f);
        Assert.Equal(["jump c False"], reports);

        var seen = new List<string>();
        for (int i = 0; i < 6; i++)
        {
            seen.Add(sprite.Sprite);
            content.Run(0.1f);
        }
        Assert.Equal(["x", "y", "z", "y", "x", "y"], seen);

        animator.Play();
        animator.Stop();
        content.Run(1f);
        Assert.Equal("a", sprite.Sprite);
        Assert.Single(reports);
    }

    [Fact]
    public void It_follows_slow_motion_rests_while_paused_and_shows_any_frame()
    {
        animator.Play();
        content.Host.Clock.TimeScale = 0.5f;
        content.Run(0.25f);
        Assert.Equal("b", sprite.Sprite);
        animator.Pause();
        content.Run(1f);
        animator.SetFrame(2);
        Assert.Equal((2, true, "c"), (animator.CurrentFrame, animator.IsPlaying, sprite.Sprite));
        animator.StopAndResetFrame();
        Assert.Equal((0, false, "a"), (animator.CurrentFrame, animator.IsPlaying, sprite.Sprite));
    }

    [Fact]
    public void A_clip_file_is_refused_by_field()
    {
        content.Write("clips/bad.json", """{ "jump": { "frams": ["a"] } }""");
        animator.Clips = "bad";
        Assert.Contains("frams", Assert.Throws<ContentException>(() => animator.Play("jump")).Message);
    }
}
