using Zonkle.Engine.Input;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Minigames;

/// <summary>A berry with wings of leaves that flies up, spins and falls back, unless somebody squishes it.</summary>
public sealed class Cranwick : Component
{
    private const float MissedBelow = -12f;
    private const float FadeOutTime = 0.5f;

    private Vector3 _velocity;
    private float _spin;
    private bool _isSquished;

    // Settings

    /// <summary>In world units for each second squared. The finale waits until all have fallen back.</summary>
    [Within(1, 100)]
    public float gravity = 9f;

    public string fallingSprite = "";
    public string squishedSprite = "";
    public Template squishEffectTemplate = null!;
    public TouchItem uiItem = null!;

    public event Action<Cranwick>? OnCranwickSquished;

    /// <summary>It fell back into the sea.</summary>
    public event Action<Cranwick>? OnCranwickMissed;

    public override void OnStart() => uiItem.Pressed += Squish;

    /// <param name="spin">Degrees a second.</param>
    public void Shoot(Vector3 velocity, float spin) => (_velocity, _spin) = (velocity, spin);

    public override void OnUpdate()
    {
        if (_isSquished) return;
        bool wasRising = _velocity.Y > 0f;
        _velocity.Y -= gravity * Clock.Delta;
        if (wasRising && _velocity.Y <= 0f) Node.Require<SpriteRenderer>().Sprite = fallingSprite;
        Node.Position += _velocity * Clock.Delta;
        Node.Rotate(new Vector3(0f, 0f, _spin * Clock.Delta));
        if (Node.Position.Y >= MissedBelow) return;
        OnCranwickMissed.Raise(this);
        Host.Destroy(Node);
    }

    private void Squish()
    {
        if (_isSquished) return;
        _isSquished = true;
        // From now on taps reach the berries behind it.
        uiItem.Enabled = false;
        Node.Require<SphereCollider>().Enabled = false;
        Node.Position += new Vector3(0f, 0f, 0.2f);
        Node.Require<SpriteRenderer>().Sprite = squishedSprite;
        Managers.effectManager.PlayParticleEffect(squishEffectTemplate, Node.Position + new Vector3(0f, 0f, 0.1f), null, Node);
        OnCranwickSquished.Raise(this);
    }

    public void FadeAway() => Node.TweenFadeTo(0f, FadeOutTime).Eased(Ease.InOutSine).OnComplete(() => Host.Destroy(Node));
}
