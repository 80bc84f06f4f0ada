using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Animation;

/// <summary>Plays clips on the sprite of its node, in game time.</summary>
public sealed class SpriteAnimator : Component, IAnimated
{
    private SpriteRenderer? _sprite;
    private float _position;

    /// <summary>A clip that plays once came to its end; its last sprite stays.</summary>
    public event Action<SpriteAnimator, SpriteClip>? Completed;

    /// <summary>The file in clips/ that holds the clips.</summary>
    public string Clips { get; set; } = "";

    /// <summary>The clip that is played when none is named.</summary>
    public string DefaultClip { get; set; } = "";

    public bool PlayAutomatically { get; set; }

    /// <summary>The clip played last, or the default one before that.</summary>
    public SpriteClip CurrentClip
    {
        get => field ??= GetClip(DefaultClip);
        private set;
    }

    public int FrameCount => CurrentClip.Frames.Length;

    public int CurrentFrame { get; private set; }

    /// <summary>True from Play to the clip's end or to Stop, also while paused.</summary>
    public bool IsPlaying { get; private set; }

    public bool IsPaused { get; private set; }

    public override void OnCreate()
    {
        if (PlayAutomatically) Play();
    }

    public override void OnEnable() => Host.Service<AnimationService>().Add(this);

    public override void OnDisable() => Host.Service<AnimationService>().Remove(this);

    public SpriteClip GetClip(string name) =>
        Host.Service<AnimationService>().SpriteClips(Clips).TryGetValue(name, out SpriteClip? clip) && clip.Frames.Length > 0
            ? clip
            : throw new InvalidOperationException($"'{Node.Path}' has no clip '{name}': add it, with frames, to clips/{Clips}.json.");

    /// <summary>Plays the default clip from its first frame.</summary>
    public void Play() => Play(DefaultClip);

    public void Play(string clip) => Play(GetClip(clip));

    public void Play(SpriteClip clip)
    {
        CurrentClip = clip;
        IsPlaying = true;
        IsPaused = false;
        SetFrame(0);
    }

    /// <summary>Ends the clip where it stands; no completion is reported.</summary>
    public void Stop()
    {
        IsPlaying = false;
        IsPaused = false;
    }

    public void StopAndResetFrame()
    {
        Stop();
        SetFrame(0);
    }

    public void Pause() => IsPaused = true;

    /// <summary>Shows a frame of the current clip, which goes on from there if it plays.</summary>
    public void SetFrame(int frame)
    {
        _position = frame;
        Show(frame);
    }

    void IAnimated.Advance(float delta)
    {
        if (!IsPlaying || IsPaused) return;
        SpriteClip clip = CurrentClip;
        int count = clip.Frames.Length;
        _position += delta * clip.Rate;
        int frame = (int)_position;
        if (clip.Loop == ClipLoop.Once && frame >= count)
        {
            Show(count - 1);
            IsPlaying = false;
            Completed.Raise(this, clip);
            return;
        }
        int round = clip.Loop == ClipLoop.PingPong ? Math.Max(1, 2 * count - 2) : count;
        if (clip.Loop != ClipLoop.Once && frame >= round)
        {
            _position -= frame / round * round;
            frame = (int)_position;
        }
        Show(frame < count ? frame : round - frame);
    }

    private void Show(int frame)
    {
        CurrentFrame = frame;
        _sprite ??= Node.Require<SpriteRenderer>();
        _sprite.Sprite = CurrentClip.Frames[frame];
    }
}
