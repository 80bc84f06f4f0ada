using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>The northern lights that sweep in at the end of the finale and call for the stars.</summary>
public sealed class FeverRainbow : Component
{
    private const float StartAngle = -140f;

    private float _textureOffset;

    // Settings

    /// <summary>Texture widths a second.</summary>
    public float animationSpeed = 0.06f;

    [Within(0.05, 10)]
    public float rotationTime = 1.4f;

    [Within(0, 20)]
    public float showStarsTime = 1.2f;

    public Node rainbowObject = null!;
    public Template? sparkleEffectTemplate;
    public Vector3 sparkleOffset;

    public override void OnStart() => Node.SetActive(false);

    public void Activate()
    {
        Node.SetActive(true);
        if (sparkleEffectTemplate is not null)
            Managers.effectManager.PlayParticleEffect(sparkleEffectTemplate, rainbowObject.Position + sparkleOffset, null, rainbowObject);
        Managers.soundManager.PlayFeverRainbowAnimation();
        rainbowObject.Rotate(new Vector3(0f, 0f, StartAngle));
        rainbowObject.TweenRotateBy(-StartAngle, rotationTime);
        this.InvokeAsync(showStarsTime, Managers.feverManager.OnFeverRainbowReadyForStars);
    }

    public override void OnUpdate()
    {
        _textureOffset = (_textureOffset + animationSpeed * Clock.Delta) % 1f;
        if (rainbowObject.Get<SpriteRenderer>() is { } lights) lights.TextureOffset = new Vector2(_textureOffset, 0f);
    }
}
