using Zonkle.Engine.Particles;

namespace Zonkle.Game.Presentation;

/// <summary>Plays particle effects and small animations.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class EffectManager : Component
{
    /// <summary>Plays a copy of an effect at a place of the world.</summary>
    public Node? PlayParticleEffect(Template effectPrefab, Vector3 position, Action? onCompleteCallback = null, Node? parent = null,
        Vector3? localScale = null, float forceDuration = -1f) => null;

    /// <inheritdoc cref="PlayParticleEffect"/>
    public Node? PlayPooledParticleEffect(ObjectPoolManager.PoolType poolType, Vector3 position, Action? onCompleteCallback = null, Node? parent = null,
        Vector3? localScale = null, float forceDuration = -1f) => null;

    /// <summary>Swells a node and lets it shrink back.</summary>
    public void PunchScale(Node go, float scaleMultiplier, float durationIn, float durationOut) { }

    /// <summary>Shows a picture at a place for some seconds.</summary>
    public Node? DisplayFeedbackImage(Template imagePrefab, Vector3 position, float duration = 1.5f, bool moveToShooter = true, float scaleFactor = 1f) => null;

    /// <summary>Seconds until the last of an effect's particle systems has thrown out everything.</summary>
    public float GetComplexParticleEffectDuration(Node effect)
    {
        float longest = 0f;
        foreach (ParticleSystem system in effect.GetAllBelow<ParticleSystem>(includeInactive: true))
            longest = MathF.Max(longest, system.Duration + system.StartDelay);
        return longest;
    }
}
