namespace Zonkle.Engine.Animation;

/// <summary>A point of a curve; tangents are slopes in value per unit of time.</summary>
public readonly record struct CurveKey(float Time, float Value, float InTangent = 0f, float OutTangent = 0f);

/// <summary>A value over time: cubic between neighbouring keys, constant before the first and after the last.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    public CurveKey[] Keys { get; } = keys;

    /// <summary>A curve that eases into and out of each turning point and runs smoothly through the keys between.</summary>
    public static Curve Smooth(IReadOnlyList<(float Time, float Value)> points)
    {
        var keys = new CurveKey[points.Count];
        for (int i = 0; i < keys.Length; i++)
        {
            (float time, float value) = points[i];
            float slope = 0f;
            if (i > 0 && i < keys.Length - 1)
            {
                float before = (value - points[i - 1].Value) / MathF.Max(time - points[i - 1].Time, 1e-5f);
                float after = (points[i + 1].Value - value) / MathF.Max(points[i + 1].Time - time, 1e-5f);
                // The harmonic mean never overshoots: a curve that should has a key for it.
                if (before * after > 0f) slope = 2f * before * after / (before + after);
            }
            keys[i] = new CurveKey(time, value, slope, slope);
        }
        return new Curve(keys);
    }

    public float Evaluate(float time)
    {
        if (Keys.Length == 0) return 0f;
        if (time <= Keys[0].Time) return Keys[0].Value;
        for (int i = 1; i < Keys.Length; i++)
        {
            ref readonly CurveKey right = ref Keys[i];
            if (time > right.Time) continue;
            ref readonly CurveKey left = ref Keys[i - 1];
            float length = right.Time - left.Time;
            if (length <= 0f) return right.Value;
            float t = (time - left.Time) / length, t2 = t * t, t3 = t2 * t;
            return left.Value * (2f * t3 - 3f * t2 + 1f) + left.OutTangent * length * (t3 - 2f * t2 + t)
                + right.Value * (3f * t2 - 2f * t3) + right.InTangent * length * (t3 - t2);
        }
        return Keys[^1].Value;
    }
}
