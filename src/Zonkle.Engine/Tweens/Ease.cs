/*
 * Maps a share of time to a share of change for each named curve. At settles both ends itself and
 * picks a formula for what lies between. Most families define only their In curve; Out and InOut
 * derive the others from it by mirroring, calling At again. Some curves leave the range from 0 to
 * 1 on the way, so callers must not rely on it as a limit.
 */
namespace Zonkle.Engine.Tweens;

/// <summary>How a change spreads over its time. <see cref="Punch"/> swings around the start and ends there.</summary>
public enum Ease
{
    /// <summary>
    /// OutExpo comes first and is therefore the value of an Ease that was never set.
    /// </summary>
    OutExpo, Linear, Spring, Punch,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InSine, OutSine, InOutSine,
    InExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InBounce, OutBounce, InOutBounce,
    InBack, OutBack, InOutBack,
    InElastic, OutElastic, InOutElastic,
}

public static class Easing
{
    /// <summary>
    /// InBack runs below 0 until t reaches 1.70158 / 2.70158, about 0.63.
    /// </summary>
    private const float BackOvershoot = 1.70158f;
    /// <summary>
    /// One full swing of the sine, as a share of the whole time; Punch uses it too.
    /// </summary>
    private const float ElasticPeriod = 0.3f;

    /// <summary>The share of the change that is done at a share of the time; exactly 0 at 0 and 1 at 1 (a punch: 0).</summary>
    public static float At(this Ease ease, float t)
    {
        // The ends are fixed here because some formulas only come close: OutExpo would give about
        // 0.999 at 1.
        if (t <= 0f) return 0f;
        if (t >= 1f) return ease == Ease.Punch ? 0f : 1f;
        return ease switch
        {
            Ease.Linear => t,
            Ease.Spring => 1f - MathF.Exp(-6f * t) * MathF.Cos(3.5f * MathF.PI * t),
            Ease.Punch => MathF.Pow(2f, -10f * t) * MathF.Sin(t * 2f * MathF.PI / ElasticPeriod),
            Ease.InQuad => t * t,
            Ease.OutQuad => Out(Ease.InQuad, t),
            Ease.InOutQuad => InOut(Ease.InQuad, t),
            Ease.InCubic => t * t * t,
            Ease.OutCubic => Out(Ease.InCubic, t),
            Ease.InOutCubic => InOut(Ease.InCubic, t),
            Ease.InQuart => t * t * t * t,
            Ease.OutQuart => Out(Ease.InQuart, t),
            Ease.InOutQuart => InOut(Ease.InQuart, t),
            Ease.InQuint => t * t * t * t * t,
            Ease.OutQuint => Out(Ease.InQuint, t),
            Ease.InOutQuint => InOut(Ease.InQuint, t),
            Ease.InSine => 1f - MathF.Cos(t * MathF.PI / 2f),
            Ease.OutSine => MathF.Sin(t * MathF.PI / 2f),
            Ease.InOutSine => (1f - MathF.Cos(t * MathF.PI)) / 2f,
            Ease.InExpo => MathF.Pow(2f, 10f * (t - 1f)),
            Ease.OutExpo => 1f - MathF.Pow(2f, -10f * t),
            Ease.InOutExpo => InOut(Ease.InExpo, t),
            Ease.InCirc => 1f - MathF.Sqrt(1f - t * t),
            Ease.OutCirc => Out(Ease.InCirc, t),
            Ease.InOutCirc => InOut(Ease.InCirc, t),
            Ease.InBounce => 1f - Bounce(1f - t),
            Ease.OutBounce => Bounce(t),
            Ease.InOutBounce => InOut(Ease.InBounce, t),
            Ease.InBack => t * t * ((BackOvershoot + 1f) * t - BackOvershoot),
            Ease.OutBack => Out(Ease.InBack, t),
            Ease.InOutBack => InOut(Ease.InBack, t),
            Ease.InElastic => 1f - Elastic(1f - t),
            Ease.OutElastic => Elastic(t),
            Ease.InOutElastic => InOut(Ease.InElastic, t),
            _ => throw new ArgumentOutOfRangeException(nameof(ease), ease, null),
        };
    }

    /// <summary>
    /// Turns the curve around in both time and change: OutQuad at 0.25 is 1 - 0.75 * 0.75 = 0.4375.
    /// </summary>
    private static float Out(Ease @in, float t) => 1f - @in.At(1f - t);

    /// <summary>
    /// Each half is the In curve at double speed and half height, the second one mirrored:
    /// InOutQuad gives 0.125 at 0.25 and 0.875 at 0.75.
    /// </summary>
    private static float InOut(Ease @in, float t) => t < 0.5f ? @in.At(2f * t) / 2f : 1f - @in.At(2f - 2f * t) / 2f;

    /// <summary>
    /// The shift by a quarter period makes the sine -1 at 0, so the curve starts at 0 and then
    /// swings around 1.
    /// </summary>
    private static float Elastic(float t) =>
        1f + MathF.Pow(2f, -10f * t) * MathF.Sin((t - ElasticPeriod / 4f) * 2f * MathF.PI / ElasticPeriod);

    private static float Bounce(float t)
    {
        const float strength = 7.5625f;
        const float unit = 1f / 2.75f;
        // Four parabolas that meet at height 1, each with its lowest point at middle and floor. At
        // t = 0.5 the second applies: middle is about 0.545, floor 0.75, and the result about
        // 0.766.
        float middle = t < unit ? 0f : t < 2f * unit ? 1.5f * unit : t < 2.5f * unit ? 2.25f * unit : 2.625f * unit;
        float floor = t < unit ? 0f : t < 2f * unit ? 0.75f : t < 2.5f * unit ? 0.9375f : 0.984375f;
        return strength * (t - middle) * (t - middle) + floor;
    }
}
