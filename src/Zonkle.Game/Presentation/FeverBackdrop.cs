using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Presentation;

/// <summary>The night sky with its northern lights, which rises behind the board when the finale begins.</summary>
public sealed class FeverBackdrop : Component
{
    [Within(0.01, 10)]
    public float riseTime = 1.2f;

    /// <summary>From where it rises, below its place.</summary>
    public float riseDistance = 4f;

    /// <summary>The day's scenery, which the night covers once it has risen: drawing it too would cost a software device a third of its frame.</summary>
    public Node hidden = null!;

    /// <summary>The rays behind the board. They turn, and swell with every ball that a boat catches.</summary>
    public Node burst = null!;

    /// <summary>Degrees a second.</summary>
    public float burstSpin = 2f;

    public float burstBeat = 0.04f;

    public override void OnStart()
    {
        Managers.feverManager.OnFeverModeChanged += OnFeverModeChanged;
        Managers.objectRegistry.bonusBuckets.OnBallEntersBucket += (_, _) => burst.Pop(burstBeat);
        Node.SetActive(false);
    }

    public override void OnUpdate() => burst.LocalAngle += burstSpin * Clock.Delta;

    private void OnFeverModeChanged(FeverManager.Mode mode)
    {
        if (Node.ActiveSelf) return;
        Node.SetActive(true);
        Vector3 place = Node.LocalPosition;
        Node.LocalPosition = place - new Vector3(0f, riseDistance, 0f);
        Node.TweenMoveTo(place, riseTime).Eased(Ease.OutCubic).OnComplete(() => hidden.SetActive(false));
        foreach (SpriteRenderer layer in Node.GetAllBelow<SpriteRenderer>()) EffectManager.FadeSprite(layer, riseTime, fadeIn: true);
    }
}
