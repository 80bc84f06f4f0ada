namespace Zonkle.Engine.Animation;

/// <summary>What moves on by itself every frame: clips, characters, particles.</summary>
internal interface IAnimated
{
    /// <summary>Goes on by seconds of game time.</summary>
    void Advance(float delta);
}

/// <summary>Moves everything animated on, after tweens and before late updates.</summary>
public sealed class AnimationService : IFrameService
{
    private readonly List<IAnimated?> _animated = [];
    private EngineHost _host = null!;

    public FrameStage Stage => FrameStage.Effects;

    public void Attach(EngineHost host) => _host = host;

    public void RunFrame()
    {
        float delta = _host.Clock.Delta;
        if (delta > 0f)
        {
            // Each may switch others on or off: new ones wait for the next frame, and those that go leave a null behind.
            int count = _animated.Count;
            for (int i = 0; i < count; i++) _animated[i]?.Advance(delta);
        }
        _animated.RemoveAll(static item => item is null);
    }

    internal void Add(IAnimated item) => _animated.Add(item);

    internal void Remove(IAnimated item)
    {
        int index = _animated.IndexOf(item);
        if (index >= 0) _animated[index] = null;
    }

    /// <summary>The sprite clips of clips/NAME.json, by their names.</summary>
    internal Dictionary<string, SpriteClip> SpriteClips(string file)
    {
        var clips = _host.Content.ReadRecord<Dictionary<string, SpriteClip>>($"clips/{file}.json");
        foreach ((string name, SpriteClip clip) in clips) clip.Name = name;
        return clips;
    }
}
