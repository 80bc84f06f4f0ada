using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Elements;

/// <summary>How a creature carries itself: it breathes, ducks before a hop, flies in an arc and squashes when it lands. Its node stands at its feet.</summary>
public sealed class CreatureBody : Component
{
    private const float SettleSeconds = 0.6f;

    /// <summary>The share of its height by which it swells.</summary>
    [Within(0, 0.5)]
    public float breath = 0.03f;

    [Within(0.05, 20)]
    public float breathSeconds = 1.8f;

    /// <summary>How far it rises above its way.</summary>
    [Within(0, 10)]
    public float hopHeight = 0.8f;

    /// <summary>The share of its height by which a hop stretches and flattens it.</summary>
    [Within(0, 0.8)]
    public float stretch = 0.25f;

    private Vector3 _place;
    private float _breathing;
    private float _bend;
    private float _lift;

    public override void OnCreate()
    {
        _place = Node.LocalPosition;
        _breathing = DecorRandom.Value;
    }

    public override void OnUpdate()
    {
        _breathing = (_breathing + Clock.Delta / breathSeconds) % 1f;
        float height = 1f + _bend + breath * MathF.Sin(MathF.Tau * _breathing);
        Node.LocalScale = new Vector3(2f - height, height, 1f);
        Node.LocalPosition = _place + new Vector3(0f, _lift, 0f);
    }

    public void Hop(float duckSeconds, float flightSeconds)
    {
        Node.StopTweens();
        if (duckSeconds > 0f) Node.TweenValue(0f, -stretch, duckSeconds, value => _bend = value).Eased(Ease.OutCubic);
        Node.TweenValue(0f, 1f, flightSeconds, Fly).After(duckSeconds).OnComplete(Settle);
    }

    private void Fly(float share)
    {
        _lift = hopHeight * 4f * share * (1f - share);
        _bend = stretch * (1f - share * share);
    }

    private void Settle() => Node.TweenValue(-stretch, 0f, SettleSeconds, value => _bend = value).Eased(Ease.OutElastic);
}
