using Zonkle.Engine.Tweens;
using Zonkle.Game.Presentation.Meshes;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>The arc of northern lights that sweeps in at the end of the finale and calls for the stars.</summary>
public sealed class FeverRainbow : Component
{
    private const float StartAngle = -140f;

    private Vector2 _textureOffset;

    // Settings

    /// <summary>From the middle of the circle to the middle of the arc.</summary>
    [Within(0.1, 50)]
    public float radius = 4.5f;

    [Within(0.01, 50)]
    public float thickness = 2.4f;

    [Within(2, 200)]
    public int numQuads = 40;

    /// <summary>How often the picture goes round the arc.</summary>
    public float textureRepeats = 2f;

    /// <summary>Texture widths a second.</summary>
    public float animationSpeed = 0.12f;

    [Within(0.05, 10)]
    public float rotationTime = 1f;

    [Within(0, 20)]
    public float showStarsTime = 0.4f;

    /// <summary>The middle of the circle; it carries the mesh.</summary>
    public Node rainbowObject = null!;

    public Template? sparkleEffectTemplate;
    public Vector3 sparkleOffset;

    public override void OnStart()
    {
        float scale = rainbowObject.WorldScale.X;
        MeshUtil.ReplaceMesh(rainbowObject, MeshUtil.CreateCircularCurveMesh(MathF.PI, 0f, rainbowObject.Position, radius * scale, thickness * scale,
            rainbowObject, numQuads, Vector2.Zero, new Vector2(textureRepeats, 1f)));
        Node.SetActive(false);
    }

    public void Activate()
    {
        Node.SetActive(true);
        if (sparkleEffectTemplate is not null)
            Managers.effectManager.PlayParticleEffect(sparkleEffectTemplate, rainbowObject.Position + sparkleOffset, null, rainbowObject);
        Managers.soundManager.PlayFeverRainbowAnimation();
        rainbowObject.Rotate(new Vector3(0f, 0f, StartAngle));
        rainbowObject.TweenRotateTo(0f, rotationTime);
        this.InvokeAsync(showStarsTime, Managers.feverManager.OnFeverRainbowReadyForStars);
    }

    public override void OnUpdate()
    {
        _textureOffset.X += animationSpeed * Clock.Delta;
        if (_textureOffset.X > 1f) _textureOffset.X -= 1f;
        rainbowObject.Require<MeshRenderer>().Material.TextureOffset = _textureOffset;
    }
}
