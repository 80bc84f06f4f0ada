using Zonkle.Engine.Particles;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Masters;

/// <summary>The rockets: one for each ball that the cart catches. The shot goes on until the last has flown.</summary>
public sealed partial class DraggableBucket
{
    /// <summary>Where the countdown is shown.</summary>
    public enum CountdownTextOptions { NONE = 0, ON_ROCKET = 1, ABOVE_ROCKET = 2 }

    private static readonly string[] Countdown = ["3", "2", "1"];

    // Settings

    public Template bucketPhoenixTemplate = null!;
    public Template? rocketExplosionFXTemplate;
    public Template? minecartGlowFXTemplate;

    /// <summary>Seconds from the catch to the launch, and from the end of the flight to that of the shot.</summary>
    [Within(0, 10)] public float phoenixActivationDelay = 0.2f;
    [Within(0, 10)] public float shotLockReleaseDelay = 1f;

    public CountdownTextOptions showCountdownText;

    /// <summary>Seconds that each number stays on beside the next.</summary>
    [Within(0, 5)] public float countdownTextOverlap = 0.2f;

    /// <summary>Whether the rocket flashes and trembles before it starts, and by how many degrees.</summary>
    public bool showCountdownPulse = true;
    [Within(0, 90)] public float rocketTiltAngle = 4f;

    // State

    private int _rocketsUnderway;
    private Node? _countdownPlace;

    private void OnBucketFreeBall() => StartTask(FireRocket());

    private IEnumerator<Wait> FireRocket()
    {
        using IDisposable openShot = Managers.boardManager.shotCompleteLock.Hold();
        _rocketsUnderway++;
        CountDown();
        yield return Wait.Seconds(phoenixActivationDelay);
        Vector3 place = LaunchPoint.Position;
        BucketPhoenix rocket = bucketPhoenixTemplate.Instantiate<BucketPhoenix>(Managers.objectRegistry.levelObjects);
        rocket.Activate(place, 0f);
        if (rocketExplosionFXTemplate is not null) Managers.effectManager.PlayParticleEffect(rocketExplosionFXTemplate, place);
        Managers.soundManager.RuckelRocketFire();
        bucket.rocketPreview?.SetActive(false);
        yield return Wait.Until(() => rocket.Alive() is null);
        _rocketsUnderway--;
        yield return Wait.Seconds(shotLockReleaseDelay);
    }

    private static Node LaunchPoint => bucket.rocketExplosionPlaceholder ?? bucket.Node;

    private void CountDown()
    {
        Managers.soundManager.RuckelRocketCountdown();
        ParticleSystem? glow = minecartGlowFXTemplate is null ? null
            : Managers.effectManager.PlayParticleEffect(minecartGlowFXTemplate, LaunchPoint.Position, null, LaunchPoint, null, phoenixActivationDelay).Get<ParticleSystem>();
        if (showCountdownPulse) PulseRocket(glow);
        if (showCountdownText != CountdownTextOptions.NONE) StartTask(TellCountdown());
    }

    /// <summary>The rocket flashes, glows and trembles, faster and faster, and stays bright at the end.</summary>
    private void PulseRocket(ParticleSystem? glow)
    {
        if (bucket.rocketPreview is not { } rocket || bucket.rocketFlash is not { } flash) return;
        flash.Node.SetActive(true);
        rocket.TweenValue(0f, 1f / MathF.Max(phoenixActivationDelay, 0.01f) + 1f, phoenixActivationDelay, value =>
        {
            float twice = 2f * value;
            float swing = MathF.Sin(twice * (twice * twice + 1f) * 2f * MathF.PI - MathF.PI / 2f);
            flash.Alpha = value > 1f ? 1f : 0.5f * swing + 0.5f;
            if (glow is not null) glow.Emission = swing > 0f || value > 1f;
            rocket.LocalAngle = swing * rocketTiltAngle;
        }).OnComplete(() =>
        {
            flash.Node.SetActive(false);
            rocket.LocalAngle = 0f;
        });
    }

    private IEnumerator<Wait> TellCountdown()
    {
        Vector3 offset = showCountdownText == CountdownTextOptions.ABOVE_ROCKET ? new(-0.1f, 0.95f, -0.5f) : new(0f, 0f, -0.5f);
        // The numbers follow a node of the cart, which the player may still drag.
        Node place = _countdownPlace ??= Host.Scenes.Create("Countdown", LaunchPoint);
        place.Position = LaunchPoint.Position + offset;
        float step = phoenixActivationDelay / Countdown.Length;
        float shown = step + countdownTextOverlap;
        foreach (string number in Countdown)
        {
            GameTextController text = Managers.gameTextManager.ActivateGameText(number, place.Position, shown, ObjectPoolManager.PoolType.GameText_Minecart);
            text.SetPositionTween(place.Position, place.Position, 1f);
            text.followTransform = place;
            text.SetScaleTween(0.5f * text.initialScale, text.initialScale, 1f);
            text.InvokeAsync(shown * 0.5f, () => text.SetFadeOut(shown * 0.5f));
            // The next number waits until this one fades.
            yield return Wait.Seconds(MathF.Max(step, shown * 0.5f));
        }
    }
}
