using Zonkle.Engine.Tweens;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Presentation;

/// <summary>The night scenery, which rises behind the board when the finale begins, after a burst of its rays behind the last target.</summary>
public sealed class FeverBackdrop : Component
{
    [Within(0.01, 10)]
    public float riseTime = 1.2f;

    /// <summary>How far below its place the scenery begins to rise.</summary>
    public float riseDistance = 4f;

    /// <summary>The day's scenery. The night takes its place at once, behind the burst: to draw both would cost a software device a third of its frame.</summary>
    public Node hidden = null!;

    /// <summary>The rays behind the board. They turn, and swell with every ball that a boat catches.</summary>
    public Node burst = null!;

    /// <summary>Degrees a second.</summary>
    public float burstSpin = 2f;

    public float burstBeat = 0.04f;

    /// <summary>How large the burst at the last target grows, in how many seconds, and how long it stays.</summary>
    public float hitScale = 0.6f;

    [Within(0.01, 5)]
    public float hitTime = 0.35f;

    [Within(0, 5)]
    public float hitHoldTime = 0.3f;

    /// <summary>Degrees by which it turns meanwhile. Rays that pass faster flicker, which can harm players who are sensitive to it.</summary>
    public float hitTurn = 30f;

    /// <summary>Behind the pegs.</summary>
    public int hitQueue = 2990;

    public Color flashColor = new(0xFF, 0x8C, 0x78);

    [Within(0, 1)]
    public float flashIntensity = 0.4f;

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
        ShowHit();
        Node.SetActive(true);
        Vector3 place = Node.LocalPosition;
        Node.LocalPosition = place - new Vector3(0f, riseDistance, 0f);
        Node.TweenMoveTo(place, riseTime).Eased(Ease.OutCubic);
        hidden.SetActive(false);
    }

    /// <summary>The burst grows and shrinks instead of fading: half transparent it would be grey.</summary>
    private void ShowHit()
    {
        Managers.cameraFXManager.Flash(hitTime, flashColor, flashIntensity);
        Node hit = Host.Scenes.Create("Hit", Node.Parent);
        hit.Position = Managers.feverManager.hitPlace;
        hit.LocalScale = new Vector3(0f, 0f, 1f);
        SpriteRenderer rays = hit.Add<SpriteRenderer>();
        (rays.Sprite, rays.Queue) = (burst.Require<SpriteRenderer>().Sprite, hitQueue);
        hit.TweenRotateTo(hitTurn, hitTime * 2f + hitHoldTime);
        hit.TweenScaleTo(new Vector3(hitScale, hitScale, 1f), hitTime).Eased(Ease.OutBack).OnComplete(() =>
            hit.TweenScaleTo(new Vector3(0f, 0f, 1f), hitTime).After(hitHoldTime).Eased(Ease.InBack).OnComplete(() => Host.Destroy(hit)));
    }
}
