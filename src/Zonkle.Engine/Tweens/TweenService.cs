using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tweens;

/// <summary>Runs all tweens of a host once a frame, in the order in which they were made.</summary>
public sealed class TweenService : IFrameService
{
    private readonly List<Tween> _tweens = [];
    private EngineHost _host = null!;

    public FrameStage Stage => FrameStage.Tweens;

    public void Attach(EngineHost host) => _host = host;

    public void RunFrame()
    {
        // What a callback starts is reached in the same walk.
        for (int i = 0; i < _tweens.Count; i++) _tweens[i].Run(_host.Clock);
        _tweens.RemoveAll(static tween => tween.IsDone);
    }

    internal void Add(Tween tween) => _tweens.Add(tween);

    /// <summary>The running tweens of a node, all or those of a name.</summary>
    internal IEnumerable<Tween> Of(Node node, string? name) =>
        _tweens.Where(tween => !tween.IsDone && ReferenceEquals(tween.Node, node) && (name is null || tween.Settings.Name == name));
}
