using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tweens;

/// <summary>Plays the tweens that a template writes down: whenever its node is switched on, or when told to.</summary>
public sealed class TweenPlayer : Component
{
    public List<TweenSettings> Tweens { get; set; } = [];

    public bool PlayAutomatically { get; set; } = true;

    public override void OnEnable()
    {
        if (PlayAutomatically) Play();
    }

    public override void OnDisable() => Node.StopTweens();

    public void Play()
    {
        foreach (TweenSettings tween in Tweens) Node.Tween(tween);
    }
}
