using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Masters;

/// <summary>Shows how far an explosion reaches: it grows from nothing to that radius and vanishes.</summary>
public sealed class DebugExplosion : Component
{
    /// <param name="radius">World units; the picture's own radius is one.</param>
    /// <param name="time">Seconds of growing.</param>
    /// <param name="destructionDelay">Seconds for which it stays at full size.</param>
    public void StartExplosion(float radius, float time, float destructionDelay)
    {
        Node.LocalScale = Vector3.Zero;
        Node.TweenScaleTo(new Vector3(radius), time).Eased(Ease.Linear).OnComplete(() => this.InvokeAsync(destructionDelay, () => Host.Destroy(Node)));
    }
}
